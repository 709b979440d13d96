using Zodireru.Mvc;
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

        SetTopBarLayout(TopBarLayout.None);
        PopupView.Initialize(_parameters, OnInterstitialSeen);
        if (!PopupView.ShowNextInterstitial(_parameters.FocusedInterstitial))
        {
            Close();
        }

        base.OnShow();
    }

    public override void OnClose() => SetTopBarLayout(TopBarLayout.AllBasic);

    private static void SetTopBarLayout(TopBarLayout layout) =>
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarLayout.Invoke(layout);

    private void OnInterstitialSeen(bool useRedirect, bool forceClose)
    {
        if (useRedirect || forceClose || !PopupView.ShowNextInterstitial(null))
        {
            Close();
        }
    }
}
