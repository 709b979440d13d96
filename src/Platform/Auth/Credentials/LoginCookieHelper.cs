using System.Globalization;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;

namespace OmbrelNet.Authentication;

/// <summary>Trades a provider's token for a word that is good once, and shown to the game server in its place.</summary>
public interface ILoginCookieHelper
{
    /// <summary>None while the game server is to see the token itself.</summary>
    Task<string?> GetCookieAsync(string? credentialId, string? credentialToken, CancellationToken cancellation);
}

/// <summary>Goes straight to the protocol: there is no session yet with which a chain could prove the request.</summary>
[Service(typeof(ILoginCookieHelper))]
[method: Inject]
public sealed class LoginCookieHelper(
    ICredentialSecurity credentialSecurity, INetworkInformation network, INetworkBehaviorInformation behavior, IHttpProtocol protocol)
    : ILoginCookieHelper
{
    private const int Ok = 200;

    public async Task<string?> GetCookieAsync(string? credentialId, string? credentialToken, CancellationToken cancellation)
    {
        cancellation.ThrowIfCancellationRequested();
        if (!credentialSecurity.Enabled)
        {
            return null;
        }

        var request = new RawHttpRequest
        {
            Method = HttpMethod.Post,
            Url = $"{network.RootUrl}{WebServices.Routes.OutsideServices.FullPath}/command/socialNetworkData",
            Body = RequestHelper.Serialize(RequestHelper.ToJObject(
                new SocialNetworkDataRequest { CredentialId = credentialId, CredentialToken = credentialToken })),
        };
        var answer = await protocol.SendAsync(request, cancellation, behavior.HttpTimeout);
        if (answer.ResponseCode != Ok)
        {
            throw new NetworkException(string.Create(CultureInfo.InvariantCulture, $"Unexpected response code {answer.ResponseCode}."));
        }

        // Without this check the token would be sent after all.
        var payload = (Payload<SocialNetworkDataResponse>?)RequestHelper.Deserialize(answer.Response, typeof(Payload<SocialNetworkDataResponse>));
        return payload?.Data?.Uuid ?? throw new ResponseParsingException("The web services gave no login cookie.");
    }
}

public sealed class SocialNetworkDataRequest
{
    public string? CredentialId { get; set; }

    public string? CredentialToken { get; set; }
}

public sealed class SocialNetworkDataResponse
{
    public string? Uuid { get; set; }
}
