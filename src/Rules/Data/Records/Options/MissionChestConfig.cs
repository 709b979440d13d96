/*
 * Forms one entry of MissionsConfig.ChestConfigs, where the position in the list, not a field
 * here, decides the difficulty.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>The chest of one difficulty.</summary>
[Record]
public partial class MissionChestConfig
{
    [Field(1), Positive] public partial int RequiredKeys { get; set; }
    [Field(2), Refers(To.Reward)] public partial string? RewardGuid { get; set; }
    [Field(3), Refers(To.Reward)] public partial string? VipRewardGuid { get; set; }
}
