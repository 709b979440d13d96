/*
 * Opens the download questions as pages, using the handlers' own entry points.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Toolbox;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The questions before downloads, and the bar that follows them.</summary>
internal static class DownloadPages
{
    public static readonly GalleryPage[] All =
    [
        new PopupPage("download", static _ =>
        {
            // The two questions are asked one right after the other, with different bundles and
            // sizes.
            DownloadBundlePopupHandler.Ask("dragons", 17.6m);
            DownloadBundlePopupHandler.Ask("battle", 1.9m);
        }),
        new PopupPage("download-all", static navigation => Offer(navigation, out _)),
        new PopupPage("downloading", static navigation =>
            Offer(navigation, out var popup).AddFulfilled(_ => popup.OnStartDownload())),
    ];

    /// <summary>
    /// Hands back both the promise and the popup, because the last page starts the download on the
    /// popup once the promise is fulfilled.
    /// </summary>
    private static Promise<EngineObject, string> Offer(KelvarNavigationManager navigation, out DownloadEverythingPopupHandler popup)
    {
        SampleAssetServer.Announce();
        return navigation.ShowPopup(out popup);
    }
}
