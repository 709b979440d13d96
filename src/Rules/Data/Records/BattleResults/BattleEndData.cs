/*
 * Combines the outcome of a battle, counts of what was done in it and the turn-by-turn record in
 * one message. Its collections and the tracked data may be null, so a reader has to handle their
 * absence.
 */
namespace Kelvar.Data;

/// <summary>The result of a battle, sent to the game server at its end.</summary>
[Record]
public partial class BattleEndData
{
    /// <summary>
    /// These are marked as referring to rewards, whereas the category, battle id and team colours
    /// are marked as referring to nothing.
    /// </summary>
    [Field(1), Refers(To.Reward)] public partial List<string>? RewardGuids { get; set; }
    [Field(2)] public partial BattleType BattleType { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? Category { get; set; }
    [Field(4), Refers(To.Nothing)] public partial string? BattleId { get; set; }
    [Field(5)] public partial bool IsPlayerVictory { get; set; }
    [Field(6)] public partial int AlphaDealtDamage { get; set; }
    [Field(7), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? DefeatedDragons { get; set; }
    [Field(8), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? AbilitiesUsed { get; set; }
    [Field(9)] public partial int SpecialTilesUsed { get; set; }
    [Field(10), Refers(To.Nothing)] public partial List<string>? TeamColors { get; set; }
    [Field(11)] public partial int DefeatedBosses { get; set; }
    [Field(12)] public partial BattleTrackedData? BattleTrackedData { get; set; }
}
