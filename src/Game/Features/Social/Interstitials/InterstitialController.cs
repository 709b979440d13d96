namespace Kelvar;

/// <summary>Passes the press of an interstitial on to the game, and finds the one of an offer.</summary>
public sealed class InterstitialController(InterstitialModel interstitialModel, IInterstitial interstitialImplementation) : IDisposable
{
    public void TriggerInterstitialAction(InterstitialItemModel item) => interstitialImplementation.TriggerInterstitialAction(item);

    /// <summary>Makes the interstitial of an offer the only one that is due. Without one, false, and nothing changes.</summary>
    public bool UnreadInterstitialWithId(string offerId)
    {
        if (interstitialModel.AllInterstitialItems.Find(item => item.InterstitialEvent.FeatureId == offerId) is not { } found)
        {
            return false;
        }

        interstitialModel.UnseenInterstitialItems.Clear();
        interstitialModel.UnseenInterstitialItems.Add(found);
        return true;
    }

    public void Dispose()
    {
    }
}
