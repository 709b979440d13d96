using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>Wants a login command, of whatever kind.</summary>
public interface ILoginUser<TResult>
{
    Task<TResult> UseAsync<T>(BaseLoginRequest<T>? request)
        where T : BaseLoginResponse;
}

/// <summary>Finds the way with which a session can be opened again without asking the player.</summary>
[Service(typeof(ConnectedLogin))]
[method: Inject]
public sealed class ConnectedLogin(
    ILoginServiceApple apple, ILoginServiceFacebook facebook, ILoginServiceGameCenter gameCenter, ILoginServiceGoogle google, ILoginServiceVisitor visitor)
{
    /// <summary>Hands a new login command over; none when there is no such way.</summary>
    public Task<TResult>? HandTo<TResult>(ILoginUser<TResult> user)
    {
        return IsConnected(apple) ? HandAsync<LoginAppleRequest, LoginAppleResponse>(apple)
            : IsConnected(facebook) ? HandAsync<LoginFacebookRequest, LoginFacebookResponse>(facebook)
            : IsConnected(gameCenter) ? HandAsync<LoginGameCenterRequest, LoginGameCenterResponse>(gameCenter)
            : IsConnected(google) ? HandAsync<LoginGoogleRequest, LoginGoogleResponse>(google)
            : IsConnected(visitor) || visitor.HasCredentials ? HandAsync<LoginVisitorRequest, LoginVisitorResponse>(visitor)
            : null;

        async Task<TResult> HandAsync<TRequest, TResponse>(ILoginRequestBuilder<TRequest> builder)
            where TRequest : BaseLoginRequest<TResponse>
            where TResponse : BaseLoginResponse => await user.UseAsync<TResponse>(await builder.GetRequestAsync(CancellationToken.None));
    }

    private static bool IsConnected(ILoginRequestBuilder builder) => builder.CredentialState == CredentialState.Connected;
}
