/*
 * Carries the player's building state over to the map nodes and the village scene. SetupNodes
 * wires the nodes once, UpdateVisuals refreshes what changes with time, and OnPlayerGameUpdated
 * applies what follows from a change of the player's data. The scene may be absent, and then only
 * the nodes are updated.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>Keeps the buildings, and what lies over them, up with the player's state.</content>
public sealed partial class HomeView
{
    [Authored] private WorldMapNode[] _nodes = [];
    [Authored] private WorldMapFeatureNode[] _featureNodes = [];

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BuildingsStateData State => Player.BuildingsState;

    /// <summary>The buildings in which a clock runs. An egg that is ready stands for the whole hatchery.</summary>
    public static List<BuildingType> GetInProgressBuildings()
    {
        List<BuildingType> buildings = [];
        if (Player.BreedSpots.Values.Any(static spot => spot.TimeLeft > 0))
        {
            buildings.Add(BuildingType.Breedery);
        }

        var slots = Player.Hatchery.Slots;
        // With one egg ready and another hatching, the hatchery is left out; it is listed only
        // when some slot hatches and none is ready.
        if (!slots.Exists(static slot => slot.IsReadyToCollect()) && slots.Exists(static slot => slot.IsHatching()))
        {
            buildings.Add(BuildingType.Hatchery);
        }

        return buildings;
    }

    /// <summary>A building whose unlocking was not celebrated yet still looks locked. The first one needs no celebration.</summary>
    private static bool LooksLocked(BuildingType type) =>
        !State.GetBuildingUnlocked(type) || (type != BuildingType.Meadery && State.IsBuildingNewlyUnlocked(type));

    private void SetupNodes()
    {
        foreach (var node in _nodes)
        {
            node.ConnectEvents();
            node.SetupVisualInfo();
            node.SetupCollectionIcon();
        }
    }

    private void UpdateVisuals()
    {
        foreach (var node in _nodes)
        {
            // Nodes of locked buildings are hidden by OnPlayerGameUpdated, so they need no
            // refresh.
            if (State.GetBuildingUnlocked(node.BuildingType))
            {
                node.UpdateVisuals();
            }
        }

        Scene?.SceneView.RefreshProducers();
    }

    private void OnPlayerGameUpdated()
    {
        var scene = Scene?.SceneView;
        foreach (var node in _nodes)
        {
            node.SetVisible(State.GetBuildingUnlocked(node.BuildingType));
            node.UpdateNotificationBadge();
            // Visibility and lock differ on purpose: a building newly unlocked, other than the
            // Meadery, has its node shown while the scene still draws it locked.
            scene?.SetBuildingLocked(node.BuildingType, LooksLocked(node.BuildingType));
        }

        Array.ForEach(_featureNodes, static node => node.UpdateVisuals());
        scene?.SetVipBuildingLocked(!Player.IsFeatureUnlocked(Feature.Subscription));
        // The buildings under work are those that a worker is assigned to, so the list is empty
        // when no worker is busy.
        scene?.PlayUpgrades([.. State.WorkAssignments.Select(static worker => (BuildingType)worker.AssignedBuilding)]);
        scene?.PlayInProgress(GetInProgressBuildings());
    }
}
