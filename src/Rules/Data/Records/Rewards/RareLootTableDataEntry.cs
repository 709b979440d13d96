namespace Kelvar.Data;

/// <summary>One rare reward with its weight and quantity.</summary>
[Record]
public partial class RareLootTableDataEntry : ISelfValidating
{
    [Field(1), Refers(To.Reward)] public partial string? RewardId { get; set; }
    [Field(2), Positive] public partial int Weight { get; set; }
    [Field(3), Positive] public partial int Quantity { get; set; }

    internal GameContent? Content { get; set; }

    public bool IsValid(string? fallbackName) => RewardExists() && Quantity > 0 && Weight > 0;

    /// <summary>Whether the reward is one that can be given.</summary>
    public bool RewardExists() => Content?.Rewards.GetEntityByName(RewardId)?.GetComponent<RewardTypeData>() is not null;
}
