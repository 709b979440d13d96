using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>The sign-in with Game Center. The system asks the player once for each run, and only it can sign him out.</summary>
public class GameCenterCommonAuthenticator(IGameCenterBridge bridge, IPlatformInformation platform) : IThirdPartyAuthenticator
{
    public IGameCenterBridge GameCenterBridge => bridge;

    public bool IsAvailable => platform.OperatingSystem == Framework.OperatingSystem.iOS;

    public bool IsConnected => bridge.LoginState == LoginState.Authenticated;

    public string? UserId => bridge.LoginInfo.GameCenterPlayerId;

    public Task InitializeAsync() => Task.CompletedTask;

    public async Task<IThirdPartyAuthenticationError?> AuthenticateAsync()
    {
        if (bridge.LoginState == LoginState.Uninitialized)
        {
            await bridge.AuthenticateAsync();
        }

        return ThirdPartyAuthenticationError.Of(new SignInResult(bridge.LoginState, bridge.GetError()));
    }

    public void Logout()
    {
    }
}

[Service(typeof(IGameCenterPirro1Authenticator))]
[Filter(typeof(Condition.EnginePlayer))]
[method: Inject]
public sealed class GameCenterPirro1Authenticator(IGameCenterBridge bridge, IPlatformInformation platform)
    : GameCenterCommonAuthenticator(bridge, platform), IGameCenterPirro1Authenticator
{
    public Task<IPirro1ThirdPartyAuthenticationInformation> GetAuthenticationInformationAsync(CancellationToken cancellation)
    {
        var info = GameCenterBridge.LoginInfo;
        return Task.FromResult<IPirro1ThirdPartyAuthenticationInformation>(new GameCenterAuthenticationInformation(
            info.PublicKeyUrl, info.Timestamp, info.Signature, info.Salt, info.GameCenterPlayerId, info.BundleIdentifier));
    }
}
