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
    /// <summary>The setting that holds what clients and servers share for their signatures. No package may contain it.</summary>
    public const string IntegrityTextKey = "GameServerIntegrityText";

    private readonly string _integrityText = configuration.GetRequiredConfiguration().ToText(IntegrityTextKey) ?? "";

    public ISfcProtocol Create() => new SfcProtocol(connectionManager, mediator, behavior, pendingList, _integrityText, clock);
}
