using Ombrel.Inklet;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>Sends the commands of the status service, which has neither limits nor a cache.</summary>
[RequestManager]
[method: Inject]
public sealed class StatusRequestManager(
    ServiceAccessorAsync<IHttpConnectionFactory> factoryAccessor, IBuildInformation build, INetworkInformation network)
    : HttpRequestManager(build, Routes.Status)
{
    public override async Task InitializeAsync()
    {
        var factory = await factoryAccessor.GetAsync().ConfigureAwait(false);
        Extend(factory.MakeCheckConnectivityPirro1())
            .Extend(factory.MakeStatusProtocolHandler(new ImmutableUrlProvider(network.RootUrl), Logging.GetLogger("OmbrelNet.Status")));
    }
}
