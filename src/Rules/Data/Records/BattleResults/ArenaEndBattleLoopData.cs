namespace Kelvar.Data;

/// <summary>The arena's own report about a battle.</summary>
[Record]
public partial class ArenaEndBattleLoopData
{
    [Field(1)] public partial bool BattleWon { get; set; }
    [Field(2)] public partial OrderedDictionary<string, int>? EnemyDragonsStamina { get; set; }
    [Field(3)] public partial OrderedDictionary<string, int>? PlayerDragonsStamina { get; set; }
    [Field(4)] public partial OrderedDictionary<string, int>? DamageDealtPerPlayerDragon { get; set; }
    [Field(5)] public partial OrderedDictionary<string, int>? DamageDealtPerEnemyDragon { get; set; }
    [Field(6)] public partial OrderedDictionary<string, int>? PointsHealedPerPlayerDragon { get; set; }
    [Field(7)] public partial OrderedDictionary<string, int>? PointsHealedPerEnemyDragon { get; set; }
    [Field(8)] public partial BattleTrackedData? BattleTrackedData { get; set; }
}
