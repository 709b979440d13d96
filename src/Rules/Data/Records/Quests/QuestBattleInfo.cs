namespace Kelvar.Data;

/// <summary>One battle with its weight in the draw.</summary>
[Record]
public partial class QuestBattleInfo
{
    [Field(1)] public partial double Weight { get; set; }
    [Field(2)] public partial BattleData? BattleData { get; set; }
}
