/*
 * Holds back downloads by means of coroutines that poll and yield until their condition is met.
 * WaitForApproval asks through DownloadBundlePopupHandler and waits for the bundle's name in
 * BundleManager's approved set. Enter waits for disk space and one of a limited number of slots,
 * which the download keeps until Leave is called; without that call the slot stays taken.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets downloads wait: for the player's consent on a mobile network, for their turn, and for room on the disk.</summary>
internal sealed class DownloadGate
{
    private const int MostAtOnce = 6;
    private const int DefaultMinSizeToPrompt = 3;
    private const double SecondsBetweenNetworkChecks = 60;

    /// <summary>Megabytes that are left to the rest of the game.</summary>
    private const int Reserve = 20;

    private readonly HashSet<DownloadOperation> _activeWebRequest = [];
    private (NetworkReachability Value, double Until) _reachability;
    private bool _isDiskSpaceErrorShown;

    private static KelvarNavigationModel Navigation => ApplicationFacade.GetModel<KelvarNavigationModel>();

    private static int MinSizeToPromptDownloadPopup =>
        OrvaneConfig.LoadedConfig?.AssetBundleConfig?.MinBundleSizeToPromptDownload ?? DefaultMinSizeToPrompt;

    public NetworkReachability GetNetworkReachability()
    {
        // The answer is kept for a minute, so a change of network may be noticed late: one read at
        // second 100 holds until 160.
        if (FrameTime.RealtimeSinceStartup >= _reachability.Until)
        {
            _reachability = (Device.ReadReachability(), FrameTime.RealtimeSinceStartup + SecondsBetweenNetworkChecks);
        }

        return _reachability.Value;
    }

    public IEnumerator WaitForApproval(DownloadOperation download)
    {
        // Tested only once; after asking, approval alone ends the wait. While the popup is open,
        // even a bundle below the size limit has to wait with the others.
        if (!NeedsApproval(download))
        {
            yield break;
        }

        DownloadBundlePopupHandler.Ask(download.BundleName, download.DownloadSizeInMb);
        while (!BundleManager.BundlesApprovedToDownload.Contains(download.BundleName))
        {
            yield return 0f;
        }
    }

    /// <summary>Ends when the download may send its request, which counts as running until it leaves.</summary>
    public IEnumerator Enter(DownloadOperation download)
    {
        // The disk is checked only when a slot is free. The cast drops the fraction, so 25.9 MB
        // count as 25.
        while (_activeWebRequest.Count >= MostAtOnce || ShowDiskSpaceErrorMessageIfRequired((long)download.DownloadSizeInMb))
        {
            yield return 0f;
        }

        // No yield lies between the check and this line, so two waiting coroutines can't both take
        // the last slot.
        _activeWebRequest.Add(download);
    }

    public void Leave(DownloadOperation download) => _activeWebRequest.Remove(download);

    /// <summary>Who has asked for everything has agreed. Before the login nobody knows what the player has chosen.</summary>
    private bool NeedsApproval(DownloadOperation download) =>
        !BundleManager.BundlesApprovedToDownload.Contains(download.BundleName)
        && ApplicationFacade.GetModel<ApplicationModel>().DownloadSize <= 0
        && (Navigation.DownloadBundleView != null || download.DownloadSizeInMb > MinSizeToPromptDownloadPopup)
        && GameSettings.AreLoaded && GameSettings.Settings.AutomaticDownloadEnum != AutomaticDownloadState.Approved
        && GetNetworkReachability() == NetworkReachability.ViaCarrierDataNetwork;

    private bool ShowDiskSpaceErrorMessageIfRequired(long sizeNeeded)
    {
        // Free space must exceed the larger of the reserve and the bundle: a 5 MB bundle needs
        // more than 20, one of 50 MB more than 50.
        if (!_isDiskSpaceErrorShown && HardwareProfiler.GetAvailableDiskSpace() is var available && available <= Math.Max(Reserve, sizeNeeded))
        {
            _isDiskSpaceErrorShown = true;
            Log.Warning($"Insufficient disk space, requires {sizeNeeded} and disk contains {available}");
            // Until this popup's callback clears the flag, every download is held back, even one
            // that would fit; the next poll then measures again.
            ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.DownloadInsufficientSpace, () => _isDiskSpaceErrorShown = false);
        }

        return _isDiskSpaceErrorShown;
    }
}
