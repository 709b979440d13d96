using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The dragon that is cared for, those chosen to be released for it, and what the care has brought about.</summary>
public sealed class NurturingModel : IModel
{
    /// <summary>The last result, for the popup that tells it.</summary>
    public LevelUpInfo LevelUpInformation { get; set; }

    /// <summary>The dragon on the care screen. One whose trust is still being won is not in the roster.</summary>
    public PlayerDragonData? CurrentPlayerDragonData { get; set; }

    /// <summary>Where the player has chosen it, if that was among all his dragons.</summary>
    public RosterPanel.Place? LeftRoster { get; set; }

    /// <summary>The player raises it for the next battle of the map, whose screen had to go when he left for the quests.</summary>
    public bool IsForBattle { get; set; }

    /// <summary>Those that are ticked, in the order in which they were chosen.</summary>
    public List<ConsumedDragonIds> ConsumedDragons { get; } = [];

    /// <summary>Those that have gone, until the player has seen them leave.</summary>
    public IReadOnlyList<ConsumedDragonIds> ReleasedDragons { get; set; } = [];

    /// <summary>Those of them that aren't sheep.</summary>
    public IEnumerable<ConsumedDragonIds> ConsumedTrainableDragons =>
        ConsumedDragons.Where(static chosen => DragonDatabase.Get().GetDragonById(chosen.DragonId)!.Species.CanBeTrained());

    /// <summary>What the next training of the current dragon takes.</summary>
    public RankUpInfo RankUpInformation => RankUpInfo.Of(CurrentPlayerDragonData);

    /// <summary>The shows that the player knows: of a dragon that learns from others, and of one that earns a star. He knows them on every page.</summary>
    public HashSet<bool> SeenWithStar { get; } = [];

    public NurturingViewMode CurrentMode { get; set; }

    /// <summary>Those that the server hasn't heard of yet.</summary>
    public List<string> PetDragonUids { get; } = [];

    public bool IsConsumed(string dragonUid) => ConsumedDragons.Exists(chosen => chosen.DragonUid == dragonUid);

    public bool IsLevelUpInfoSet() => !string.IsNullOrEmpty(LevelUpInformation.DragonUid) || LevelUpInformation.AbilityUpgraded;

    public void ResetLevelUpInfo() => LevelUpInformation = default;

    /// <returns>Whether this is its first stroke that the server hasn't heard of.</returns>
    public bool DragonPet(string dragonUid)
    {
        if (PetDragonUids.Contains(dragonUid))
        {
            return false;
        }

        PetDragonUids.Add(dragonUid);
        return true;
    }

    public void Clear()
    {
        LevelUpInformation = default;
        CurrentPlayerDragonData = null;
        LeftRoster = null;
        IsForBattle = false;
        CurrentMode = NurturingViewMode.Main;
        ReleasedDragons = [];
        ConsumedDragons.Clear();
    }
}
