/*
 * Ties a quest line, through QuestId, to a day of the week and the kind of reward it is played
 * for.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>The day and reward of a scale quest.</summary>
[Record]
public partial class TieredQuestDayInfo
{
    [Field(1), Refers(To.Nothing)] public partial string? RegionId { get; set; }
    [Field(2)] public partial int DayOfTheWeek { get; set; }
    [Field(3), Refers(To.QuestLine)] public partial string? QuestId { get; set; }
    [Field(4)] public partial QuestRewardType RewardType { get; set; }
}
