/*
 * Connects the enter and build events to the backend and stores the buildings state that comes
 * back in the PlayerModel. The constructor subscribes, so creating the controller is enough to
 * make it work until Dispose. Both paths end in Take on success, but a build is also guarded by
 * _building and can be retried after an error.
 */
using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells the server that the player enters a building, or builds one that was unlocked.</summary>
public sealed class BuildingController : IController
{
    private readonly BusConnections _connections = new();
    private readonly BuildingEventBus _buildingEventBus = ApplicationFacade.GetEventBus<BuildingEventBus>();
    private readonly LeasedSwitch _building = new();

    public BuildingController()
    {
        _connections.Connect(_buildingEventBus.EnterBuilding, SendEnterBuildingRequest);
        _connections.Connect(_buildingEventBus.BuildBuilding, SendBuildBuildingRequest);
    }

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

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
        // The state is replaced before the callback runs, so the callback already reads the new
        // levels.
        ApplicationFacade.GetModel<PlayerModel>().BuildingsState = buildings;
        callback?.Invoke();
    }

    private void SendBuildBuildingRequest(BuildingType type, Action? callback)
    {
        // A second build that arrives while one awaits its answer is dropped, callback included.
        if (_building.IsHeld || BuildingCommands.Build(type) is not { } request)
        {
            return;
        }

        // The retry calls this method again and meets the IsHeld test anew, so it gets through
        // only once the hold has ended.
        _building.HoldUntilAnswered(ApplicationFacade.GetManager<IBackend>().BuildBuilding(request))
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => SendBuildBuildingRequest(type, callback), inBootstrap: false, whenDone: callback))
            .AddFulfilled(answer => Take(answer.Buildings, callback));
    }
}
