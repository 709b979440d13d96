namespace Kelvar.Data.OnlineOptions;

/// <summary>The cycle of draft meters.</summary>
[Record]
public partial class DraftConfig
{
    [Field(3)] public partial OrderedDictionary<int, double>? RunesToDraftMeterPointsTable { get; set; }
    [Field(4)] public partial List<string>? DraftDispatch { get; set; }
    [Field(5)] public partial string? DefaultChestId { get; set; }
}
