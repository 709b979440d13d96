namespace OmbrelNet.Authentication;

/// <summary>A sign-in that the operating system itself offers.</summary>
public interface ISignInBridge
{
    LoginState LoginState { get; set; }

    Task AuthenticateAsync();

    /// <summary>The system's words for the last failure.</summary>
    string? GetError();
}

public interface IGameCenterBridge : ISignInBridge
{
    IosLoginInfo LoginInfo { get; }
}

public interface IAppleBridge : ISignInBridge
{
    AppleLoginInfo LoginInfo { get; }

    AuthenticationState AuthenticationState { get; }

    bool IsIOSVersionSupported();

    Task InitializeAsync();

    /// <summary>Brings <see cref="AuthenticationState"/> up to date for that user.</summary>
    Task GetAppleSignInAuthenticationStateAsync(string userId);
}

/// <summary>What Game Center tells of the player, with its signature.</summary>
public readonly record struct IosLoginInfo(
    string? BundleIdentifier, string? GameCenterPlayerId, string? PublicKeyUrl, string? Salt, string? Signature, long Timestamp);

/// <summary>What a sign-in with Apple gives.</summary>
public readonly record struct AppleLoginInfo(string? IdentityToken, string? AuthorizationCode, string? User);

/// <summary>Whether Apple still lets the game know a user.</summary>
public enum AuthenticationState
{
    Checking = -1,
    Authorized = 0,
    NotFound = 1,
    Revoked = 2,
    Transferred = 3,
}
