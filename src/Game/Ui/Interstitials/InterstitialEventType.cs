namespace Kelvar;

/// <summary>What the button of an interstitial leads to.</summary>
public enum InterstitialEventType
{
    Gacha = 0,
    SpecialOffer = 1,
    News = 2,
    OpenUrl = 3,
    None = 4,
    Quest = 5,
    Facebook = 6,
    ShopSection = 7,
    Breedery = 8,
}
