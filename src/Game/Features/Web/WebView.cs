using System.Collections;
using System.Text;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows the text of the game's own pages. Any other page is handed to the system's browser, and the player is told so.</summary>
public sealed partial class WebView : Component
{
    private const int LargestPage = 256 << 10;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    [Authored] private Label _title;
    [Authored] private ScrollView _scroll;
    [Authored] private GameObject _spinner;
    [Authored] private Label _headingTemplate;
    [Authored] private Label _paragraphTemplate;

    public void OpenUrl(string url)
    {
        StopAllRoutines();
        if (UrlUtils.FindOwnPage(url) is { } page)
        {
            StartRoutine(Load(page));
        }
        else
        {
            Tell(WebAddress.Open(url) ? "webview_in_browser" : "webview_failed", url);
        }
    }

    private IEnumerator Load(Uri address)
    {
        Show(new WebPage("", []));
        _spinner.Active = true;
        var loading = ApplicationFacade.GetService<IHttpProtocol>()!
            .SendAsync(new RawHttpRequest { Url = address.AbsoluteUri, SizeLimit = LargestPage }, CancellationToken.None, Patience);
        while (!loading.IsCompleted)
        {
            yield return null;
        }

        if (loading is { IsCompletedSuccessfully: true, Result: { ResponseCode: 200 } answer })
        {
            Show(WebPage.Read(Encoding.UTF8.GetString(answer.Response)));
            yield break;
        }

        Log.Warning($"The page {address} could not be loaded. {loading.Exception?.GetBaseException().Message}");
        Tell("webview_failed", address.AbsoluteUri);
    }

    private void Tell(string messageKey, string url) => Show(new WebPage(
        LocalizationManager.GetLocalizedValue("webview_title"), [new(LocalizationManager.GetLocalizedValue(messageKey)), new(url)]));

    private void Show(WebPage page)
    {
        (_spinner.Active, _title.Text) = (false, page.Title);
        _scroll.Content.DestroyChildren();
        foreach (var passage in page.Passages)
        {
            (passage.IsHeading ? _headingTemplate : _paragraphTemplate).Instantiate(_scroll.Content, active: true).Text = passage.Text;
        }

        _scroll.Content.RebuildLayout();
        _scroll.VerticalNormalizedPosition = 1;
    }
}
