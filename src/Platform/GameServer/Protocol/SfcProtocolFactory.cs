using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ISfcProtocolFactory))]
[method: Inject]
public sealed class SfcProtocolFactory(
    IConnectionManager connectionManager,
    IDebugEventMediator mediator,
    INetworkBehaviorInformation behavior,
    ISfcPendingList pendingList,
    TimeProvider clock)
    : ISfcProtocolFactory
{
    public ISfcProtocol Create() => new SfcProtocol(connectionManager, mediator, behavior, pendingList, clock);
}
