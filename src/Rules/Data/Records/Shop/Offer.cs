/*
 * Holds an offer as the content stores it: what it looks like, what it costs, how often it can be
 * bought and which reward it gives. Texts, pictures and the reward are held as keys that the
 * content check looks up through Refers, not as objects. The field ids identify the values on the
 * wire, so renumbering a property makes stored data miss it.
 */
namespace Kelvar.Data;

/// <summary>What the shop shows and sells.</summary>
[Record]
public partial class Offer
{
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2), Refers(To.Text)] public partial string? TitleId { get; set; }
    [Field(3), Refers(To.OfferPicture)] public partial string? Art { get; set; }

    /// <summary>The guid of the reward.</summary>
    [Field(4), Refers(To.Reward)] public partial string? Rewards { get; set; }
    [Field(5)] public partial Price? Price { get; set; }
    /// <summary>
    /// Tells a limit apart from none, since PurchaseLimit is a plain number and reads 0 when it was
    /// never set.
    /// </summary>
    [Field(6)] public partial bool HasPurchaseLimit { get; set; }
    [Field(7)] public partial int PurchaseLimit { get; set; }
    [Field(8)] public partial bool HasCooldown { get; set; }

    /// <summary>In hours.</summary>
    [Field(9)] public partial double Cooldown { get; set; }

    /// <summary>The flags of the shop: 1 VIP, 2 best value, 4 new, 8 on sale.</summary>
    [Field(10)] public partial int Tag { get; set; }
    /// <summary>
    /// Marked as naming nothing, so the content check looks up no target for it.
    /// </summary>
    [Field(11), Refers(To.Nothing)] public partial string? ArtBundle { get; set; }
    [Field(12), Refers(To.Nothing)] public partial string? Color { get; set; }
    [Field(13), Refers(To.Text)] public partial string? Description { get; set; }
    [Field(14)] public partial bool IsOfferwall { get; set; }
    [Field(15)] public partial int StarRating { get; set; }
    [Field(16)] public partial double ValueRating { get; set; }
    [Field(17)] public partial bool Featured { get; set; }
    [Field(18)] public partial FeatureType FeatureType { get; set; }
    [Field(19)] public partial ResourceType ResourceType { get; set; }
    /// <summary>
    /// Has to be a served picture, whereas Art can also be one of the shop's own.
    /// </summary>
    [Field(20), Refers(To.ServedOfferPicture)] public partial string? IconImage { get; set; }
    [Field(21)] public partial bool HideCards { get; set; }
    [Field(22)] public partial bool HideResources { get; set; }

    /// <summary>The size of the banner.</summary>
    [Field(26)] public partial int Size { get; set; }
    [Field(27)] public partial int RewardCount { get; set; }
    [Field(28)] public partial bool Exclusive { get; set; }
    [Field(29)] public partial bool Locked { get; set; }
    /// <summary>
    /// Nested whole, so an offer carries its sub-offers with it, while ParentId only names another
    /// offer.
    /// </summary>
    [Field(30)] public partial List<Offer>? SubOffers { get; set; }
    [Field(31), Refers(To.Offer)] public partial string? ParentId { get; set; }

    /// <summary>Whether the offer is tagged VIP and nothing else.</summary>
    public bool IsVip() => Tag == 1;
}
