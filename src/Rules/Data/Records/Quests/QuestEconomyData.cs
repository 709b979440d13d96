/*
 * Sets the energy a battle costs and the reward it earns, beside the reward type, quest type and
 * number it applies to. The reward is named by RewardId, not held here.
 */
namespace Kelvar.Data;

/// <summary>What a battle of a quest costs and earns.</summary>
[Record]
public partial class QuestEconomyData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial QuestRewardType Type { get; set; }
    [Field(3)] public partial int Number { get; set; }
    [Field(4)] public partial int EnergyCost { get; set; }
    [Field(5), Refers(To.Reward)] public partial string? RewardId { get; set; }
    [Field(6), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(7)] public partial QuestType QuestType { get; set; }
}
