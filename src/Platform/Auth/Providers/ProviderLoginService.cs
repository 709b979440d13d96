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

    /// <summary>Makes requests in the name of the provider's user. What else they need is filled in by the caller.</summary>
    protected Func<CancellationToken, Task<TRequest>> Make<TRequest>(Action<TRequest>? fill = null) where TRequest : IProviderRequest, new() =>
        async cancellation =>
        {
            var user = await authenticator.GetAuthenticationInformationAsync(cancellation);
            var request = new TRequest { ProviderId = user.ProviderId, AccessToken = user.AccessToken };
            fill?.Invoke(request);
            return request;
        };
}
