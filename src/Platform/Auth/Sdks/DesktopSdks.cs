/*
 * Plays Google Play Games and Facebook with users from the configuration. SignInAsync copies the
 * configured user to UserId and SignOut clears it. The codes, tokens and login flags of the
 * subclasses are derived from UserId, so they come and go with it and keep no state of their own.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>
/// The providers of phones don't exist on a desktop, and say so. Where the configuration names a user, he plays one who
/// signs in there, so that everything around it can be tried.
/// </summary>
public abstract class DesktopSdk(IConfigurationLoader loader, string userKey)
{
    private readonly string? _user = loader.GetRequiredConfiguration().ToText(userKey);
    /// <summary>
    /// When the configuration gives no secret, the integrity text becomes the key of the proof.
    /// </summary>
    private readonly string _secret = loader.GetRequiredConfiguration().ToText(TestUserProof.SecretKey) ?? loader.GetIntegrityText();

    public bool IsAvailable => !string.IsNullOrEmpty(_user);

    public bool IsInitialized { get; private set; }

    public string? UserId { get; private set; }

    /// <summary>
    /// Made anew at each read from nothing but the secret and the user, so the same pair gives the
    /// same text in a later run.
    /// </summary>
    protected string? Proof => UserId == null ? null : TestUserProof.Make(_secret, UserId);

    public Task InitializeAsync()
    {
        IsInitialized = true;
        return Task.CompletedTask;
    }

    public Task<SignInResult> SignInAsync()
    {
        // Without a configured user this also clears UserId, so a refused sign-in leaves no proof
        // behind.
        UserId = IsAvailable ? _user : null;
        return Task.FromResult(IsAvailable ? new SignInResult(LoginState.Authenticated) : SignInResult.NotSupported);
    }

    public void SignOut() => UserId = null;
}

[Service(typeof(IPlayGamesSdk))]
[method: Inject]
public sealed class DesktopPlayGames(IConfigurationLoader loader) : DesktopSdk(loader, TestUserProof.GoogleUserKey), IPlayGamesSdk
{
    public string? ServerAuthCode => Proof;

    public Task<bool> GetTokenAsync() => Task.FromResult(UserId != null);

    /// <summary>
    /// Gives the same text as ServerAuthCode, since no part of the proof changes between calls.
    /// </summary>
    public Task<string?> GetAnotherServerAuthCodeAsync() => Task.FromResult(Proof);
}

[Service(typeof(IFacebookSdk))]
[method: Inject]
public sealed class DesktopFacebook(IConfigurationLoader loader) : DesktopSdk(loader, TestUserProof.FacebookUserKey), IFacebookSdk
{
    public bool IsLoggedIn => UserId != null;

    public bool IsAdvertiserTrackingEnabled { get; set; }

    public (string? UserId, string? Text)? CurrentAccessToken => IsLoggedIn ? (UserId, Proof) : null;

    public (string? UserId, string? Text)? CurrentAuthenticationToken => null;

    public Task<SignInResult> LogInAsync(IReadOnlyList<string> readPermissions) => SignInAsync();

    public void LogOut() => SignOut();
}
