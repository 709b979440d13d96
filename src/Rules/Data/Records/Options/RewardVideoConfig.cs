namespace Kelvar.Data.OnlineOptions;

/// <summary>The places where videos earn rewards.</summary>
[Record]
public partial class RewardVideoConfig
{
    [Field(1)] public partial List<RewardVideoPlacementConfig>? RewardVideoPlacements { get; set; }
}
