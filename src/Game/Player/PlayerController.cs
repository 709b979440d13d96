using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Brings the server's state of the player into the models, collects what the village produces, and keeps the book of dragons.</summary>
public sealed partial class PlayerController : IController
{
    private readonly BusConnections _connections = new();
    private readonly ResourcesEventBus _resourcesEventBus = ApplicationFacade.GetEventBus<ResourcesEventBus>();
    private bool _isSendingCollectRequest;

    public PlayerController()
    {
        _connections.Connect(_resourcesEventBus.CollectResource, SendCollectResourceRequest);
        _connections.Connect(_bookEventBus.RegisterRoster, SendRegisterRosterRequest);
        _connections.Connect(_bookEventBus.ClaimReward, SendClaimBookReward);
        _connections.Connect(ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, LoadThruskSkin);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialStatesReceived, RegisterRoster);
        _connections.Connect(GetPlayerResourcesEvent.ResourcesUpdated, ResourcesUpdated);
        _connections.Connect(ApplicationFacade.GetEventBus<ExplorationEventBus>().InitData, RequestExplorationData);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().GetTutorialStates, RequestTutorialStates);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static void ResourcesUpdated(List<ResourceData> resources) => Player.SetResources(resources);

    /// <summary>One at a time: further requests are dropped until the answer is there.</summary>
    private void SendCollectResourceRequest(ResourceType type)
    {
        CollectResourceRequest? request = type switch
        {
            ResourceType.Coin => new CollectCoinRequest(),
            ResourceType.Fish => new CollectFishRequest(),
            _ => null,
        };
        if (_isSendingCollectRequest || request == null)
        {
            return;
        }

        _isSendingCollectRequest = true;
        Backend.CollectResource(request)
            .AddFulfilled(answer => OnCollectResourceSuccess(type, answer))
            .AddFailed(_ => _isSendingCollectRequest = false)
            .AddCancelled(() => _isSendingCollectRequest = false);
    }

    /// <summary>The gain is told while the model still holds the old amount, so that the counters can roll up to the new one.</summary>
    private void OnCollectResourceSuccess(ResourceType type, CollectResourceResponse answer)
    {
        Player.UpdateProducer(answer.BuildingParameters);
        _isSendingCollectRequest = false;
        var held = Player.GetResourceAmount(type);
        var gained = (answer.UpdatedResources.Find(resource => resource.Type == type)?.Amount ?? held) - held;
        _resourcesEventBus.ResourceCollected.Invoke(type, gained);
        Player.SetResources(answer.UpdatedResources);
        ApplicationFacade.GetEventBus<TrackingEventBus>().HomeResourceEarned.Invoke(type, gained);
    }
}
