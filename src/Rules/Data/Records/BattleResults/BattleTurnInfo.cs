/*
 * Records one turn as numbers per dragon, with player and enemy in separate dictionaries.
 * BattleTrackedData keeps these records under an int key. Damage is split into basic and ability
 * damage, so a dragon's total for the turn is the sum of two entries; healing has no such split.
 */
namespace Kelvar.Data;

/// <summary>What happened in one turn. Dragons are named by their kind and their number among the dragons of that kind.</summary>
[Record]
public partial class BattleTurnInfo
{
    [Field(1), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? BasicDamageDealtPerPlayerDragon { get; set; }
    [Field(2), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? BasicDamageDealtPerEnemyDragon { get; set; }
    [Field(3), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? AbilityDamageDealtPerPlayerDragon { get; set; }
    [Field(4), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? AbilityDamageDealtPerEnemyDragon { get; set; }
    [Field(5), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? PointsHealedPerPlayerDragon { get; set; }
    [Field(6), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? PointsHealedPerEnemyDragon { get; set; }
    [Field(7), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? TurnsRemainingBeforeAttack { get; set; }
    /// <summary>
    /// An empty move has all four coordinates at 0, so test whether start and end differ rather
    /// than only testing for null.
    /// </summary>
    [Field(8)] public partial PlayerMove? PlayerMove { get; set; }
    [Field(9)] public partial bool IsNewWave { get; set; }
    [Field(10)] public partial bool ArenaEnemyDefeated { get; set; }
    [Field(11)] public partial bool AlphaStunned { get; set; }
    [Field(12)] public partial bool AlphaUsedSpecial { get; set; }
    /// <summary>
    /// Being a list, this can hold the same dragon more than once.
    /// </summary>
    [Field(13), Refers(To.Nothing)] public partial List<string>? AbilityUsedEnemyDragon { get; set; }
}
