namespace Kelvar.Data.OnlineOptions;

/// <summary>The chest of one difficulty.</summary>
[Record]
public partial class MissionChestConfig
{
    [Field(1)] public partial int RequiredKeys { get; set; }
    [Field(2)] public partial string? RewardGuid { get; set; }
    [Field(3)] public partial string? VipRewardGuid { get; set; }
}
