using System.Collections;
using System.Text;
using Kelvar;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Ombrel.WebView;

/// <summary>A part of the screen in which a page can be read. It shows its text only.</summary>
public sealed partial class WebView : Component
{
    private const int LargestPage = 256 << 10;

    /// <summary>The height of an empty page, which has room for the spinner.</summary>
    private const float LeastHeight = 360;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    [Authored] private ScrollView _scroll;
    [Authored] private Label _headingTemplate;
    [Authored] private Label _paragraphTemplate;

    /// <summary>What is longer has to be scrolled.</summary>
    [Authored] private float _mostHeight = 1300;

    public event EventHandler<WebViewCallbackArgs>? _onLoadedEvent;

    public event EventHandler<WebViewCallbackArgs>? _onErrorEvent;

    public void OpenUrl(string url)
    {
        Close();
        StartRoutine(Load(url));
    }

    public void Show(IEnumerable<WebPage.Passage> passages)
    {
        _scroll.Content.DestroyChildren();
        foreach (var passage in passages)
        {
            (passage.IsHeading ? _headingTemplate : _paragraphTemplate).Instantiate(_scroll.Content, active: true).Text = passage.Text;
        }

        _scroll.Content.RebuildLayout();
        Transform.SizeDelta = Transform.SizeDelta with { Y = Math.Clamp(_scroll.Content.Size.Y, LeastHeight, _mostHeight) };
        _scroll.VerticalNormalizedPosition = 1;
    }

    /// <summary>Leaves the page, and one that is still being loaded is not waited for.</summary>
    public void Close()
    {
        StopAllRoutines();
        Show([]);
    }

    private IEnumerator Load(string url)
    {
        var loading = ApplicationFacade.GetService<IHttpProtocol>()!
            .SendAsync(new RawHttpRequest { Url = url, SizeLimit = LargestPage }, CancellationToken.None, Patience);
        while (!loading.IsCompleted)
        {
            yield return null;
        }

        if (loading is { IsCompletedSuccessfully: true, Result: { ResponseCode: 200 } answer })
        {
            var page = WebPage.Read(Encoding.UTF8.GetString(answer.Response));
            Show(page.Passages);
            _onLoadedEvent?.Invoke(this, new(page.Title, url));
        }
        else
        {
            _onErrorEvent?.Invoke(this, new(loading.Exception?.GetBaseException().Message ?? "There is no such page.", url));
        }
    }
}
