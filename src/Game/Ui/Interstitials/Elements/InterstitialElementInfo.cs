namespace Kelvar;

/// <summary>What an element can show and do.</summary>
/// <param name="EventData">The interstitial that is shown.</param>
/// <param name="OnInterstitialButton">What its button does.</param>
/// <param name="OnEnd">What happens when its time is over while it is shown.</param>
/// <param name="OptionalOffer">What it sells, if the shop has that.</param>
public readonly record struct InterstitialElementInfo(InterstitialEventV2 EventData, Action OnInterstitialButton, Action OnEnd, IBannerableOffer? OptionalOffer);
