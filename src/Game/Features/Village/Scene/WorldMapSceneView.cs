using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The village behind the home screen: its buildings, what happens at them, and the dragons overhead. The home screen drives it.</summary>
public sealed partial class WorldMapSceneView : Component
{
    private const string IntroductionClip = "intro";

    private readonly BusConnections _connections = new();

    [Authored] private VillageCamera _camera;
    [Authored] private SceneBuilding[] _buildings = [];
    [Authored] private WorldMapSceneNodeVipView _vipBuilding;
    [Authored] private WorldMapWorldAlphaIsland _alphaIsland;
    [Authored] private GameObject _clouds;
    [Authored] private AnimationEventListener _introductionListener;

    [Authored, AnimationNeeds(States = [IntroductionClip], Events = [AnimationEventListener.DestroyEvent])]
    private AnimationPlayer _introduction;

    private readonly List<DragonInstance> _dragonInstances = [];
    private List<(string Kind, DragonForm Form)> _flying = [];

    [Authored] private RectTransform[] _dragonTrackAnchors = [];

    private readonly Dictionary<BuildingType, GameObject?> _playingUpgrades = [];
    private readonly Dictionary<BuildingType, GameObject?> _playingInProgress = [];

    [Authored] private GameObject _unlockEffect;
    [Authored] private GameObject _upgradeEffect;
    [Authored] private GameObject _breedingEffect;
    [Authored] private GameObject _hatchingEffect;

    /// <summary>Where a dragon flies or will soon. Each looks about the same at the size of its track.</summary>
    public IEnumerable<RectTransform> Flights => _dragonTrackAnchors.Take(_dragonInstances.Count);

    /// <summary>Where the guild's alpha hovers, none while the island is empty.</summary>
    public RectTransform? AlphaTrack => _alphaIsland.Track;

    private static TutorialsEventBus TutorialEvents => ApplicationFacade.GetEventBus<TutorialsEventBus>();

    /// <summary>Lets the buttons over the buildings move along with them.</summary>
    public void Carry(IEnumerable<ParallaxLayer> layers) => _camera.Carry(layers);

    public void SetBuildingLocked(BuildingType type, bool locked) => FindBuilding(type)?.View.SetLockedState(locked);

    public void SetVipBuildingLocked(bool locked) => _vipBuilding.SetLockedState(locked);

    public void SetAlpha() => _alphaIsland.SetAlpha();

    /// <summary>Nothing is drawn of a village that nobody sees.</summary>
    public void OcclusionStateChanged(bool occluded) => _camera.GameObject.Active = !occluded;

    /// <summary>Follows what gathers in the buildings.</summary>
    public void RefreshProducers()
    {
        _vipBuilding.Refresh();
        foreach (var building in _buildings)
        {
            (building.View as WorldMapSceneNodeGeneratorView)?.Refresh();
        }
    }

    protected override void OnCreated() => _connections.Connect(TutorialEvents.PlayIntroductionToThruskAnimation, PlayIntroduction);

    protected override void OnDestroyed()
    {
        ClearDragons();
        _connections.Dispose();
    }

    /// <summary>The clouds part over the village.</summary>
    private void PlayIntroduction()
    {
        ApplicationFacade.GetModel<KelvarNavigationModel>().ScreenFade?.SlowDown();
        _clouds.Active = true;
        _introductionListener.OnAnimationEnd = static (_, _) => TutorialEvents.IntroductionToThruskAnimationDone.Invoke();
        _introduction.Play(IntroductionClip);
    }

    private SceneBuilding? FindBuilding(BuildingType type) => Array.Find(_buildings, building => building.Type == type);

