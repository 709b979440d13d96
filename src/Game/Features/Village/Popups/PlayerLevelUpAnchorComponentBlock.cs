/*
 * Lays out level-up lines under its own transform, in one of two modes that Show picks by its main
 * flag. The main block lists opened buildings and features without a limit; the other lists
 * upgrades, then raised capacities, then gifts, as far as there is room. Gifts that find none are
 * gathered in GiftsWithoutLine, which the popup reads after Show to fill its reward box.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lines for what a new level brings: the great things in one block, the small ones in another.</summary>
public sealed partial class PlayerLevelUpAnchorComponentBlock : ComponentBlockBase
{
    /// <summary>
    /// Holds back capacities and gifts only; upgrades are added without asking. After two upgrades
    /// and a higher egg capacity the three places are taken, so roster and energy are dropped and
    /// all gifts go to GiftsWithoutLine.
    /// </summary>
    private const int ShowLimit = 3;

    [Authored] private LevelUpDetail _detail;
    [Authored] private float _childScale = 1;

    /// <summary>What the player has also been given, and no line is left for.</summary>
    public List<KeyValuePair<ResourceType, int>> GiftsWithoutLine { get; } = [];

    public void Show(PlayerLevelUpPopupHandler.Payload payload, bool main, bool guildUnlock, bool vipUnlock, bool arenaUnlock)
    {
        if (main)
        {
            payload.UnlockedBuildings.ForEach(building => AddLine().ShowBuildingUnlock(building));
            ShowFeature(Feature.Quests, payload.Opens(Feature.Quests));
            ShowFeature(Feature.Guild, guildUnlock);
            ShowFeature(Feature.Subscription, vipUnlock);
            ShowFeature(Feature.Arena, arenaUnlock);
            // With nothing great to tell, the whole block disappears instead of leaving an empty
            // frame.
            GameObject.Active = Transform.Children.Count > 0;
            return;
        }

        payload.UpgradeableBuildings.ForEach(building => AddLine().ShowUpgradeUnlock(building));
        ShowCapacity("Egg_Capacity", "global_level_up_more_eggs", payload.EggCapacity);
        ShowCapacity("Roster_Capacity", "global_level_up_more_roster", payload.RosterCapacity);
        ShowCapacity("Energy_Capacity", "global_level_up_more_energy", payload.EnergyCapacity);
        foreach (var gift in payload.AddedResources)
        {
            if (HasRoom())
            {
                AddLine().ShowResourceAdded(gift.Key, gift.Value);
            }
            else
            {
                GiftsWithoutLine.Add(gift);
            }
        }

        Show();
    }

    public override void ResetState()
    {
        GiftsWithoutLine.Clear();
        Transform.DestroyChildren();
    }

    /// <summary>
    /// Counts the children themselves, so anything else placed under this transform would use up a
    /// line.
    /// </summary>
    private bool HasRoom() => Transform.Children.Count < ShowLimit;

    private void ShowFeature(Feature feature, bool isUnlocked)
    {
        if (isUnlocked)
        {
            AddLine().ShowFeatureUnlock(feature);
        }
    }

    private void ShowCapacity(string icon, string key, (int Before, int Now) capacity)
    {
        // A capacity that the level leaves unchanged is no news and takes no place from the gifts.
        if (capacity.Before != capacity.Now && HasRoom())
        {
            AddLine().ShowStats(icon, key, capacity);
        }
    }

    private LevelUpDetail AddLine()
    {
        var line = _detail.Instantiate(Transform);
        line.Transform.LocalScale = new Vector3(_childScale, _childScale, 1);
        return line;
    }
}
