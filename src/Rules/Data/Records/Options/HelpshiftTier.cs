namespace Kelvar.Data.OnlineOptions;

/// <summary>One spending tier.</summary>
[Record]
public partial class HelpshiftTier
{
    /// <summary>In whole dollars.</summary>
    [Field(1)] public partial int MinTier { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? TierName { get; set; }
}