    /// <summary>
    /// Lets the player's strongest dragons fly, each of another species, and as it looks by now: it may have grown since. A tutorial keeps the sky clear.
    /// </summary>
    public void SetDragons()
    {
        List<(string Kind, DragonForm Form)> strongest = [.. FindStrongestDragons().Take(_dragonTrackAnchors.Length)];
        if (strongest.SequenceEqual(_flying) || ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
        {
            PlayDragons();
            return;
        }

        ClearDragons();
        _flying = strongest;
        _dragonInstances.AddRange(strongest.Zip(_dragonTrackAnchors, static (dragon, track) => new DragonInstance(AssetDatabase.GetDragon(dragon.Kind), dragon.Form, track)));
    }

    public void PlayDragons() => _dragonInstances.ForEach(static dragon => dragon.PlayAnim());

    public void ClearDragons()
    {
        _dragonInstances.ForEach(static dragon => dragon.Dispose());
        _dragonInstances.Clear();
    }

    private static IEnumerable<(string Kind, DragonForm Form)> FindStrongestDragons() => ApplicationFacade.GetModel<PlayerModel>().Dragons.AllDragons
        .Where(static dragon => dragon is { Tier: > 0, Data: not null })
        .OrderByDescending(static dragon => dragon.GetPowerRating())
        .DistinctBy(static dragon => dragon.Data!.Species)
        .Select(static dragon => (dragon.Id, dragon.Data!.GetForm(dragon.Tier)));

    /// <summary>Its lamps come on, and it leaps before the burst.</summary>
    public void PlayBuildingUnlock(BuildingType type)
    {
        ApplicationFacade.GetModel<KelvarNavigationModel>().ScreenFade?.Begin();
        SetBuildingLocked(type, false);
        var burst = CreateEffect(type, _unlockEffect);
        burst?.Transform.SetAsFirstSibling();
        FindBuilding(type)?.View.GetComponent<BuildingGrowth>()?.Open(burst);
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetBuildingUpgrade());
    }

    public void PlayBuildingUpgrade(BuildingType type) => Replace(_playingUpgrades, type, _upgradeEffect);

    public void PlayBuildingInProgress(BuildingType type) => Replace(_playingInProgress, type, type switch
    {
        BuildingType.Hatchery => _hatchingEffect,
        BuildingType.Breedery => _breedingEffect,
        _ => null,
    });

    /// <summary>Shows the builder's work at these buildings and nowhere else.</summary>
    public void PlayUpgrades(IReadOnlyCollection<BuildingType> buildings) => Reconcile(_playingUpgrades, buildings, PlayBuildingUpgrade);

    /// <summary>Shows the breeding and hatching in these buildings and nowhere else.</summary>
    public void PlayInProgress(IReadOnlyCollection<BuildingType> buildings) => Reconcile(_playingInProgress, buildings, PlayBuildingInProgress);

    public void StopAllEffects()
    {
        PlayUpgrades([]);
        PlayInProgress([]);
    }

    /// <summary>What is under way goes on undisturbed.</summary>
    private static void Reconcile(Dictionary<BuildingType, GameObject?> playing, IReadOnlyCollection<BuildingType> buildings, Action<BuildingType> play)
    {
        foreach (var over in playing.Keys.Except(buildings).ToList())
        {
            playing.Remove(over, out var effect);
            effect?.Destroy();
        }

        foreach (var building in buildings.Where(building => !playing.GetValueOrDefault(building).IsAlive))
        {
            play(building);
        }
    }

    private void Replace(Dictionary<BuildingType, GameObject?> playing, BuildingType type, GameObject? template)
    {
        playing.GetValueOrDefault(type)?.Destroy();
        playing[type] = CreateEffect(type, template);
    }

    private GameObject? CreateEffect(BuildingType type, GameObject? template) =>
        FindBuilding(type) is { } building ? template?.Instantiate(building.View.Transform) : null;
}

/// <summary>Where a building stands in the scene.</summary>
public sealed partial class SceneBuilding
{
    [Authored]
    public BuildingType Type { get; set; }

    [Authored]
    public WorldMapSceneNodeView View { get; set; }
}
