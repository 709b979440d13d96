/*
 * Holds the waves, the player's team and the PvP enemies of a prepared battle, whose kind
 * BattleType names.
 */
namespace Kelvar.Data;

/// <summary>A fixed team and fixed enemies for the battle test harnesses.</summary>
[Record]
public partial class TestBattleData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<TestWave>? Waves { get; set; }
    [Field(3)] public partial List<TestDragon>? TeamDragons { get; set; }
    [Field(4)] public partial BattleType BattleType { get; set; }
    [Field(5)] public partial List<BattlePvpEnemy>? PvpEnemies { get; set; }
    [Field(6)] public partial List<BattleData>? TestData { get; set; }

    /// <summary>
    /// Leaves TestData untouched, so a reader must check it for null even after this call.
    /// </summary>
    public void SetupFields()
    {
        Waves = [];
        TeamDragons = [];
        PvpEnemies = [];
    }
}
