using Kelvar.Engine;
using Kelvar.Navigation;
using Ombrel.WebView;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Shows one of the game's own pages over the game. Any other page is handed to the system's browser, and the player is told so. It is
/// taken from the <see cref="WebViewPopupPool"/>, and goes back there by itself.
/// </summary>
public sealed partial class WebviewPopupHandler : OutsideScreen
{
    [Authored] private WebView _webView;
    [Authored] private Label _title;
    [Authored] private GameObject _spinner;

    private ZazAvadadTopBar.Layout _coveredLayout;

    /// <summary>Runs when this showing ends, and is forgotten then.</summary>
    public Action? CloseAction { get; set; }

    protected override Action BesideAction => Close;

    private static NavigationEventBus Events => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public void Show(string url)
    {
        Open();
        _coveredLayout = ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadTopBar>()?.CurrentLayout ?? ZazAvadadTopBar.Layout.AllBasic;
        Events.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.None);
        if (UrlUtils.FindOwnPage(url) is { } page)
        {
            (_spinner.Active, _title.Text) = (true, "");
            _webView.OpenUrl(page.AbsoluteUri);
        }
        else
        {
            Tell(WebAddress.Open(url) ? "webview_in_browser" : "webview_failed", url);
        }
    }

    protected override void OnCreated()
    {
        _webView._onLoadedEvent += (_, page) => (_spinner.Active, _title.Text) = (false, page.Message);
        _webView._onErrorEvent += (_, failure) =>
        {
            Log.Warning($"The page {failure.Url} could not be loaded. {failure.Message}");
            Tell("webview_failed", failure.Url);
        };
    }

    protected override void OnClosed()
    {
        Events.SetTopBarLayout.Invoke(_coveredLayout);
        (var closeAction, CloseAction) = (CloseAction, null);
        closeAction?.Invoke();
    }

    protected override void OnGone()
    {
        _webView.Close();
        ApplicationFacade.GetResource<WebViewPopupPool>().Pool(this);
    }

    private void Tell(string messageKey, string url)
    {
        (_spinner.Active, _title.Text) = (false, LocalizationManager.GetLocalizedValue("webview_title"));
        _webView.Show([new(LocalizationManager.GetLocalizedValue(messageKey)), new(url)]);
    }
}
