/*
 * Gives a TestDragon, which carries tier, level and rank, its role in a TestWave and the key of an
 * adjustment.
 */
namespace Kelvar.Data;

/// <summary>One enemy of a test battle.</summary>
[Record]
public partial class TestBattleEnemy
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial TestDragon? Dragon { get; set; }
    [Field(3)] public partial CharacterType Type { get; set; }
    [Field(4), Refers(To.Adjustment)] public partial string? AdjustmentId { get; set; }
}
