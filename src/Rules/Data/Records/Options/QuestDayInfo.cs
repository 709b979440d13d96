namespace Kelvar.Data.OnlineOptions;

/// <summary>What the quests of one day earn.</summary>
[Record]
public partial class QuestDayInfo
{
    [Field(1), Refers(To.Nothing)] public partial string? RegionId { get; set; }
    [Field(2)] public partial QuestRewardType RewardType { get; set; }
    [Field(3)] public partial int DayOfTheWeek { get; set; }
}
