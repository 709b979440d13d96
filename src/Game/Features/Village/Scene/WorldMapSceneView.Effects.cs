/*
 * Creates effects as children of a building's view. Upgrades and work in progress are each tracked
 * in a dictionary by building, through which Replace swaps a single effect and Reconcile brings
 * the whole set in line with a given list. The unlock burst is not tracked, so StopAllEffects
 * leaves it alone.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <content>What is seen to happen at the buildings.</content>
public sealed partial class WorldMapSceneView
{
    private readonly Dictionary<BuildingType, GameObject?> _playingUpgrades = [];
    private readonly Dictionary<BuildingType, GameObject?> _playingInProgress = [];

    [Authored] private GameObject _unlockEffect;
    [Authored] private GameObject _upgradeEffect;
    [Authored] private GameObject _breedingEffect;
    [Authored] private GameObject _hatchingEffect;

    public void PlayBuildingUnlock(BuildingType type)
    {
        SetBuildingLocked(type, false);
        CreateEffect(type, _unlockEffect);
    }

    public void PlayBuildingUpgrade(BuildingType type) => Replace(_playingUpgrades, type, _upgradeEffect);

    /// <summary>
    /// A building of another type gets no template, so its entry holds null and nothing is shown.
    /// </summary>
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

    /// <summary>
    /// With an empty list every tracked effect counts as over and is destroyed.
    /// </summary>
    public void StopAllEffects()
    {
        PlayUpgrades([]);
        PlayInProgress([]);
    }

    /// <summary>What is under way goes on undisturbed.</summary>
    private static void Reconcile(Dictionary<BuildingType, GameObject?> playing, IReadOnlyCollection<BuildingType> buildings, Action<BuildingType> play)
    {
        // ToList takes a copy, since the loop removes entries from the dictionary it was read
        // from.
        foreach (var over in playing.Keys.Except(buildings).ToList())
        {
            playing.Remove(over, out var effect);
            effect?.Destroy();
        }

        // Looks at the effect and not just the key, so one that has been destroyed meanwhile is
        // started again.
        foreach (var building in buildings.Where(building => !playing.GetValueOrDefault(building).IsAlive))
        {
            play(building);
        }
    }

    private void Replace(Dictionary<BuildingType, GameObject?> playing, BuildingType type, GameObject? template)
    {
        // The old effect goes before its entry is overwritten; otherwise it would stay in the
        // scene with nothing left to stop it.
        playing.GetValueOrDefault(type)?.Destroy();
        playing[type] = CreateEffect(type, template);
    }

    /// <summary>
    /// Gives null when the building isn't in the scene or there is no template.
    /// </summary>
    private GameObject? CreateEffect(BuildingType type, GameObject? template) =>
        FindBuilding(type) is { } building ? template?.Instantiate(building.View.Transform) : null;
}
