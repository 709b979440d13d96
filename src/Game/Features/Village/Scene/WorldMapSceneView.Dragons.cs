/*
 * Picks the strongest dragons, gives each a track and keeps the instances until ClearDragons
 * disposes of them. While there are any, SetDragons only plays their flight again, so another
 * choice needs ClearDragons first.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The dragons overhead.</content>
public sealed partial class WorldMapSceneView
{
    private readonly List<DragonInstance> _dragonInstances = [];

    [Authored] private RectTransform[] _dragonTrackAnchors = [];

    /// <summary>Lets the player's strongest dragons fly, each of another species. A tutorial keeps the sky clear.</summary>
    public void SetDragons()
    {
        if (_dragonInstances.Count > 0)
        {
            PlayDragons();
        }
        else if (!ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
        {
            // Zip ends with the shorter side: five species and three tracks make three dragons.
            _dragonInstances.AddRange(FindStrongestDragons().Zip(_dragonTrackAnchors, CreateDragon));
        }
    }

    public void PlayDragons() => _dragonInstances.ForEach(static dragon => dragon.PlayAnim());

    public void ClearDragons()
    {
        _dragonInstances.ForEach(static dragon => dragon.Dispose());
        _dragonInstances.Clear();
    }

    /// <summary>
    /// Sorting has to come before DistinctBy, which keeps the first dragon it meets of each
    /// species, here the strongest.
    /// </summary>
    private static IEnumerable<PlayerDragonData> FindStrongestDragons() => ApplicationFacade.GetModel<PlayerModel>().Dragons.AllDragons
        .Where(static dragon => dragon.Tier > 0)
        .OrderByDescending(static dragon => dragon.GetPowerRating())
        .DistinctBy(static dragon => dragon.Data?.Species);

    /// <summary>
    /// Tiers above BroadWing use the BroadWing form.
    /// </summary>
    private static DragonInstance CreateDragon(PlayerDragonData dragon, RectTransform track) =>
        new(AssetDatabase.GetDragon(dragon.Id), (DragonForm)Math.Min(dragon.Tier, (int)DragonForm.BroadWing), track);
}
