using Kelvar;

namespace Zodireru.Shop;

/// <summary>One of the offers of a multi-offer. A locked one can be bought after the others.</summary>
public sealed record LockableOffer(SpecialOffer Offer, bool Locked);

/// <summary>The panel around several offers, with the price for all of them at once.</summary>
public sealed class MultiOffer : Offer, ICdnValidatable
{
    public MultiOffer(MultiOfferEventV2 offerEvent)
    {
        if (offerEvent.MultiOfferObject is { } source)
        {
            Id = source.UniqueId;
            Title = source.TitleLocalization;
            Art = source.Art;
            CanBuyAll = source.CanBuyAll;
            SetTerms(source.Price);
        }
    }

    /// <summary>The panel gives nothing by itself.</summary>
    public string StoreId => "";

    public string? Art { get; }

    public List<LockableOffer> Offers { get; } = [];

    public bool CanBuyAll { get; }

    public string? OfferId => Id;

    public string? OfferArt => Art;
}
