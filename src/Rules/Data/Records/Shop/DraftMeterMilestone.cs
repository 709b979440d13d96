namespace Kelvar.Data;

/// <summary>The points at which a meter pays out, and what.</summary>
[Record]
public partial class DraftMeterMilestone
{
    [Field(1), Positive, Graded] public partial int PointRequired { get; set; }
    [Field(2), Refers(To.Reward)] public partial string? RewardId { get; set; }
}
