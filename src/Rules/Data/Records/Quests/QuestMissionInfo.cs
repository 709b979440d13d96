/*
 * Places one battle in a quest by number and difficulty; BattleInfoId is text that refers to no
 * other content.
 */
namespace Kelvar.Data;

/// <summary>One battle of a plain quest.</summary>
[Record]
public partial class QuestMissionInfo
{
    [Field(1)] public partial int Number { get; set; }
    [Field(2)] public partial QuestBattleDifficulty Difficulty { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? BattleInfoId { get; set; }
}
