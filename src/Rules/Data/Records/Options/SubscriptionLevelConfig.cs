/*
 * Pairs the collections needed to level up with the runes given daily.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>One VIP level.</summary>
[Record]
public partial class SubscriptionLevelConfig
{
    [Field(1)] public partial int NbrCollectToLevelUp { get; set; }
    [Field(2), Graded] public partial int DailyRunes { get; set; }
}
