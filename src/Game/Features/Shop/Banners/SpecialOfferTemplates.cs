using Kelvar.Engine;
using Zodireru.Shop;

namespace Kelvar;

/// <summary>The card for special offers of one size and number of rewards.</summary>
public sealed partial class SpecialOfferTemplate
{
    [Authored] public Size Size { get; set; }
    [Authored] public int RewardAmount { get; set; }
    [Authored] public GameObject? ItemTemplate { get; set; }
}

/// <summary>The card for those offers inside a multi-offer whose number of rewards lies within two bounds.</summary>
public sealed partial class MultiOfferTemplate
{
    [Authored] public int RewardMin { get; set; }
    [Authored] public int RewardMax { get; set; }
    [Authored] public GameObject? ItemTemplate { get; set; }
}

/// <summary>Chooses the card on which an offer is shown. The first that fits wins.</summary>
public sealed partial class SpecialOfferTemplates : Component
{
    [Authored] public List<SpecialOfferTemplate> Templates { get; set; } = [];
    [Authored] public List<MultiOfferTemplate> MultiTemplates { get; set; } = [];

    public SpecialOfferTemplate? GetTemplate(Size size, int rewardAmount) =>
        Templates.Find(template => template.Size == size && template.RewardAmount == rewardAmount);

    public MultiOfferTemplate? GetMultiTemplate(int rewardAmount) =>
        MultiTemplates.Find(template => template.RewardMin <= rewardAmount && rewardAmount <= template.RewardMax);

    /// <summary>Makes the card that fits an offer, or else the first.</summary>
    public ShopItemOfferUI CreateCard(IBannerableOffer offer, RectTransform parent) =>
        (GetTemplate(offer.Size, offer.RewardCount) ?? Templates[0]).ItemTemplate!.Instantiate(parent).GetComponent<ShopItemOfferUI>()!;
}
