namespace Kelvar.Data;

/// <summary>An enemy or boss of a battle.</summary>
[Record]
public partial class BattleEnemy
{
    /// <summary>The id of the dragon's kind, not a guid.</summary>
    [Field(1), Refers(To.Dragon)] public partial string? EnemyGuid { get; set; }
    [Field(2)] public partial CharacterType Type { get; set; }

    /// <summary>Names the boost that applies; empty for none.</summary>
    [Field(3), Refers(To.Adjustment)] public partial string? AdjustmentId { get; set; }
    [Field(4)] public partial int Level { get; set; }
}
