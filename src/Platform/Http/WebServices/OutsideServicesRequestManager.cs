using Ombrel.Inklet;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>Sends the commands about accounts, names, guilds, friends and leaderboards.</summary>
[RequestManager]
[method: Inject]
public sealed class OutsideServicesRequestManager(
    ServiceAccessorAsync<IHttpConnectionFactory> factoryAccessor, IBuildInformation build, INetworkInformation network)
    : HttpRequestManager(build, Routes.OutsideServices)
{
    private readonly ILogger? _logger = Logging.GetLogger("OmbrelNet.OutsideServices");

    public override async Task InitializeAsync()
    {
        var factory = await factoryAccessor.GetAsync().ConfigureAwait(false);
        Extend(factory.MakeWebServiceValidationHandler())
            .Extend(factory.MakePayloadCacheHandler(logger: null))
            .Extend(factory.MakeCheckConnectivityPirro1())
            .Extend(factory.MakeSendingQueue(Route, _logger))
            .Extend(factory.MakeCookieHandler())
            .Extend(factory.MakeOutsideServicesProtocolHandler(new ImmutableUrlProvider(network.RootUrl), _logger));
        await base.InitializeAsync().ConfigureAwait(false);
    }
}
