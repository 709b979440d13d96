using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Shop;
using Offer = Kelvar.Data.Offer;

namespace Kelvar;

/// <summary>A triggered offer as the shop shows it: a banner of its own, which replaces nothing.</summary>
public sealed record DynamicBannerableOffer(DynamicOfferData Data) : IBannerableOffer
{
    public Offer Offer => Data.Offer!;

    public ShopTarget ShopTarget => ShopTarget.RuneSpecial;

    public Size Size => (Size)Offer.Size;

    public int RewardCount => Offer.RewardCount;

    public string SlotTarget => "";

    public string SectionTarget => "";

    public int Priority => 0;

    public void LoadImage(Picture image, GameObject holder) => BannerArt.Load(Offer.Art, image, holder);
}
