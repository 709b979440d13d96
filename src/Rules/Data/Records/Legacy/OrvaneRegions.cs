namespace Kelvar.Data.OnlineOptions;

/// <summary>All regions in one record.</summary>
[Record]
public partial class OrvaneRegions
{
    [Field(1)] public partial List<RegionData>? Regions { get; set; }
}
