/*
 * Holds quest timing, reset costs and day lists for OrvaneConfig.QuestConfig, which can be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>The weekly calendar of quests.</summary>
[Record]
public partial class QuestConfig
{
    [Field(1)] public partial double LastWavePowerMultiplier { get; set; }
    [Field(2), Usual(4)] public partial int HourlyQuestDuration { get; set; }
    [Field(3)] public partial double NewQuestTimeRatio { get; set; }
    [Field(4)] public partial List<QuestDayInfo>? QuestDayInfos { get; set; }
    [Field(5), Usual(24)] public partial int FreeEventResetHoursDelay { get; set; }
    [Field(6), Usual(100)] public partial int EventResetMaxCost { get; set; }
    [Field(7), Refers(To.QuestLine)] public partial List<string>? TieredQuestResourceQuestIdList { get; set; }
    /// <summary>
    /// OrvaneConfig searches this list by QuestId and takes the first match, so a later entry with
    /// the same id has no effect there.
    /// </summary>
    [Field(8)] public partial List<TieredQuestDayInfo>? TieredQuestDayInfoList { get; set; }
}
