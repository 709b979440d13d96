/*
 * Fetches the remote bundles that the cache lacks, singly or all together. A manifest entry that
 * IsMissing accepts goes to GetDownload, which keeps one running operation for each address, so
 * that callers asking for the same bundle share its promise. DownloadAllRemoteAssets joins these
 * promises into one and keeps it, with the total size, in ApplicationModel until it settles.
 */
using Kelvar.Engine;
using Ombrel.Assets;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>The downloads: of bundles that somebody waits for, and ahead of their use.</content>
public static partial class BundleManager
{
    internal const int MegaByteToByte = 1048576;

    /// <summary>
    /// Holds running downloads by address. Each removes itself when it is fulfilled, fails or is
    /// cancelled.
    /// </summary>
    private static readonly Dictionary<string, DownloadOperation> DownloadOperations = [];

    private static DownloadGate _gate = new();

    /// <summary>The bundles that the player lets the game download over a mobile network.</summary>
    public static HashSet<string> BundlesApprovedToDownload { get; } = [];

    private static ApplicationModel Application => ApplicationFacade.GetModel<ApplicationModel>();

    /// <summary>
    /// Takes the variant chosen for null of each bundle and leaves out bundles that have none. The
    /// query is lazy: each use checks the cache again.
    /// </summary>
    private static IEnumerable<ServerManifestEntry> MissingBundles => BundleManifestHandler.GetAllBundlesInManifest()
        .Select(static name => BundleManifestHandler.GetBundleEntry(name)!.GetVariant(null))
        .OfType<ServerManifestEntry>()
        .Where(IsMissing);

    public static bool IsBundleLoadingFromCache(string bundleName, string hash) => BundleCache.Default.IsVersionCached(bundleName, hash);

    /// <summary>At most a minute old.</summary>
    public static NetworkReachability GetNetworkReachability() => _gate.GetNetworkReachability();

    public static void RemoveBundleFromCache(string bundleName) => BundleCache.Default.ClearVersions(bundleName);

    /// <summary>Fetches a bundle ahead of its use. Where there is nothing to fetch, the promise is fulfilled without a bundle.</summary>
    public static BundlePromise DownloadBundle(string bundleName, string? variant = null) =>
        BundleManifestHandler.AvailableManifest != ManifestType.Remote ? BundlePromise.Settled(null)
        : BundleManifestHandler.GetBundleEntry(bundleName)?.GetVariant(variant) is not { } entry
            ? BundlePromise.Settled(null, $"No bundle {bundleName} present in the manifest")
            : IsMissing(entry) ? GetDownload(entry).Promise : BundlePromise.Settled(null);

    /// <summary>The megabytes of all that is not downloaded yet.</summary>
    public static decimal AllRemoteAssetsSize() => ToMegabytes(MissingBundles.Sum(static entry => entry.Size));

    /// <summary>None when everything is there. When one bundle fails the promise does, and the others go on.</summary>
    public static AggregatePromise? DownloadAllRemoteAssets()
    {
        Application.DownloadSize = AllRemoteAssetsSize();
        // ToList completes the list of missing bundles before the first download starts, so the
        // cache checks don't mix with running downloads.
        List<PromiseBase?> downloads = [.. MissingBundles.ToList().Select(static entry => GetDownload(entry).Promise)];
        // Nothing left to fetch counts as a finished download, so the version is recorded here
        // too.
        if (downloads.Count == 0)
        {
            OnAllAssetDownloaded();
            return null;
        }

        // The promise goes into the model before the handlers are added, because they clear that
        // property. In the other order, a handler that ran at once would leave a settled promise
        // behind.
        var all = Application.DownloadPromise = new AggregatePromise(downloads, canFail: false);
        all.AddFulfilled(static _ => OnAllAssetDownloaded()).AddFailed(static _ => OnAllAssetDownloadCanceled()).AddCancelled(OnAllAssetDownloadCanceled);
        return all;
    }

    public static void CancelAllDownloads() => Application.DownloadPromise?.Cancel();

    /// <summary>All running downloads together.</summary>
    public static DownloadInfo GetAllDownloadInfo() => DownloadOperations.Count == 0
        ? default
        : new(DownloadOperations.Values.Sum(static it => it.DownloadSizeInMb), DownloadOperations.Values.Average(static it => it.Promise.Progress));

    public static DownloadInfo GetBiggestDownloadDownloading() =>
        DownloadOperations.Values.MaxBy(static it => it.DownloadSizeInMb) is { } biggest ? new(biggest.DownloadSizeInMb, biggest.Promise.Progress) : default;

    /// <summary>
    /// Rounds to one decimal: 1572864 bytes give 1.5, and 50000 give 0. The cast comes before the
    /// division, which would otherwise drop the fraction.
    /// </summary>
    internal static decimal ToMegabytes(long bytes) => Math.Round((decimal)bytes / MegaByteToByte, 1);

    /// <summary>
    /// The cache is asked for this very version, so a bundle whose hash has changed in the manifest
    /// is missing again.
    /// </summary>
    private static bool IsMissing(ServerManifestEntry entry) => entry.IsRemote && !IsBundleLoadingFromCache(entry.BundleName, entry.Version);

    private static DownloadOperation GetDownload(ServerManifestEntry entry)
    {
        var address = entry.Address;
        if (!DownloadOperations.TryGetValue(address, out var download))
        {
            // The entry and its handlers are in place before processing starts. A download that
            // settles within StartProcessing thus still finds its entry to drop, and a later
            // request can begin a new one.
            DownloadOperations[address] = download = new DownloadOperation(entry, _gate);
            download.Promise.AddFulfilled(_ => Drop()).AddFailed(_ => Drop()).AddCancelled(Drop);
            download.Promise.StartProcessing();
        }

        return download;

        void Drop() => DownloadOperations.Remove(address);
    }

    private static void OnAllAssetDownloaded()
    {
        // Reached only when every bundle has arrived or none was missing. A failed or cancelled
        // download leaves the recorded version as it was.
        GameSettings.Settings.LastVersionDownloaded = ApplicationFacade.GetService<IBuildInformation>()!.GameVersion;
        GameSettings.Save();
        OnAllAssetDownloadCanceled();
    }

    /// <summary>
    /// The common clean-up for success, failure and cancelling: the model shows no download any
    /// more.
    /// </summary>
    private static void OnAllAssetDownloadCanceled() => (Application.DownloadPromise, Application.DownloadSize) = (null, 0);

    private static void ForgetDownloads()
    {
        // If an abort settles the promise, Drop removes the entry during this loop, which a
        // Dictionary allows for removals.
        foreach (var download in DownloadOperations.Values)
        {
            download.Abort();
        }

        DownloadOperations.Clear();
        BundlesApprovedToDownload.Clear();
        // Later downloads get a new gate, while aborted ones keep the one they were given.
        _gate = new DownloadGate();
    }
}
