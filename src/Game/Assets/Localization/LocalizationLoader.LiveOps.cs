/*
 * Asks the CDN for one file and listens to the downloader until that file is reported. _downloader
 * is set only while it listens, and _liveOpsFile tells the awaited report from others. Every way
 * out raises LiveOpsLocalizationLoaded.
 */
using Zodireru.Cdn;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The texts of live events. The login waits for them, and goes on without them when they cannot be had.</content>
public sealed partial class LocalizationLoader
{
    private const string CdnFolder = "Localization";

    private CdnAssetDownloader? _downloader;
    private string _liveOpsFile = "";

    public void GetLiveOpsLocalization()
    {
        StopListeningToDownloads();
        var downloader = ApplicationFacade.GetManager<CdnManager>().Downloader;
        if (_config is null || string.IsNullOrEmpty(downloader.CdnUrl))
        {
            _application.LiveOpsLocalizationLoaded.Invoke();
            return;
        }

        (_downloader, _liveOpsFile) = (downloader, GetLocalizationFileName(_config.LiveOpsLocalization));
        // Subscribed before the request, so that a report raised during the call is not missed.
        downloader.OnAssetLoadedEvent += OnDownloaded;
        _ = downloader.LoadTextAsync($"{CdnFolder}/{_liveOpsFile}");
    }

    private void OnDownloaded(bool success, string fileName, object? asset)
    {
        if (fileName != _liveOpsFile)
        {
            return;
        }

        if (asset is CdnText texts)
        {
            TryAdd(fileName, texts.Text);
        }

        // Before the event, because a handler that asks again would otherwise lose its new
        // subscription.
        StopListeningToDownloads();
        _application.LiveOpsLocalizationLoaded.Invoke();
    }

    private void StopListeningToDownloads()
    {
        _downloader?.OnAssetLoadedEvent -= OnDownloaded;
        _downloader = null;
    }
}
