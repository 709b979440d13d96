namespace Kelvar.Data;

/// <summary>What owning so many dragons of a family earns.</summary>
[Record]
public partial class BookFamilyReward
{
    [Field(1)] public partial int DragonCount { get; set; }
    [Field(2), Refers(To.Reward)] public partial string? Reward { get; set; }
}
