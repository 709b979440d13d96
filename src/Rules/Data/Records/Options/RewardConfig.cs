namespace Kelvar.Data.OnlineOptions;

/// <summary>The order in which rewards are listed.</summary>
[Record]
public partial class RewardConfig
{
    [Field(1)] public partial List<ResourceType>? BattleRewardPriorities { get; set; }
}
