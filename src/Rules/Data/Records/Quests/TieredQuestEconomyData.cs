namespace Kelvar.Data;

/// <summary>What a battle of a quest line costs and earns.</summary>
[Record]
public partial class TieredQuestEconomyData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3), Positive] public partial int EnergyCost { get; set; }
    [Field(4)] public partial QuestRewardType QuestRewardType { get; set; }
    [Field(5), Refers(To.Reward)] public partial string? RewardId { get; set; }
}
