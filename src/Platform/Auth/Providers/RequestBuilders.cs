using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>Makes a provider's login commands: its proof, and what every login tells about the device.</summary>
public abstract class ProviderRequestBuilder<TRequest, TResponse>(Func<CancellationToken, Task<TRequest>> prove, ILoginRequestHelper helper)
    : ILoginRequestBuilder<TRequest>
    where TRequest : BaseLoginRequest<TResponse>
    where TResponse : BaseLoginResponse
{
    public CredentialState CredentialState { get; set; }

    public async Task<TRequest> GetRequestAsync(CancellationToken cancellation)
    {
        var request = await prove(cancellation);
        helper.Fill(request);
        return request;
    }
}

[Service(typeof(ILoginServiceFacebook))]
[method: Inject]
public sealed class LoginServiceFacebook(ProviderProofs proofs, ILoginRequestHelper helper)
    : ProviderRequestBuilder<LoginFacebookRequest, LoginFacebookResponse>(proofs.MakeFacebookAsync<LoginFacebookRequest>, helper),
    ILoginServiceFacebook;

[Service(typeof(ILoginServiceLimitedFacebook))]
[method: Inject]
public sealed class LoginServiceLimitedFacebook(ProviderProofs proofs, ILoginRequestHelper helper)
    : ProviderRequestBuilder<LoginLimitedFacebookRequest, LoginLimitedFacebookResponse>(proofs.MakeFacebookAsync<LoginLimitedFacebookRequest>, helper),
    ILoginServiceLimitedFacebook;

[Service(typeof(ILoginServiceGameCenter))]
[method: Inject]
public sealed class LoginServiceGameCenter(ProviderProofs proofs, ILoginRequestHelper helper)
    : ProviderRequestBuilder<LoginGameCenterRequest, LoginGameCenterResponse>(proofs.MakeGameCenterAsync<LoginGameCenterRequest>, helper),
    ILoginServiceGameCenter;

[Service(typeof(ILoginServiceGoogle))]
[method: Inject]
public sealed class LoginServiceGoogle(ProviderProofs proofs, ILoginRequestHelper helper)
    : ProviderRequestBuilder<LoginGoogleRequest, LoginGoogleResponse>(proofs.MakeGoogleAsync<LoginGoogleRequest>, helper), ILoginServiceGoogle;

[Service(typeof(ILoginServiceApple))]
[method: Inject]
public sealed class LoginServiceApple(ProviderProofs proofs, ILoginRequestHelper helper)
    : ProviderRequestBuilder<LoginAppleRequest, LoginAppleResponse>(proofs.MakeAppleAsync<LoginAppleRequest>, helper), ILoginServiceApple;
