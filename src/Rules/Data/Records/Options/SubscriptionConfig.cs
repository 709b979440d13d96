/*
 * Gathers the settings of the VIP subscription: its package and free trial, its levels, and the
 * extras that come with it, such as an exclusive dragon and more roster space.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>The VIP subscription.</summary>
[Record]
public partial class SubscriptionConfig
{
    /// <summary>The days for which the level is kept after the end.</summary>
    [Field(1), Usual(7)] public partial int DecayTime { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? SubscriptionPackage { get; set; }
    /// <summary>
    /// No empty list is set up here, so a reader has to allow for null.
    /// </summary>
    [Field(3)] public partial List<SubscriptionLevelConfig>? LevelConfigs { get; set; }

    /// <summary>In universal time.</summary>
    [Field(4)] public partial int CollectorRefreshHour { get; set; }
    [Field(5), Usual(24)] public partial int IntervalSeeArrowHours { get; set; }
    [Field(6), Refers(To.Dragon)] public partial string? ExclusiveDragonId { get; set; }
    [Field(7), Usual(10)] public partial int ExtraRosterSpaces { get; set; }
    [Field(8), Refers(To.Nothing)] public partial string? SubscriptionFreeTrialPackage { get; set; }
    [Field(9), Positive, Graded] public partial List<int>? PromptFreeTrialInDays { get; set; }
    /// <summary>
    /// This is a player level, not one of the VIP levels in LevelConfigs.
    /// </summary>
    [Field(10), Refers(To.PlayerLevel)] public partial int LevelMinimumFreeTrial { get; set; }
    [Field(11), Usual(30)] public partial int NotSubscribedForInDays { get; set; }
}
