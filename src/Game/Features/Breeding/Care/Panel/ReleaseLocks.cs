using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Which dragons may not be released for the current one, and about which the player is asked first.</summary>
public static class ReleaseLocks
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static NurturingModel Model => ApplicationFacade.GetModel<NurturingModel>();

    private static List<PlayerTeamData.Member> Defenders => Player.ArenaData.Private?.DefensiveTeam ?? [];

    public static bool PlayerWillHaveEnoughDragons() =>
        Player.Dragons.TrainableCount - Model.ConsumedTrainableDragons.Count() > ReleaseYield.DragonsToKeep || ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    public static bool IsDragonInDefenseTeam(PlayerDragonData dragon) => Defenders.Exists(member => member.Uid == dragon.Uid);

    /// <summary>Whether the player has put work into it, or had luck to get it.</summary>
    public static bool IsDragonTrainedLocked(PlayerDragonData dragon) => dragon.Data!.Species.CanBeTrained() && (dragon.Data!.Rarity > DragonRarity.Uncommon || dragon.Level > 1);

    /// <summary>Whether its card has a lock. That of a team's member can be opened.</summary>
    public static bool IsDragonLocked(PlayerDragonData dragon) => !Model.IsConsumed(dragon.Uid) && (dragon.IsInTeam || GetRefusal(dragon) != null);

    /// <summary>The key of the text that tells why it has to stay; none when it may go.</summary>
    public static string? GetRefusal(PlayerDragonData dragon) =>
        !dragon.Data!.Species.CanBeTrained() ? null
        : !PlayerWillHaveEnoughDragons() ? "nur_ros_lock_not_enough_dragons_left"
        : dragon.Data!.MaxTier > Model.CurrentPlayerDragonData!.Data!.MaxTier ? "nur_leveling_rarity_block_floater"
        : !string.IsNullOrEmpty(dragon.BreedSpot) ? "nur_ros_lock_busy_title"
        : IsDragonInDefenseTeam(dragon) && Defenders.Count(static member => !Model.IsConsumed(member.Uid)) < 2 ? "global_arena_release_last_defense_dragon"
        : null;
}
