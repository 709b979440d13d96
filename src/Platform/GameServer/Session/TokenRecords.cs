/*
 * Defines the pushed token and the login that uses it at other services. SfcTokenController stores
 * the token from GameUpdateToken; LoginWithToken sends it in LoginWithTokenRequest and takes the
 * salt from the response.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>A new session token.</summary>
[SfcServerEvent("c.gtk")]
public sealed class GameUpdateToken : SfcServerEvent
{
    [SfcParameter("tk")]
    public string? Token { get; set; }

    [SfcParameter("s")]
    public long SequenceId { get; set; }
}

/// <summary>Opens a session of another service with the token of the game-server session.</summary>
[SfcRequest("c.lz")]
public sealed class LoginWithTokenRequest : SfcRequest<LoginWithTokenResponse>, ILoginRequest
{
    public override bool RequiresLogin => false;

    [SfcParameter("a")]
    public long AccountId { get; set; }

    [SfcParameter("t")]
    public string? Token { get; set; }
}

[SfcResponse("c.lz")]
public sealed class LoginWithTokenResponse : SfcResponse
{
    [SfcParameter("r")]
    public ResultKind Result { get; set; }

    /// <summary>
    /// Optional, and IsValid does not look at it: a success without a salt passes.
    /// </summary>
    [SfcParameter("sa", optional: true)]
    public string? Salt { get; set; }

    public override bool IsValid()
    {
        // The base check goes first, so a failure found there keeps its own error.
        if (!base.IsValid())
        {
            return false;
        }

        if (Result != ResultKind.SuccessfulLogin)
        {
            // The result's name ends the message: code "E" gives "Login with token failed:
            // ExpiredToken".
            Error = new LoginException($"Login with token failed: {Result}");
        }

        return Result == ResultKind.SuccessfulLogin;
    }
}

public enum ResultKind
{
    [WireName("S")]
    SuccessfulLogin = 0,

    [WireName("I")]
    InvalidToken = 1,

    [WireName("E")]
    ExpiredToken = 2,

    [WireName("D")]
    UserAlreadyLoggedIn = 3,
}
