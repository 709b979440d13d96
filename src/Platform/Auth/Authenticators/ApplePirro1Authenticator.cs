/*
 * Stores an Apple login as three preferences and builds the proof of identity from it.
 * SaveAppleInfo writes user id, refresh token and game version together, and the base class clears
 * them through it with three nulls. GetAuthenticationInformationAsync prefers the stored pair and
 * otherwise takes the sign-in that the bridge holds.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>Keeps the refresh token that the game server hands out in the encrypted preferences.</summary>
[Service(typeof(IApplePirro1Authenticator))]
[Filter(typeof(Condition.EnginePlayer))]
[method: Inject]
public sealed class ApplePirro1Authenticator(
    IAppleBridge bridge, IBuildInformation build, IConfiguration configuration, IPlatformInformation platform, IPreferences preferences)
    : AppleCommonAuthenticator(bridge, build, configuration, platform), IApplePirro1Authenticator
{
    /// <summary>
    /// Logins already saved are found by these three keys; under a changed key they would be missed
    /// and the player asked to sign in again.
    /// </summary>
    private const string UserIdKey = "AppleSignInUserId";
    private const string RefreshTokenKey = "AppleSignInRefreshToken";
    private const string GameVersionKey = "AppleSignInGameVersion";

    public override (string? UserId, string? RefreshToken, string? GameVersion) GetSavedAppleInfo() =>
        (preferences.Get<string>(UserIdKey), preferences.Get<string>(RefreshTokenKey), preferences.Get<string>(GameVersionKey));

    public override void SaveAppleInfo(string? userId, string? refreshToken, string? gameVersion)
    {
        // Every login signs out of the providers that it does not use.
        if (GetSavedAppleInfo() == (userId, refreshToken, gameVersion))
        {
            return;
        }

        preferences.Set(UserIdKey, userId);
        preferences.Set(RefreshTokenKey, refreshToken);
        preferences.Set(GameVersionKey, gameVersion);
        preferences.SaveToDisk();
    }

    public Task<IPirro1ThirdPartyAuthenticationInformation> GetAuthenticationInformationAsync(CancellationToken cancellation)
    {
        var signIn = AppleBridge.LoginInfo;
        // User id and refresh token must both be non-empty; with only one of them, the identity
        // token and authorization code from the bridge are used instead. The saved version plays
        // no part here.
        return Task.FromResult<IPirro1ThirdPartyAuthenticationInformation>(
            GetSavedAppleInfo() is ({ Length: > 0 } userId, { Length: > 0 } refreshToken, _)
                ? new AppleAuthenticationInformation(userId, RefreshToken: refreshToken)
                : new AppleAuthenticationInformation(signIn.User, signIn.IdentityToken, signIn.AuthorizationCode));
    }
}
