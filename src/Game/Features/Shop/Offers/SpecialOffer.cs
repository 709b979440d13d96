/*
 * Copies the offer object of a live event into the shop's offer, all of it in the constructor.
 * Price and limits go through SetTerms of the base class, and the reward's name is exchanged for
 * its guid, which OfferConversions later hands on as Rewards.
 */
using Kelvar;
using Kelvar.Data;

namespace Zodireru.Shop;

/// <summary>An offer with a banner of its own.</summary>
public sealed class SpecialOffer : Offer, ICdnValidatable
{
    public SpecialOffer(SpecialOfferObjectV2? source)
    {
        // Without a source the defaults stay: Id is null, RewardCount 0 and StoreId empty.
        if (source == null)
        {
            return;
        }

        Id = source.UniqueId;
        Title = source.TitleLocalization;
        Description = source.DescriptionLocalization;
        Art = source.Art;
        SetTerms(source.Price);
        // The event holds the value in thousandths, so 2500 becomes 2.5. Dividing by 1000.0 rather
        // than 1000 keeps the fraction.
        Value = source.Value / 1000.0;
        // Featured isn't in the source; it follows from the type alone.
        Featured = source.FeatureType != OfferFeatureType.None;
        FeatureType = source.FeatureType;
        ResourceType = source.ResourceType;
        IconImage = source.IconImage;
        (HideCards, HideResources) = (source.HideCards, source.HideResources);
        (SlotId, SectionId) = (source.ProductKey, source.SectionId.ToString());
        Target = source.Target;
        Size = source.Size;
        RewardCount = source.RewardCount;
        StoreId = RewardsDatabase.Get().GetEntityByName(source.StoreId?.Id)?.Guid ?? "";
    }

    /// <summary>The offer whose place this one takes.</summary>
    public string? SlotId { get; }

    public string? SectionId { get; }

    public string? Art { get; }

    public string? Description { get; }

    /// <summary>The guid of the reward; empty when the content doesn't have it.</summary>
    public string StoreId { get; } = "";

    public ShopTarget Target { get; }

    public Size Size { get; }

    public int RewardCount { get; }

    public string? OfferId => Id;

    public string? OfferArt => Art;
}
