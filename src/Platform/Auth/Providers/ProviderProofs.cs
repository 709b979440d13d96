using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Writes a provider's word for the player into a command, whether that logs in or links.</summary>
[Service(typeof(ProviderProofs))]
[method: Inject]
public sealed class ProviderProofs(
    IGooglePirro1Authenticator google,
    IFacebookPirro1Authenticator facebook,
    IGameCenterPirro1Authenticator gameCenter,
    IApplePirro1Authenticator apple,
    ILoginCookieHelper cookies,
    IConfigurationLoader configuration)
{
    private readonly Lazy<TokenMask> _mask = new(() => new TokenMask(configuration.GetIntegrityText()));

    public async Task<T> MakeGoogleAsync<T>(CancellationToken cancellation)
        where T : IGoogleProof, new()
    {
        var user = (GoogleAuthenticationInformation)await google.GetAuthenticationInformationAsync(cancellation);
        return new T { ProviderId = user.ProviderId, AccessToken = Mask(user.AccessToken) };
    }

    /// <summary>Where the web services give a cookie for the token, the game server sees nothing else.</summary>
    public async Task<T> MakeFacebookAsync<T>(CancellationToken cancellation)
        where T : IFacebookProof, new()
    {
        var user = (FacebookAuthenticationInformation)await facebook.GetAuthenticationInformationAsync(cancellation);
        var token = user.AccessToken ?? user.AuthenticationToken;
        return await cookies.GetCookieAsync(user.ProviderId, token, cancellation) is { } cookie
            ? new T { Uuid = cookie }
            : new T { ProviderId = user.ProviderId, Token = Mask(token) };
    }

    public async Task<T> MakeGameCenterAsync<T>(CancellationToken cancellation)
        where T : IGameCenterProof, new()
    {
        var user = (GameCenterAuthenticationInformation)await gameCenter.GetAuthenticationInformationAsync(cancellation);
        return new T
        {
            PublicKeyUrl = user.PublicKeyUrl,
            Timestamp = user.Timestamp,
            Signature = Mask(user.Signature),
            Salt = user.Salt,
            GameCenterPlayerId = user.GameCenterPlayerId,
            BundleIdentifier = user.BundleIdentifier,
        };
    }

    public async Task<T> MakeAppleAsync<T>(CancellationToken cancellation)
        where T : IAppleProof, new()
    {
        var user = (AppleAuthenticationInformation)await apple.GetAuthenticationInformationAsync(cancellation);
        return string.IsNullOrEmpty(user.RefreshToken)
            ? new T { UserId = user.UserId, IdentityToken = user.IdentityToken, AuthorizationCode = user.AuthorizationCode }
            : new T { UserId = user.UserId, RefreshToken = user.RefreshToken };
    }

    private string? Mask(string? token) => token == null ? null : _mask.Value.ToMask(token);
}
