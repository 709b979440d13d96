/*
 * Asks the status service about this build, stores its answer and passes the server addresses on
 * to the network information. RunImplAsync gets the response from AskAsync, publishes what it says
 * and only then judges whether the services are offline or the build is retired. When the request
 * itself fails, ExplainAsync turns the network error into the most fitting status exception. An
 * HTTP error or a failed request also resets the stored status.
 */
using System.Net.Http;
using System.Text.Json;
using Ombrel.Polyfill;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace OmbrelNet.Authentication;

/// <summary>Asks whether the services are online for this build, and where they are. Comes before every login.</summary>
[Service(typeof(Status))]
public sealed class Status : AsyncTask
{
    private const string Retired = "RETIRED";

    private readonly IHttpProtocol _protocol;
    private readonly IDnsResolver _resolver;
    private readonly ILanguageInformation _language;
    private readonly INetworkInformation _network;
    private readonly INetworkInformationUpdater _networkUpdater;
    private readonly ISfcToken _token;
    private readonly StatusInfo _statusInfo;

    [Inject]
    public Status(
        IHttpProtocol protocol,
        IDnsResolver resolver,
        ILanguageInformation language,
        INetworkBehaviorInformation behavior,
        INetworkInformation network,
        INetworkInformationUpdater networkUpdater,
        ISfcToken token,
        StatusInfo statusInfo)
    {
        _protocol = protocol;
        _resolver = resolver;
        _language = language;
        _network = network;
        _networkUpdater = networkUpdater;
        _token = token;
        _statusInfo = statusInfo;
        // AskAsync hands this to the protocol, where it limits the server's silence and not the
        // whole exchange.
        TimeOut = behavior.HttpTimeout;
    }

    /// <summary>
    /// Put together at each reading, so it follows the current language, network information and
    /// token. The token is added only while it is valid.
    /// </summary>
    public string Url => $"{_network.RootUrl}status/v3?lang={_language.GetLanguageTag()}&buildKey={_network.BuildKey}&platform=unused"
        + (_token.IsValid() ? $"&token={_token.Token}" : "");

    protected override async Task RunImplAsync(CancellationToken token)
    {
        var response = await AskAsync(token);
        // The protocol returns error statuses as ordinary responses, so they must be caught before
        // the body is read as JSON.
        if (response.ResponseCode is >= 400 and <= 599)
        {
            _statusInfo.Reset();
            throw new StatusFailedException($"HTTP/1.1 {response.ResponseCode}", response.ResponseCode);
        }

        // Null comes from a body that is the JSON word null; a body without any text already makes
        // the deserializer throw.
        var status = JsonSerializer.Deserialize<StatusStruct>(EncodingPolyfill.UTF8NoBom.GetString(response.Response), JsonDefaults.Options)
            ?? throw new JsonException("The answer of the status service is empty.");
        // Status and addresses are published before the checks below, so they remain available
        // when those throw.
        _statusInfo.Info = status;
        _networkUpdater.SetGameServer(new AddressInformation(status.Fqdn, status.Port, Secure: false));
        _networkUpdater.SetMatchmaking(new AddressInformation(status.MatchmakingFqdn, status.MatchmakingPort, Secure: false));
        _networkUpdater.SetPresence(new AddressInformation(status.PresenceFqdn, status.PresencePort, Secure: false));
        _networkUpdater.SetChat(new AddressInformation(status.ChatFqdn, status.ChatPort, Secure: false));
        // Offline is checked first, so a build that is both offline and retired is reported as
        // offline.
        if (!status.Status)
        {
            throw new StatusOfflineException(status.Message);
        }

        if (status.State == Retired)
        {
            throw new StatusRetiredException($"Build key \"{_network.BuildKey}\" has been retired.");
        }
    }

    private async Task<RawHttpResponse> AskAsync(CancellationToken token)
    {
        if (!Uri.TryCreate(Url, UriKind.Absolute, out _))
        {
            _statusInfo.Reset();
            throw new StatusConfigurationException();
        }

        try
        {
            // Awaited here, not just returned, because the handlers below would otherwise miss
            // errors that come later.
            return await _protocol.SendAsync(new RawHttpRequest { Url = Url }, token, TimeOut);
        }
        catch (TimeoutException error)
        {
            _statusInfo.Reset();
            throw new TaskTimeoutException(GetType(), error);
        }
        catch (NetworkException error)
        {
            _statusInfo.Reset();
            throw await ExplainAsync(error);
        }
    }

    private async Task<StatusException> ExplainAsync(NetworkException error)
    {
        // EngineHttpException takes over the message of its cause, so this text is the same under
        // either protocol.
        var reason = error.InnerException?.Message ?? "";
        // "The SSL connection could not be established" matches by "ssl" and "connection"; "ssl"
        // alone is not enough.
        if (Mentions("ssl") && (Mentions("cert") || Mentions("connection")))
        {
            return new StatusSslCertificateException(reason, error);
        }

        // Must come before the look at name resolution: without any network the build's host
        // cannot be resolved either, and a good build key would be called unknown.
        if (!await CanResolveAsync(_network.ConnectivityCheckHost))
        {
            return new StatusConnectivityException("No Internet", error);
        }

        // The engine's protocol puts an EngineHttpException around the cause, the socket one does
        // not, so one more level is unwrapped where needed.
        var cause = error.InnerException is EngineHttpException engine ? engine.InnerException : error.InnerException;

        // Each build has a host name of its own. One that exists but does not answer says nothing about the build.
        return cause is HttpRequestException { HttpRequestError: HttpRequestError.NameResolutionError }
            ? new StatusUnknownBuildKeyException($"Build key \"{_network.BuildKey}\" doesn't exist.", error)
            : new StatusConnectivityException($"The service at {_network.RootUrl} does not answer.", error);

        bool Mentions(string word) => reason.Contains(word, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>
    /// Any error of the resolver counts as not resolvable, so that it cannot replace the network
    /// error being explained.
    /// </summary>
    private async Task<bool> CanResolveAsync(string host)
    {
        try
        {
            await _resolver.ResolveAsync(host);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }
}
