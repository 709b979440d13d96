using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Opens addresses. One without a host is a page of the game's own services.</summary>
public static class UrlUtils
{
    private static Uri Root => new(ApplicationFacade.GetService<INetworkInformation>()!.RootUrl);

    /// <summary>The game's own pages are shown in the game, all others by the system.</summary>
    public static void OpenURL(string? url)
    {
        if (FindOwnPage(url) is { } page)
        {
            ApplicationFacade.GetResource<WebViewPopupPool>().Get().Show(page.AbsoluteUri);
        }
        else
        {
            WebAddress.Open(url);
        }
    }

    /// <summary>The whole address of a page of the web services or of the content server; none for any other.</summary>
    public static Uri? FindOwnPage(string? url) =>
        !string.IsNullOrWhiteSpace(url) && Uri.TryCreate(Root, url, out var page)
        && (HasSameServer(page, Root.AbsoluteUri) || HasSameServer(page, ApplicationFacade.GetManager<CdnManager>().Downloader.CdnUrl))
            ? page
            : null;

    private static bool HasSameServer(Uri page, string? other) =>
        Uri.TryCreate(other, UriKind.Absolute, out var server) && (page.Scheme, page.Authority) == (server.Scheme, server.Authority);
}
