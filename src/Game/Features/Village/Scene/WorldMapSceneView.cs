using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The village behind the home screen: its buildings, what happens at them, and the dragons overhead. The home screen drives it.</summary>
public sealed partial class WorldMapSceneView : Component
{
    private readonly Dictionary<BuildingType, GameObject> _playingUpgrades = [];
    private readonly List<DragonInstance> _dragonInstances = [];

    [Authored] private VillageCamera _camera;
    [Authored] private SceneBuilding[] _buildings = [];
    [Authored] private RectTransform[] _dragonTrackAnchors = [];
    [Authored] private GameObject _unlockEffect;
    [Authored] private GameObject _upgradeEffect;

    /// <summary>Lets the buttons over the buildings move along with them.</summary>
    public void Carry(IEnumerable<ParallaxLayer> layers) => _camera.Carry(layers);

    public void SetBuildingLocked(BuildingType type, bool locked) => FindBuilding(type)?.View.SetLockedState(locked);

    /// <summary>Follows what gathers in the buildings.</summary>
    public void RefreshProducers()
    {
        foreach (var building in _buildings)
        {
            (building.View as WorldMapSceneNodeGeneratorView)?.Refresh();
        }
    }

    public void PlayBuildingUnlock(BuildingType type)
    {
        SetBuildingLocked(type, false);
        CreateEffect(type, _unlockEffect);
    }

    /// <summary>Shows the work at these buildings and nowhere else. What is under way goes on undisturbed.</summary>
    public void PlayUpgrades(IReadOnlyCollection<BuildingType> buildings)
    {
        foreach (var over in _playingUpgrades.Keys.Except(buildings).ToList())
        {
            _playingUpgrades.Remove(over, out var effect);
            effect?.Destroy();
        }

        foreach (var building in buildings.Where(building => !_playingUpgrades.ContainsKey(building)))
        {
            if (CreateEffect(building, _upgradeEffect) is { } effect)
            {
                _playingUpgrades[building] = effect;
            }
        }
    }

    /// <summary>Lets the player's strongest dragons fly, each of another species.</summary>
    public void SetDragons()
    {
        if (_dragonInstances.Count > 0)
        {
            PlayDragons();
            return;
        }

        var strongest = ApplicationFacade.GetModel<PlayerModel>().Dragons.AllDragons
            .Where(dragon => dragon.Tier > 0)
            .OrderByDescending(dragon => (dragon.Tier, dragon.Level))
            .Select(dragon => (dragon.Id, Form: (DragonForm)Math.Min(dragon.Tier, (int)DragonForm.BroadWing)))
            .DistinctBy(dragon => DragonDatabase.Get().GetDragonById(dragon.Id)?.Species);
        foreach (var ((id, form), track) in strongest.Zip(Enumerable.Range(0, _dragonTrackAnchors.Length)))
        {
            _dragonInstances.Add(new DragonInstance(DragonArt.GetModel(id, form), 1, _dragonTrackAnchors[track]));
        }
    }

    public void PlayDragons() => _dragonInstances.ForEach(dragon => dragon.PlayAnim());

    private SceneBuilding? FindBuilding(BuildingType type) => Array.Find(_buildings, building => building.Type == type);

    private GameObject? CreateEffect(BuildingType type, GameObject template) => FindBuilding(type) is { } building
        ? template.Instantiate(building.View.Transform)
        : null;
}

/// <summary>Where a building stands in the scene.</summary>
public sealed partial class SceneBuilding
{
    [Authored]
    public BuildingType Type { get; set; }

    [Authored]
    public WorldMapSceneNodeView View { get; set; }
}
