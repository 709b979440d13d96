using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Signs the player in with an outside provider. What goes wrong comes back as a value.</summary>
public interface IThirdPartyAuthenticator
{
    /// <summary>Whether there is such a provider on this machine.</summary>
    bool IsAvailable { get; }

    bool IsConnected { get; }

    /// <summary>The provider's name for the player; none while he is not signed in.</summary>
    string? UserId { get; }

    /// <summary>None when the player is signed in.</summary>
    Task<ThirdPartyAuthenticationError?> AuthenticateAsync();

    void Logout();
}

/// <summary>Also gives the proof that the game server wants to see.</summary>
public interface IPirro1ThirdPartyAuthenticator : IThirdPartyAuthenticator
{
    Task<AuthenticationInformation> GetAuthenticationInformationAsync(CancellationToken cancellation);
}

public interface IGooglePirro1Authenticator : IPirro1ThirdPartyAuthenticator;

public interface IFacebookPirro1Authenticator : IPirro1ThirdPartyAuthenticator;

public sealed record AuthenticationInformation(string ProviderId, string AccessToken);

public enum ThirdPartyAuthenticationErrorReason : ushort
{
    Unknown = 0,
    Canceled = 1,
    NotInitialized = 2,
    Authentication = 3,
    Token = 4,
    Revoke = 5,
}

public sealed class ThirdPartyAuthenticationError : Error<ThirdPartyAuthenticationErrorReason>
{
    public ThirdPartyAuthenticationError(ThirdPartyAuthenticationErrorReason reason, string message)
    {
        Reason = reason;
        Message = message;
        StackTrace = Environment.StackTrace;
    }

    public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

    public override ushort ModuleErrorCode => 10;

    public override IError? InnerError => null;
}
