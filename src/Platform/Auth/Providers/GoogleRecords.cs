using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Logs in with the word of Google Play Games.</summary>
[SfcRequest("c.lg")]
public sealed class LoginGoogleRequest : BaseLoginRequest<LoginGoogleResponse>, IGoogleProof
{
    [SfcParameter("gi")]
    public string? ProviderId { get; set; }

    [SfcParameter("ga")]
    public string? AccessToken { get; set; }

    public override bool IsValid()
    {
        if (string.IsNullOrEmpty(ProviderId) || string.IsNullOrEmpty(AccessToken))
        {
            Error = new LoginInvalidException(this, string.IsNullOrEmpty(ProviderId) ? "No GooglePlay Id" : "No GooglePlay Token");
            return false;
        }

        return base.IsValid();
    }
}

[SfcResponse("c.lg")]
public sealed class LoginGoogleResponse : BaseLoginResponse;

/// <summary>Binds the same word to the account that is logged in.</summary>
[SfcRequest("c.eg")]
public sealed class AddCredentialGoogleRequest : SfcRequest<AddCredentialGoogleResponse>, IGoogleProof
{
    [SfcParameter("gi")]
    public string? ProviderId { get; set; }

    [SfcParameter("ga")]
    public string? AccessToken { get; set; }

    public override bool IsValid() => !string.IsNullOrEmpty(AccessToken);
}

[SfcResponse("c.eg")]
public sealed class AddCredentialGoogleResponse : AddCredentialBaseResponse;
