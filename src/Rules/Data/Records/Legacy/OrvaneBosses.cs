namespace Kelvar.Data.OnlineOptions;

/// <summary>All boss adjustments in one record.</summary>
[Record]
public partial class OrvaneBosses
{
    [Field(1)] public partial OrderedDictionary<string, BossAdjustmentData>? BossAdjustments { get; set; }
}
