/*
 * Describes an arena enemy; unlike BattleEnemy it carries an ability level and has no character
 * type.
 */
namespace Kelvar.Data;

/// <summary>One dragon of an arena opponent's team.</summary>
[Record]
public partial class BattlePvpEnemy
{
    [Field(1), Refers(To.Dragon)] public partial string? DragonId { get; set; }
    [Field(2)] public partial int Level { get; set; }
    [Field(3)] public partial int AbilityLevel { get; set; }
    [Field(4), Refers(To.Adjustment)] public partial string? AdjustmentId { get; set; }
}
