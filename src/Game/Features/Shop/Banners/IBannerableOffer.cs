using Kelvar.Engine;
using Zodireru.Shop;
using Offer = Kelvar.Data.Offer;

namespace Kelvar;

/// <summary>An offer that can be shown as a banner, in the shop or in a popup.</summary>
public interface IBannerableOffer
{
    Offer Offer { get; }

    ShopTarget ShopTarget { get; }

    Size Size { get; }

    /// <summary>The number of rewards for which the banner is laid out.</summary>
    int RewardCount { get; }

    /// <summary>The offer whose place this one takes.</summary>
    string? SlotTarget { get; }

    /// <summary>The section in which it does so.</summary>
    string? SectionTarget { get; }

    /// <summary>Higher comes first.</summary>
    int Priority { get; }

    /// <summary>Puts the banner's art into a picture as soon as it is there, unless the holder has gone by then.</summary>
    void LoadImage(Picture image, GameObject holder);
}
