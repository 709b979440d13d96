namespace Kelvar.Data;

/// <summary>A draw of dragons.</summary>
[Record]
public partial class Gacha : IGacha
{
    [Field(1)] public partial string? Id { get; set; }
    [Field(2)] public partial string? Art { get; set; }

    /// <summary>The guid of the reward of a draw.</summary>
    [Field(3)] public partial string? Rewards { get; set; }
    [Field(4)] public partial string? Description { get; set; }

    /// <summary>The flags of the shop: 1 VIP, 2 best value, 4 new, 8 on sale.</summary>
    [Field(5)] public partial int Tag { get; set; }
    [Field(6)] public partial List<PricePriority>? Prices { get; set; }
    [Field(7)] public partial List<string>? PromoDragons { get; set; }
    [Field(8)] public partial string? Title { get; set; }
    [Field(9)] public partial GachaType Type { get; set; }
    [Field(10)] public partial string? BackgroundColor { get; set; }
    [Field(11)] public partial string? GlowColor { get; set; }

    /// <summary>Trust that comes with a dragon of each rarity.</summary>
    [Field(12)] public partial OrderedDictionary<DragonRarity, string>? RewardsByRarity { get; set; }
    [Field(13)] public partial int Priority { get; set; }
    [Field(14)] public partial int LevelLock { get; set; }

    public bool IsGachaTrustEvent => RewardsByRarity?.Values.Any(reward => !string.IsNullOrEmpty(reward)) ?? false;
}
