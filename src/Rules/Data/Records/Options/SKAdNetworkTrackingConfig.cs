/*
 * Holds thresholds as data only. OrvaneConfig exposes the record as SkAdNetworkTrackingConfig,
 * spelled differently from the type, and it can be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Thresholds of the ad attribution.</summary>
[Record]
public partial class SKAdNetworkTrackingConfig
{
    [Field(1)] public partial int Skan02SpentThreshold { get; set; }
    [Field(2)] public partial double Skan03SecondsThreshold { get; set; }
    [Field(3)] public partial double Skan04SecondsThreshold { get; set; }
    [Field(4)] public partial double Skan05SecondsThreshold { get; set; }
    [Field(5)] public partial List<int>? JoinHours { get; set; }
}
