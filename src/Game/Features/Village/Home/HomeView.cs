using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The home screen: everything that can be touched in the village, and the way out into the world.</summary>
public sealed partial class HomeView : NavigationView
{
    private const string Map = "RootExplorationView";

    private static readonly BuildingType[] Buildings =
        [BuildingType.Meadery, BuildingType.Fishery, BuildingType.Hatchery, BuildingType.Breedery, BuildingType.Missions];

    [Authored] private WorldMapNode[] _nodes = [];
    [Authored] private Button _explorationButton;

    private RuntimeHook.TimedEvent? _updateVisuals;

    private static ApplicationEventBus ApplicationEvents => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    private static WorldMapEventBus WorldMapEvents => ApplicationFacade.GetEventBus<WorldMapEventBus>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public override bool FullyOccludes => false;

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static HomeSceneHandle? Scene => ApplicationFacade.GetModel<KelvarNavigationModel>().HomeScene;

    private static BuildingsStateData State => ApplicationFacade.GetModel<PlayerModel>().BuildingsState;

    /// <summary>There is nowhere to go back to.</summary>
    public override void OnBackOut()
    {
    }

    public override IEnumerator OnResolveView()
    {
        foreach (var node in _nodes)
        {
            node.ConnectEvents();
            node.SetupVisualInfo();
            node.SetupCollectionIcon();
        }

        yield break;
    }

    public override IEnumerator OnEnterView()
    {
        Scene?.SetActive(true);
        Scene?.SceneView.Carry(GetComponentsInChildren<ParallaxLayer>(includeInactive: true));
        foreach (var node in _nodes)
        {
            node.SetVisible(State.GetBuildingUnlocked(node.BuildingType));
        }

        ApplicationEvents.PlayerGameUpdated.Connect(OnPlayerGameUpdated);
        WorldMapEvents.ShowUnlock.Connect(PlayUnlock);
        _explorationButton.Interactable = Templates.Find(Map) != null;
        SetBars();
        StartRefresh();
        OnPlayerGameUpdated();
        Navigation.PreloadView<MeadeHallView>();
        Navigation.PreloadView<FisheryView>();
        NavigationEvents.ViewLoaded.Invoke(typeof(HomeView));
        Scene?.SceneView.SetDragons();
        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        Scene?.SceneView.PlayDragons();
        SetBars();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        _updateVisuals?.Dispose();
        ApplicationEvents.PlayerGameUpdated.Disconnect(OnPlayerGameUpdated);
        WorldMapEvents.ShowUnlock.Disconnect(PlayUnlock);
        Scene?.SetActive(false);
        yield break;
    }

    public override void OnOcclusionStateChanged(bool occluded)
    {
        Scene?.SetActive(!occluded);
        _updateVisuals?.Dispose();
        if (!occluded)
        {
            StartRefresh();
        }

        base.OnOcclusionStateChanged(occluded);
    }

    public void GoToExploration() => ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();

    protected override void OnDestroyed()
    {
        _updateVisuals?.Dispose();
        foreach (var node in _nodes)
        {
            node.DisconnectEvents();
        }
    }

    private static void PlayUnlock(BuildingType type) => Scene?.SceneView.PlayBuildingUnlock(type);

    /// <summary>A building whose unlocking was not celebrated yet still looks locked. The first one needs no celebration.</summary>
    private static bool LooksLocked(BuildingType type) =>
        !State.GetBuildingUnlocked(type) || (type != BuildingType.Meadery && State.IsBuildingNewlyUnlocked(type));

    private void SetBars()
    {
        NavigationEvents.SetTopBarLayout.Invoke(TopBarLayout.AllBasic);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.TabsLayout, EnergiesLayout.BattleEnergy, OthersLayout.None);
    }

    private void StartRefresh() => _updateVisuals = new RuntimeHook.TimedEvent(UpdateVisuals, 1, firstInvoke: true);

    private void UpdateVisuals()
    {
        foreach (var node in _nodes)
        {
            if (State.GetBuildingUnlocked(node.BuildingType))
            {
                node.UpdateVisuals();
            }
        }

        Scene?.SceneView.RefreshProducers();
    }

    private void OnPlayerGameUpdated()
    {
        if (Scene?.SceneView is not { } scene)
        {
            return;
        }

        foreach (var building in Buildings)
        {
            scene.SetBuildingLocked(building, LooksLocked(building));
        }

        scene.PlayUpgrades([.. State.WorkAssignments.Select(worker => (BuildingType)worker.AssignedBuilding).Where(type => type != BuildingType.None)]);
    }
}
