namespace Kelvar.Data.OnlineOptions;

/// <summary>One place where videos earn rewards.</summary>
[Record]
public partial class RewardVideoPlacementConfig
{
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2)] public partial int CooldownMinutes { get; set; }

    /// <summary>Counts the rewards that wait to be collected.</summary>
    [Field(3)] public partial ResourceType ResourceId { get; set; }
    [Field(4), Refers(To.Reward)] public partial string? RewardGuid { get; set; }
    [Field(5)] public partial int SpeedupEffect { get; set; }
}
