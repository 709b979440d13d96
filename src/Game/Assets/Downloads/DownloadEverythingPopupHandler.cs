/*
 * Runs the offer to download all remote bundles, from the question to its outcome. The boot
 * coroutine shows the popup and waits until Displayed turns false, passing on the progress.
 * OnStartDownload moves the layout state from Confirmation to Downloading and hooks up the
 * promise; completion, failure and cancelling then all go through End, which lets only the first
 * of them count. Closing the popup also leads to cancelling, so the state must change before Close
 * is called.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Offers to download all bundles at once, and shows how far that is. Closing it in any way refuses the offer or stops the download.</summary>
public sealed class DownloadEverythingPopupHandler : PopupHandlerBase<GenericPopupView>
{
    /// <summary>Megabytes below which the start doesn't ask.</summary>
    private const int WorthAsking = 10;

    private LayoutState _layoutState;
    private long _startTimestamp;
    private DownloadPanel? _downloadPanel;

    public event Action? DownloadCompleted;

    public event Action? DownloadCanceled;

    private enum LayoutState
    {
        Confirmation = 0,
        Downloading = 1,
        Cancelled = 2,
        Completed = 3,
    }

    public override bool CanBackOut => true;

    public override bool ClosesByTapBeside => false;

    /// <summary>True from the moment it is asked for until it is closed.</summary>
    public bool Displayed { get; private set; } = true;

    /// <summary>
    /// Null until the download starts, and also afterwards when there was nothing to fetch.
    /// </summary>
    public AggregatePromise? DownloadPromise { get; private set; }

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static string? GameVersion => ApplicationFacade.GetService<IBuildInformation>()?.GameVersion;

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>Makes the offer during the boot, once for each version of the game, and lasts as long as its popup.</summary>
    public static IEnumerator DownloadAllRemoteBundles()
    {
        if (BundleManifestHandler.AvailableManifest != ManifestType.Remote || ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial()
            || GameSettings.Settings.LastVersionsSeen == GameVersion || BundleManager.AllRemoteAssetsSize() < WorthAsking)
        {
            yield break;
        }

        var showing = Navigation.ShowPopup<DownloadEverythingPopupHandler>(out var popup);
        // Displayed is true from the outset, so a popup that failed to show would hold up the boot
        // forever without the second test.
        while (popup.Displayed && showing.CurrentState != PromiseBase.State.Failed)
        {
            yield return popup.DownloadPromise?.Progress ?? 0f;
        }
    }

    public override void OnShow()
    {
        PopupView.Transform.SetParent(Navigation.Model.ErrorPopupRoot);
        // Marked as seen on showing, not on answering, so a refusal doesn't bring the offer back
        // at the next boot of the same version.
        if (GameSettings.Settings.LastVersionsSeen != GameVersion)
        {
            GameSettings.Settings.LastVersionsSeen = GameVersion;
            GameSettings.Save();
        }

        PopupView.Title.ShowWithLocalization("global_download_all_title");
        PopupView.Illustration.ShowWithImage(Sprites.Get("icons/download"), null);
        PopupView.Message.Show(Numbers.Fill(LocalizationManager.GetLocalizedValue("global_download_all_description"), BundleManager.AllRemoteAssetsSize()));
        PopupView.YesNoButtons.ShowButtons(new(OnStartDownload, "global_yes_btn"), new(() => Close(), "global_download_all_later"));
        base.OnShow();
    }

    public override void OnClose()
    {
        // Still in Confirmation means that no download was ever started, so this is a refusal and
        // not a cancellation.
        if (_layoutState == LayoutState.Confirmation)
        {
            Report(DownloadAssetsState.Rejected);
        }

        // Stops a running download; in any other state End returns false and nothing happens.
        OnCancelDownload();
        DownloadCompleted = DownloadCanceled = null;
        Displayed = false;
        PopupView.Transform.SetParent(Navigation.Model.PopupRoot);
    }

    public void OnStartDownload()
    {
        // A second tap must not start a second download or reset the start time.
        if (_layoutState != LayoutState.Confirmation || IsDismissed)
        {
            return;
        }

        (_layoutState, _startTimestamp) = (LayoutState.Downloading, Now);
        Report(DownloadAssetsState.Started);
        PopupView.YesNoButtons.Hide();
        PopupView.Message.ShowWithLocalization("global_download_patience");
        PopupView.DownloadPanel.Show();
        // Fetched before the promise exists, because completion may follow at once and needs the
        // panel for its bar and for the reported size.
        _downloadPanel = PopupView.DownloadPanel.GetComponent<DownloadPanel>();
        PopupView.Splitter.Show();
        PopupView.ConfirmationButton.ShowButton(new(OnCancelDownload, "global_cancel_btn", ButtonColor: Swatches.Buttons.GetDefault()));
        DownloadPromise = BundleManager.DownloadAllRemoteAssets();
        DownloadPromise?.AddFulfilled(_ => OnDownloadCompleted()).AddFailed(_ => OnDownloadFailed());
        // No promise means nothing to download, which counts as a finished download.
        if (DownloadPromise is null)
        {
            OnDownloadCompleted();
        }
    }

    public void OnCancelDownload()
    {
        // End guards the call, so closing after completion doesn't cancel downloads that others
        // have started since.
        if (End(LayoutState.Cancelled, DownloadAssetsState.Cancelled))
        {
            BundleManager.CancelAllDownloads();
            DownloadCanceled?.Invoke();
        }
    }

    private void OnDownloadCompleted()
    {
        if (End(LayoutState.Completed, DownloadAssetsState.Finished))
        {
            _downloadPanel!.MaximizeBar();
            DownloadCompleted?.Invoke();
        }
    }

    private void OnDownloadFailed()
    {
        // Cancelling has already left Downloading before it stops the downloads, so a failure that
        // results from it shows no error. A real failure is reported as Cancelled.
        if (_layoutState == LayoutState.Downloading)
        {
            OnCancelDownload();
            ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.Download);
        }
    }

    /// <summary>False when no download was running.</summary>
    private bool End(LayoutState state, DownloadAssetsState outcome)
    {
        // Downloading can be left only once, so each started download reports one outcome.
        if (_layoutState != LayoutState.Downloading)
        {
            return false;
        }

        (_layoutState, Displayed) = (state, false);
        // The timestamps are in milliseconds: 95,500 between them are reported as 95.5 seconds.
        Report(outcome, (Now - _startTimestamp) / 1000f);
        Close();
        return true;
    }

    /// <summary>
    /// Started and Rejected pass no seconds and so send size 0; this also keeps them from touching
    /// the panel, which is still null then.
    /// </summary>
    private void Report(DownloadAssetsState state, float seconds = 0) => ApplicationFacade.GetEventBus<AnalyticsEventBus>()
        .DownloadAllAssets.Invoke(state, seconds > 0 ? (float)_downloadPanel!.TotalDownloadSize : 0, seconds);
}
