namespace Kelvar.Data;

/// <summary>A draw of dragons.</summary>
[Record]
public partial class Gacha : IGacha
{
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2), Refers(To.ServedOfferPicture)] public partial string? Art { get; set; }

    /// <summary>The guid of the reward of a draw.</summary>
    [Field(3), Refers(To.Reward)] public partial string? Rewards { get; set; }
    [Field(4), Refers(To.Text)] public partial string? Description { get; set; }

    /// <summary>The flags of the shop: 1 VIP, 2 best value, 4 new, 8 on sale.</summary>
    [Field(5)] public partial int Tag { get; set; }
    [Field(6)] public partial List<PricePriority>? Prices { get; set; }
    [Field(7), Refers(To.Dragon)] public partial List<string>? PromoDragons { get; set; }
    [Field(8), Refers(To.Text)] public partial string? Title { get; set; }
    [Field(9)] public partial GachaType Type { get; set; }
    [Field(10), Refers(To.Colour)] public partial string? BackgroundColor { get; set; }
    [Field(11), Refers(To.Colour)] public partial string? GlowColor { get; set; }

    /// <summary>Trust that comes with a dragon of each rarity.</summary>
    [Field(12), Refers(To.Reward)] public partial OrderedDictionary<DragonRarity, string>? RewardsByRarity { get; set; }
    [Field(13)] public partial int Priority { get; set; }
    [Field(14), Refers(To.PlayerLevel)] public partial int LevelLock { get; set; }

    public bool IsGachaTrustEvent => RewardsByRarity?.Values.Any(reward => !string.IsNullOrEmpty(reward)) ?? false;
}
