using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ISfcProtocolFactory))]
[method: Inject]
public sealed class SfcProtocolFactory(
    IConnectionManager connectionManager,
    IDebugEventMediator mediator,
    INetworkBehaviorInformation behavior,
    ISfcPendingList pendingList,
    IConfigurationLoader configuration,
    TimeProvider clock)
    : ISfcProtocolFactory
{
    private readonly string _integrityText = configuration.GetIntegrityText();

    public ISfcProtocol Create() => new SfcProtocol(connectionManager, mediator, behavior, pendingList, _integrityText, clock);
}
