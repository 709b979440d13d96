using Kelvar.Engine;
using Zodireru.Shop;
using Offer = Kelvar.Data.Offer;

namespace Kelvar;

/// <summary>The event of a multi-offer, as the shop shows it: a panel of its own, which has no size and replaces nothing.</summary>
public sealed class MultiOfferBannerableEvent(MultiOfferEventV2 offerEvent) : IBannerableOffer
{
    private readonly MultiOfferObjectV2 _source = offerEvent.MultiOfferObject ?? new();

    public MultiOfferEventV2 Event => offerEvent;

    /// <summary>The panel, with its offers in their order. It is put together once.</summary>
    public Offer Offer => field ??= Combine();

    /// <summary>None when the event has no end.</summary>
    public TimeSpan? RemainingTime => Event.Actual.EndIn();

    public ShopTarget ShopTarget => ShopTarget.RuneSpecial;

    public Size Size => Size.None;

    public int RewardCount => 0;

    public int ChestCount => 0;

    public string? SlotTarget => null;

    public string? SectionTarget => null;

    public int Priority => _source.Priority;

    public void LoadImage(Picture image, GameObject holder) => BannerArt.Load(_source.Art, image, holder);

    private Offer Combine()
    {
        var panel = Offer.Convert(new MultiOffer(Event));
        panel.SubOffers =
        [
            .. from member in _source.LockableOfferObjects?.OfType<LockableOfferObjectV2>() ?? []
               select Offer.Convert(new LockableOffer(new SpecialOffer(member.SpecialOfferObject), member.Locked)),
        ];
        return panel;
    }
}
