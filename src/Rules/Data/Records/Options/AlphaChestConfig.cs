namespace Kelvar.Data.OnlineOptions;

/// <summary>The chest of one guild level.</summary>
[Record]
public partial class AlphaChestConfig
{
    [Field(1), Positive, Graded] public partial int RequiredKeys { get; set; }
    [Field(2), Refers(To.Reward)] public partial string? RewardGuid { get; set; }
}
