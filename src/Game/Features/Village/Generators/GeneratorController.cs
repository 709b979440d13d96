using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Collects what the village produces.</summary>
public sealed class GeneratorController : IController
{
    private readonly BusConnections _connections = new();
    private readonly ResourcesEventBus _resourcesEventBus = ApplicationFacade.GetEventBus<ResourcesEventBus>();
    private readonly LeasedSwitch _collecting = new();

    public GeneratorController() => _connections.Connect(_resourcesEventBus.CollectResource, SendCollectResourceRequest);

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>One at a time: further requests are dropped until the answer is there.</summary>
    private void SendCollectResourceRequest(ResourceType type)
    {
        CollectResourceRequest? request = type switch
        {
            ResourceType.Coin => new CollectCoinRequest(),
            ResourceType.Fish => new CollectFishRequest(),
            _ => null,
        };
        if (_collecting.IsHeld || request == null)
        {
            return;
        }

        _collecting.HoldUntilAnswered(ApplicationFacade.GetManager<IBackend>().CollectResource(request))
            .AddFulfilled(answer => OnCollectResourceSuccess(type, answer))
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => RuntimeHook.ExecuteNextFrame(() => CollectAfterAll(type)), inBootstrap: false));
    }

    /// <summary>
    /// Where only the answer was lost, the building is empty by now. The questions about deeds that were lost with it go first, a frame earlier: they
    /// would take these goods for their own.
    /// </summary>
    private void CollectAfterAll(ResourceType type)
    {
        if (Player.Buildings.GetValueOrDefault((int)type)?.GetResourceProduction() > 0)
        {
            SendCollectResourceRequest(type);
        }
    }

    /// <summary>The gain is told while the model still holds the old amount, so that the counters can roll up to the new one.</summary>
    private void OnCollectResourceSuccess(ResourceType type, CollectResourceResponse answer)
    {
        Player.UpdateProducer(answer.BuildingParameters);
        var held = Player.GetResourceAmount(type);
        var gained = (answer.UpdatedResources.Find(resource => resource.Type == type)?.Amount ?? held) - held;
        _resourcesEventBus.ResourceCollected.Invoke(type, gained);
        Player.SetResources(answer.UpdatedResources);
        ApplicationFacade.GetEventBus<TrackingEventBus>().HomeResourceEarned.Invoke(type, gained);
    }
}
