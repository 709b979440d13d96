using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The village behind the home screen: its buildings, what happens at them, and the dragons overhead. The home screen drives it.</summary>
public sealed partial class WorldMapSceneView : Component
{
    private const string IntroductionClip = "intro";

    private readonly BusConnections _connections = new();

    [Authored] private VillageCamera _camera;
    [Authored] private SceneBuilding[] _buildings = [];
    [Authored] private WorldMapSceneNodeView _vipBuilding;
    [Authored] private GameObject _clouds;
    [Authored] private AnimationEventListener _introductionListener;

    [Authored, AnimationNeeds(States = [IntroductionClip], Events = [AnimationEventListener.DestroyEvent])]
    private AnimationPlayer _introduction;

    private static TutorialsEventBus TutorialEvents => ApplicationFacade.GetEventBus<TutorialsEventBus>();

    /// <summary>Lets the buttons over the buildings move along with them.</summary>
    public void Carry(IEnumerable<ParallaxLayer> layers) => _camera.Carry(layers);

    public void SetBuildingLocked(BuildingType type, bool locked) => FindBuilding(type)?.View.SetLockedState(locked);

    public void SetVipBuildingLocked(bool locked) => _vipBuilding.SetLockedState(locked);

    /// <summary>Nothing is drawn of a village that nobody sees.</summary>
    public void OcclusionStateChanged(bool occluded) => _camera.GameObject.Active = !occluded;

    /// <summary>Follows what gathers in the buildings.</summary>
    public void RefreshProducers()
    {
        foreach (var building in _buildings)
        {
            (building.View as WorldMapSceneNodeGeneratorView)?.Refresh();
        }
    }

    protected override void OnCreated()
    {
        ApplicationFacade.GetEventBus<WorldMapEventBus>().SceneLoaded.Invoke(this);
        _connections.Connect(TutorialEvents.PlayIntroductionToThruskAnimation, PlayIntroduction);
    }

    protected override void OnDestroyed()
    {
        ClearDragons();
        _connections.Dispose();
    }

    /// <summary>The clouds part over the village.</summary>
    private void PlayIntroduction()
    {
        _clouds.Active = true;
        _introductionListener.OnAnimationEnd = static (_, _) => TutorialEvents.IntroductionToThruskAnimationDone.Invoke();
        _introduction.Play(IntroductionClip);
    }

    private SceneBuilding? FindBuilding(BuildingType type) => Array.Find(_buildings, building => building.Type == type);
}

/// <summary>Where a building stands in the scene.</summary>
public sealed partial class SceneBuilding
{
    [Authored]
    public BuildingType Type { get; set; }

    [Authored]
    public WorldMapSceneNodeView View { get; set; }
}
