using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows a page over the game. It is taken from the <see cref="WebViewPopupPool"/>, and goes back there by itself.</summary>
public sealed partial class WebviewPopupHandler : OutsideScreen
{
    [Authored] private WebView _webView;

    private ZazAvadadTopBar.Layout _coveredLayout;

    /// <summary>Runs when this showing ends, and is forgotten then.</summary>
    public Action? CloseAction { get; set; }

    private static NavigationEventBus Events => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public void Show(string url)
    {
        Open();
        _coveredLayout = ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadTopBar>()?.CurrentLayout ?? ZazAvadadTopBar.Layout.AllBasic;
        Events.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.None);
        _webView.OpenUrl(url);
    }

    protected override void OnClosed()
    {
        Events.SetTopBarLayout.Invoke(_coveredLayout);
        (var closeAction, CloseAction) = (CloseAction, null);
        closeAction?.Invoke();
    }

    protected override void OnGone() => ApplicationFacade.GetResource<WebViewPopupPool>().Pool(this);
}
