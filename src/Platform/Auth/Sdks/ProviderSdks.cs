namespace OmbrelNet.Authentication;

/// <summary>How far a sign-in with a provider has come.</summary>
public enum LoginState
{
    Uninitialized = 0,
    Authenticated = 1,
    Failed = 2,
    Cancelled = 3,
    Connecting = 4,
}

/// <summary>How a sign-in has ended, with the provider's own words for a failure.</summary>
public readonly record struct SignInResult(LoginState State, string? Error = null)
{
    public static readonly SignInResult NotSupported = new(LoginState.Failed, "Platform not supported!");
}

/// <summary>What the game needs of the library of Google Play Games.</summary>
public interface IPlayGamesSdk
{
    bool IsAvailable { get; }

    /// <summary>None while nobody is signed in.</summary>
    string? UserId { get; }

    /// <summary>The code for the game server that came with the sign-in.</summary>
    string? ServerAuthCode { get; }

    Task InitializeAsync();

    /// <summary>Asks the player, also when he has declined before.</summary>
    Task<SignInResult> SignInAsync();

    /// <summary>Whether the provider still vouches for who is signed in.</summary>
    Task<bool> GetTokenAsync();

    Task<string?> GetAnotherServerAuthCodeAsync();

    void SignOut();
}

/// <summary>What the game needs of Facebook's library.</summary>
public interface IFacebookSdk
{
    bool IsAvailable { get; }

    bool IsInitialized { get; }

    bool IsLoggedIn { get; }

    bool IsAdvertiserTrackingEnabled { get; set; }

    (string? UserId, string? Text)? CurrentAccessToken { get; }

    /// <summary>What a limited login gives instead.</summary>
    (string? UserId, string? Text)? CurrentAuthenticationToken { get; }

    Task InitializeAsync();

    Task<SignInResult> LogInAsync(IReadOnlyList<string> readPermissions);

    void LogOut();
}
