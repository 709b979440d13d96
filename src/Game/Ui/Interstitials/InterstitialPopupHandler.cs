using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Leads the player through the interstitials that are due.</summary>
public sealed class InterstitialPopupHandler : PopupHandlerBase<InterstitialGenericPopupView>
{
    private InterstitialParameters? _parameters;

    public override bool CanBackOut => true;

    /// <summary>To be called right after the popup was asked for.</summary>
    public void Initialize(InterstitialParameters interstitialParameters) => _parameters = interstitialParameters;

    public override void OnShow()
    {
        if (_parameters == null)
        {
            Close();
            return;
        }

        PopupView.Initialize(_parameters, OnInterstitialSeen);
        if (!PopupView.ShowNextInterstitial(_parameters.FocusedInterstitial))
        {
            Close();
        }

        base.OnShow();
    }

    private void OnInterstitialSeen(bool useRedirect, bool forceClose)
    {
        if (useRedirect || forceClose || !PopupView.ShowNextInterstitial(null))
        {
            Close();
        }
    }
}
