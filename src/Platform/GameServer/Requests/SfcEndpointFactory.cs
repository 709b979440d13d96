/*
 * Builds a complete endpoint by hand, each part after the ones it needs. Lists, protocol, limiter
 * and connectivity are new for each endpoint, so its queues and limits do not mix with those of
 * another. The account, the cache and the sequence counter come from outside and are shared, so
 * all endpoints of one factory draw their numbers from the same counter.
 */
using Ombrel.Inklet;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Puts the same classes together that the game-server session consists of, with lists and a connection of their own.</summary>
[Service(typeof(ISfcEndpointFactory))]
[method: Inject]
public sealed class SfcEndpointFactory(
    IAccountInformation account,
    ICacheController cache,
    IConnectionManager connectionManager,
    IDebugEventMediator debugEvents,
    IDisabledServices disabledServices,
    INetworkBehaviorInformation behavior,
    INetworkTimeProvider serverClocks,
    ISequenceCounter sequenceCounter,
    IConfigurationLoader configuration,
    TimeProvider clock) : ISfcEndpointFactory
{
    /// <summary>
    /// The idle strategy needs the protocol, which exists only halfway through the private Create;
    /// hence a function instead of a finished object.
    /// </summary>
    public ISfcEndpoint Create(ILogger? parentLogger) =>
        Create(protocol => new SfcIdleStrategy(behavior, sequenceCounter, protocol), parentLogger);

    /// <summary>
    /// With null the endpoint does nothing when the protocol reports that it is idle.
    /// </summary>
    public ISfcEndpoint Create(ISfcIdleStrategy? idleStrategy, ILogger? parentLogger) => Create(_ => idleStrategy, parentLogger);

    private SfcEndpoint Create(Func<ISfcProtocolDecorator, ISfcIdleStrategy?> makeIdleStrategy, ILogger? parentLogger)
    {
        // Protocol factory, protocol, mediator and endpoint must get this same list, or IsWaiting
        // would look at a list that nobody fills.
        var pendingList = new SfcPendingList(clock);
        var protocolFactory = new SfcProtocolFactory(connectionManager, debugEvents, behavior, pendingList, configuration, clock);
        var protocol = new SfcProtocolDecorator(pendingList, protocolFactory, behavior, clock);
        var limiterList = new SfcLimiterList();
        var offlineList = new SfcOfflineList();
        var limiter = new SfcLimiter(disabledServices, behavior, serverClocks, limiterList, clock);
        var connectivity = new SfcConnectivity();
        var requestManager = new SfcRequestManager(
            account, cache, behavior, sequenceCounter, connectivity, makeIdleStrategy(protocol), limiter, offlineList, protocol);
        // Uses this endpoint's own request manager, so the limit table is fetched over the
        // connection it applies to.
        var limiterManager = new SfcLimiterManager(account, limiter, requestManager);
        var controller = new SfcConnectionController(connectivity, limiterManager, protocol);
        var mediator = new SfcBehaviorMediator(
            behavior, connectivity, controller, limiter, limiterList, offlineList, pendingList, protocol, requestManager, parentLogger);
        return new SfcEndpoint(mediator, controller, connectivity, pendingList, protocol, requestManager);
    }
}
