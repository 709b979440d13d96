using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Leads the player through the interstitials that are due.</summary>
public sealed class InterstitialPopupHandler : PopupHandlerBase<InterstitialGenericPopupView>
{
    private InterstitialParameters? _parameters;
    private bool _isShown;

    public override bool CanBackOut => true;

    /// <summary>May be called right after the popup was asked for, or once it has come. Nothing is seen of it before.</summary>
    public void Initialize(InterstitialParameters interstitialParameters)
    {
        _parameters = interstitialParameters;
        Begin();
    }

    public override void OnShow()
    {
        _isShown = true;
        Begin();
    }

    public override void OnClose() => SetTopBarLayout(ZazAvadadTopBar.Layout.AllBasic);

    private static void SetTopBarLayout(ZazAvadadTopBar.Layout layout) =>
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarLayout.Invoke(layout);

    private void Begin()
    {
        if (!_isShown || IsDismissed || _parameters == null)
        {
            return;
        }

        SetTopBarLayout(ZazAvadadTopBar.Layout.None);
        PopupView.Initialize(_parameters, OnInterstitialSeen);
        if (!PopupView.ShowNextInterstitial(_parameters.FocusedInterstitial))
        {
            Close();
        }
    }

    private void OnInterstitialSeen(bool useRedirect, bool forceClose)
    {
        if (useRedirect || forceClose || !PopupView.ShowNextInterstitial(null))
        {
            Close();
        }
    }
}
