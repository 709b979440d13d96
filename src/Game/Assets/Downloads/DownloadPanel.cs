/*
 * Polls the state of the downloads each frame and redraws when it differs from the last snapshot.
 * ReadDownloadInfo takes the snapshot, UpdateDownloadInfo compares and keeps it, and OnFrame turns
 * it into bar and text. Enabling the panel clears the snapshot and hides the bar until there is
 * something to report.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A bar that follows the download of everything, or else all running downloads.</summary>
public sealed partial class DownloadPanel : Component
{
    /// <summary>
    /// A progress of 0.996 already shows the completed text, while 0.99 still shows 99.0 percent.
    /// </summary>
    private const float AsGoodAsDone = 0.995f;
    /// <summary>
    /// Keeps a tiny total from being written as zero: 0.04 MB is shown as 0.1.
    /// </summary>
    private const decimal SmallestSize = 0.1m;

    [Authored] private GameObject _downloadObject;
    [Authored] private Slider _slider;
    [Authored] private Label _txtDownloadInfo;

    private DownloadInfo _downloadInfo;

    /// <summary>The megabytes that have come since it is shown.</summary>
    public double TotalDownloadSize { get; private set; }

    public void MaximizeBar() => (_slider.Value, _txtDownloadInfo.Text) = (1, LocalizationManager.GetLocalizedValue("global_download_completed"));

    protected override void OnEnabled()
    {
        (TotalDownloadSize, _downloadInfo) = (0, default);
        _downloadObject.Active = false;
    }

    protected override void OnFrame()
    {
        if (!UpdateDownloadInfo())
        {
            return;
        }

        _downloadObject.Active = true;
        if (_downloadInfo.Progress > AsGoodAsDone)
        {
            MaximizeBar();
        }
        else
        {
            (_slider.Value, _txtDownloadInfo.Text) = (_downloadInfo.Progress, GetDownloadText());
        }
    }

    /// <summary>False when nothing has changed.</summary>
    private bool UpdateDownloadInfo()
    {
        var now = ReadDownloadInfo();
        // An empty reading counts as no news, so the last state stays visible when the downloads
        // have gone.
        if (now == _downloadInfo || now == default)
        {
            return false;
        }

        _downloadInfo = now;
        // Progress can fall when other downloads join, but this sum must not: after 0.5 of 40 MB
        // it is 20, and a later 0.25 of 40 leaves it there.
        TotalDownloadSize = Math.Max(TotalDownloadSize, now.Progress * (double)now.DownloadSize);
        return true;
    }

    /// <summary>
    /// The promise for everything goes first; without a model or a promise, the running bundles are
    /// summed up instead.
    /// </summary>
    private static DownloadInfo ReadDownloadInfo() => ApplicationFacade.GetModel<ApplicationModel>() is { DownloadPromise: { } all } model
        ? new DownloadInfo(model.DownloadSize, all.Progress)
        : BundleManager.GetAllDownloadInfo();

    private string GetDownloadText()
    {
        var (share, total) = ((decimal)_downloadInfo.Progress, Math.Max(SmallestSize, _downloadInfo.DownloadSize));
        // Half of 40 MB fills in 50.0, 20.0 and 40.0, in this order.
        return Numbers.Fill(LocalizationManager.GetLocalizedValue("global_downloading"), Numbers.Write($"{share * 100:0.0}"), Numbers.Write($"{share * total:0.0}"), Numbers.Write($"{total:0.0}"));
    }
}
