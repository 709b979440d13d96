/*
 * Lists the targets of an interstitial's button; the numbers are also the sort order, lowest
 * first, while InterstitialModel.IsImproved is false, so renumbering reorders the queue.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What the button of an interstitial leads to.</summary>
public enum InterstitialEventType
{
    [WireName("gac")] Gacha = 0,
    [WireName("spe")] SpecialOffer = 1,
    [WireName("news")] News = 2,
    [WireName("url")] OpenUrl = 3,
    [WireName("non")] None = 4,
    [WireName("que")] Quest = 5,
    [WireName("fbk")] Facebook = 6,
    [WireName("bass")] ShopSection = 7,
    [WireName("brd")] Breedery = 8,
}
