namespace Kelvar.Data;

/// <summary>What happened in a battle, turn by turn, as told to the game server.</summary>
[Record]
public partial class BattleTrackedData
{
    [Field(1)] public partial OrderedDictionary<int, BattleTurnInfo>? BattleTurnInfo { get; set; }
    [Field(2)] public partial int PlayerTeamPower { get; set; }
    [Field(3)] public partial int EnemyTeamPower { get; set; }
    [Field(4)] public partial List<PlayerDragonInfo>? PlayerDragonInfo { get; set; }
}
