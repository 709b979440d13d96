/*
 * Groups the battles of one tier under a difficulty. The list gets no empty default here, so it
 * can be null.
 */
namespace Kelvar.Data;

/// <summary>One tier of a quest line.</summary>
[Record]
public partial class TieredQuestTierInfo
{
    [Field(1), Refers(To.Nothing)] public partial string? TierId { get; set; }
    [Field(2)] public partial TieredQuestBattleDifficulty Difficulty { get; set; }
    [Field(3)] public partial List<TieredQuestCompletionInfo>? TieredQuestCompletionInfoList { get; set; }
}
