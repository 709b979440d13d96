/*
 * Decides whether a player can go on with a saved Apple login or has to sign in anew.
 * AuthenticateAsync first tries the saved values, which must be complete, not outdated by version
 * and still authorized according to the bridge; otherwise it clears them and starts the bridge's
 * sign-in. Subclasses decide where the values are kept, while the login state lives in the bridge.
 */
using System.ComponentModel;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>Sign in with Apple. The player is asked only when what was saved of his last login is no longer good.</summary>
public abstract class AppleCommonAuthenticator(
    IAppleBridge bridge, IBuildInformation build, IConfiguration configuration, IPlatformInformation platform) : IAppleAuthenticator
{
    private Task? _initializeTask;

    public IAppleBridge AppleBridge => bridge;

    public AuthenticationState AuthenticationState => bridge.AuthenticationState;

    public bool IsAvailable => platform.OperatingSystem == Framework.OperatingSystem.iOS && bridge.IsIOSVersionSupported();

    public bool IsConnected => AuthenticationState == AuthenticationState.Authorized;

    public string? UserId => bridge.LoginInfo.User;

    public abstract (string? UserId, string? RefreshToken, string? GameVersion) GetSavedAppleInfo();

    public abstract void SaveAppleInfo(string? userId, string? refreshToken, string? gameVersion);

    public Task InitializeAsync() => _initializeTask ??= bridge.InitializeAsync();

    public async Task<IThirdPartyAuthenticationError?> AuthenticateAsync()
    {
        if (await CanUseSavedLoginAsync())
        {
            // The bridge's own sign-in is skipped in this case, so its state is set here.
            bridge.LoginState = LoginState.Authenticated;
            return null;
        }

        // Cleared before the sign-in, so that an old refresh token is not left beside the new
        // credentials.
        Logout();
        await bridge.AuthenticateAsync();
        return ThirdPartyAuthenticationError.Of(new SignInResult(bridge.LoginState, bridge.GetError()));
    }

    public Task FetchAuthenticationStateAsync(string? userId) =>
        string.IsNullOrEmpty(userId) ? Task.CompletedTask : bridge.GetAppleSignInAuthenticationStateAsync(userId);

    /// <summary>Whether they were saved before the version from which the configuration wants everybody to sign in again.</summary>
    public bool ShouldInvalidateCredentials(string? cachedCredentialsVersion) =>
        Version.TryParse(configuration.GetObjectOrDefault<SignInWithAppleConfiguration>().RequiredGameVersion, out var required)
        && Version.TryParse(build.GameVersion, out var running)
        && running >= required
        && (!Version.TryParse(cachedCredentialsVersion, out var cached) || cached < required);

    public void Logout() => SaveAppleInfo(null, null, null);

    private async Task<bool> CanUseSavedLoginAsync()
    {
        var (userId, refreshToken, gameVersion) = GetSavedAppleInfo();
        // With 2.0 required and 2.1 running, a login saved by 1.9 or without a readable version is
        // dropped; while 1.8 is running, the version check drops nothing.
        if (string.IsNullOrEmpty(userId) || string.IsNullOrEmpty(refreshToken) || ShouldInvalidateCredentials(gameVersion))
        {
            return false;
        }

        // IsConnected reads the bridge's state, so the query has to be finished before it.
        await FetchAuthenticationStateAsync(userId);
        return IsConnected;
    }
}

[Configuration("SignInWithApple")]
public sealed class SignInWithAppleConfiguration
{
    /// <summary>
    /// Needs at least two parts, such as 2.0; text that does not parse drops nothing.
    /// </summary>
    [Description("Credentials saved by older versions of the game are dropped, as is needed after the game has changed its owner.")]
    public string? RequiredGameVersion { get; set; }
}
