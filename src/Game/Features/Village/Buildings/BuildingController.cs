using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells the server that the player enters a building, or builds one that was unlocked.</summary>
public sealed class BuildingController : IController
{
    private readonly BuildingEventBus _buildingEventBus = ApplicationFacade.GetEventBus<BuildingEventBus>();
    private bool _buildRequestInProgress;

    public BuildingController()
    {
        _buildingEventBus.EnterBuilding.Connect(SendEnterBuildingRequest);
        _buildingEventBus.BuildBuilding.Connect(SendBuildBuildingRequest);
    }

    public void Update()
    {
    }

    public void Dispose()
    {
        _buildingEventBus.EnterBuilding.Disconnect(SendEnterBuildingRequest);
        _buildingEventBus.BuildBuilding.Disconnect(SendBuildBuildingRequest);
    }

    private static void SendEnterBuildingRequest(BuildingType type, Action? callback)
    {
        if (BuildingCommands.Enter(type) is not { } request)
        {
            return;
        }

        var promise = ApplicationFacade.GetManager<IBackend>().EnterBuilding(request);
        promise.AddFailed(error => NetworkUtil.HandleOnlyIfServerError(error, null));
        promise.AddFulfilled(answer => Take(answer.Buildings, callback));
    }

    private static void Take(BuildingsStateData buildings, Action? callback)
    {
        ApplicationFacade.GetModel<PlayerModel>().BuildingsState = buildings;
        callback?.Invoke();
    }

    private void SendBuildBuildingRequest(BuildingType type, Action? callback)
    {
        if (_buildRequestInProgress || BuildingCommands.Build(type) is not { } request)
        {
            return;
        }

        _buildRequestInProgress = true;
        var promise = ApplicationFacade.GetManager<IBackend>().BuildBuilding(request);
        promise.AddFailed(error =>
        {
            _buildRequestInProgress = false;
            NetworkUtil.HandleOnlyIfServerError(error, null);
        });
        promise.AddFulfilled(answer =>
        {
            _buildRequestInProgress = false;
            Take(answer.Buildings, callback);
        });
    }
}
