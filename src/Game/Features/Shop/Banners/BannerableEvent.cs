using Kelvar.Engine;
using Zodireru.Shop;
using Offer = Kelvar.Data.Offer;

namespace Kelvar;

/// <summary>The event of a special offer, as the shop shows it.</summary>
public sealed class BannerableEvent(SpecialOfferEventV2 offerEvent) : IBannerableOffer
{
    private readonly SpecialOfferObjectV2 _source = offerEvent.SpecialOfferObject ?? new();

    public Offer Offer => field ??= Offer.Convert(new SpecialOffer(_source));

    /// <summary>None when the event has no end.</summary>
    public TimeSpan? RemainingTime => offerEvent.Actual.EndIn();

    public ShopTarget ShopTarget => _source.Target;

    public Size Size => _source.Size;

    public int RewardCount => _source.RewardCount;

    public string SlotTarget => _source.ProductKey;

    public string SectionTarget => _source.SectionId.ToString();

    public int Priority => _source.Priority;

    public void LoadImage(Picture image, GameObject holder) => BannerArt.Load(_source.Art, image, holder);
}
