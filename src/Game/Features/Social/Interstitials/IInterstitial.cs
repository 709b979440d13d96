namespace Kelvar;

/// <summary>What the game does for interstitials.</summary>
public interface IInterstitial
{
    /// <summary>Does what the button of the interstitial promises.</summary>
    void TriggerInterstitialAction(InterstitialItemModel interstitialItem);

    bool IsGachaValid(string interstitialEventGachaId);

    bool IsSpecialOfferValid(string interstitialEventOfferId);
}
