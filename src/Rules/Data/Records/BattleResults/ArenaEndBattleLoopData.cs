/*
 * Sums up a battle as one number per dragon, with the two sides in separate dictionaries, and
 * attaches the turn-by-turn record as BattleTrackedData.
 */
namespace Kelvar.Data;

/// <summary>The arena's own report about a battle.</summary>
[Record]
public partial class ArenaEndBattleLoopData
{
    [Field(1)] public partial bool BattleWon { get; set; }
    /// <summary>
    /// Here the enemy comes before the player, while damage and healing put the player first. The
    /// types are the same, so swapped assignments would still compile.
    /// </summary>
    [Field(2), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? EnemyDragonsStamina { get; set; }
    [Field(3), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? PlayerDragonsStamina { get; set; }
    [Field(4), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? DamageDealtPerPlayerDragon { get; set; }
    [Field(5), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? DamageDealtPerEnemyDragon { get; set; }
    [Field(6), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? PointsHealedPerPlayerDragon { get; set; }
    [Field(7), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? PointsHealedPerEnemyDragon { get; set; }
    [Field(8)] public partial BattleTrackedData? BattleTrackedData { get; set; }
}
