/*
 * Holds the limits for rating requests as data only; the decision to ask is not made here.
 * OrvaneConfig.RateConfig carries the record and can be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>When the player is asked to rate the game.</summary>
[Record]
public partial class RateConfig
{
    [Field(1), Usual(90)] public partial int RateDaysDelay { get; set; }
    [Field(2), Refers(To.PlayerLevel)] public partial int PlayerLevelRate { get; set; }
    [Field(3), Usual(3)] public partial int MinRateAccountAge { get; set; }
    [Field(4), Usual(2)] public partial int MaxRatePerYear { get; set; }
    [Field(5)] public partial DragonRarity MinDragonRarityRate { get; set; }
}
