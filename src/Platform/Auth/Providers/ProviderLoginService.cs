using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Task = OmbrelNet.Utilities.Task;

namespace OmbrelNet.Authentication;

/// <summary>A login through an outside provider.</summary>
public abstract class ProviderLoginService(
    ISfcConnectivity connectivity, IGameServerEndpoint endpoint, CredentialManager credentialManager, IPirro1ThirdPartyAuthenticator authenticator)
    : LoginService(connectivity, endpoint, credentialManager)
{
    private ProviderSignIn? _signIn;

    public override Task AuthenticationTask => _signIn ??= new ProviderSignIn(authenticator, Identifier);

    public override bool IsConnected => authenticator.IsConnected;

    public override bool IsFound(GetCredentialsResponse response) => FindId(response) != null;

    public override bool IsSameAccount(GetCredentialsResponse response) => FindId(response) is { } id && id == authenticator.UserId;

    public override void ThirdPartyLogout() => authenticator.Logout();

    /// <summary>The provider's user whom the account knows.</summary>
    protected abstract string? FindId(GetCredentialsResponse response);

    protected Func<CancellationToken, Task<T>> Make<T>(Func<AuthenticationInformation, T> fill) =>
        async cancellation => fill(await authenticator.GetAuthenticationInformationAsync(cancellation));
}
