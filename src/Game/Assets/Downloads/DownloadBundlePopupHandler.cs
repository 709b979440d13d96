/*
 * Collects the bundles that wait for the player's consent and releases them together. Ask reuses
 * the popup that the navigation model holds, or creates one, and Show adds the bundle to it.
 * Confirming copies the gathered names into BundleManager's approved set, which DownloadGate polls
 * to let its waiting downloads go on.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks before large bundles are downloaded over a mobile network. One popup gathers all that come while it is open.</summary>
public sealed partial class DownloadBundlePopupHandler : CorePopup
{
    [Authored] private TitleComponentBlock _title;
    [Authored] private TextComponentBlock _message;
    [Authored] private TextComponentBlock _downloadSize;
    [Authored] private ConfirmationButtonBlock _confirmationButton;
    [Authored] private CheckboxComponentBlock _checkbox;

    private readonly HashSet<string> _bundlesToDownload = [];
    private decimal _totalBundleSizeInMb;

    private static KelvarNavigationModel Navigation => ApplicationFacade.GetModel<KelvarNavigationModel>();

    /// <summary>Adds a bundle to the open popup, or opens one.</summary>
    /// <param name="bundleSize">In megabytes.</param>
    public static void Ask(string bundle, decimal bundleSize) =>
        (Navigation.DownloadBundleView ?? Templates.Get<DownloadBundlePopupHandler>(nameof(DownloadBundlePopupHandler))
            .Instantiate(Navigation.ErrorPopupRoot, active: false)).Show(bundle, bundleSize);

    public void OnConfirmDownload()
    {
        // Nothing is stored or approved unless the popup really closes.
        if (!Close())
        {
            return;
        }

        // Rejected doesn't block later downloads: DownloadGate tests only for Approved, so the
        // player is asked again.
        GameSettings.Settings.AutomaticDownloadEnum = _checkbox.Toggle.IsOn ? AutomaticDownloadState.Approved : AutomaticDownloadState.Rejected;
        if (_checkbox.Toggle.IsOn)
        {
            GameSettings.Save();
        }

        // Cleared so that the next Ask creates a new popup instead of adding to this one, which
        // OnGone destroys.
        Navigation.DownloadBundleView = null;
        BundleManager.BundlesApprovedToDownload.UnionWith(_bundlesToDownload);
    }

    protected override void OnGone() => GameObject.Destroy();

    private void Show(string bundle, decimal bundleSize)
    {
        // Only the first bundle sets up the texts and the checkbox; later ones leave the player's
        // tick alone.
        if (!IsOpen)
        {
            Navigation.DownloadBundleView = this;
            Open();
            _title.ShowWithLocalization("global_download_title");
            _message.ShowWithLocalization("global_download_message");
            _checkbox.Toggle.IsOn = false;
            _checkbox.Text.ShowWithLocalization("popup_rune_confirmation_donot");
            _confirmationButton.ShowButton(new(OnConfirmDownload, "global_error_download_button"));
        }

        // A bundle asked for twice counts once: 4 MB, the same again, then another of 5 MB show 9.
        if (_bundlesToDownload.Add(bundle))
        {
            _totalBundleSizeInMb += bundleSize;
            _downloadSize.Show(Numbers.Fill(LocalizationManager.GetLocalizedValue("global_download_download_size"), _totalBundleSizeInMb));
        }
    }
}
