/*
 * Holds draft settings for OrvaneConfig.DraftConfig, as data only. The table, the dispatch list
 * and the chest id can each be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>The cycle of draft meters.</summary>
[Record]
public partial class DraftConfig
{
    [Field(3)] public partial OrderedDictionary<int, double>? RunesToDraftMeterPointsTable { get; set; }
    [Field(4), Refers(To.DraftMeter)] public partial List<string>? DraftDispatch { get; set; }
    [Field(5), Refers(To.Chest)] public partial string? DefaultChestId { get; set; }
}
