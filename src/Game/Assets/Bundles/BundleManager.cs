using System.Collections;
using Kelvar.Engine;
using Ombrel.Assets;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Loads bundles with all they depend on, from the program's files or from the asset server, and keeps them loaded. All who ask for
/// a bundle share one load; what ships with the program is there when the call returns.
/// </summary>
public static class BundleManager
{
    internal const int MegaByteToByte = 1048576;

    private static readonly Dictionary<string, AssetBundle> LoadedBundles = [];
    private static readonly Dictionary<string, RootBundlePromise> BundlePromises = [];
    private static readonly Dictionary<string, List<string>> DependencyMap = [];
    private static readonly List<RootBundlePromise> PromisesToCancel = [];

    /// <param name="variance">The first request for a bundle decides about its variant.</param>
    /// <param name="useEmbedded">Leaves out the dependencies, for now: a later request loads them.</param>
    public static BundlePromise GetBundle(string bundleName, string? variance = null, bool useEmbedded = false)
    {
        if (AssetManager.CurrentLoadMode == AssetLoadMode.UseLocal)
        {
            var shipped = AssetBundles.Find(bundleName);
            return BundlePromise.Settled(shipped, shipped is null ? NotLoaded(AssetBundles.ShippedPath(bundleName)) : null);
        }

        // What is asked for before the other manifests must not settle its dependencies, of which the server may have newer ones.
        useEmbedded |= BundleManifestHandler.AvailableManifest == ManifestType.Embedded;
        return new ChildBundlePromise(BundlePromises.GetValueOrDefault(bundleName) ?? CreateRootPromise(bundleName, variance, useEmbedded));
    }

    private static readonly Dictionary<string, DownloadOperation> DownloadOperations = [];
    private static DownloadGate _gate = new();

    /// <summary>Fetches a bundle ahead of its use. Where there is nothing to fetch, the promise is fulfilled without a bundle.</summary>
    public static BundlePromise DownloadBundle(string bundleName, string? variant = null) =>
        BundleManifestHandler.AvailableManifest != ManifestType.Remote ? BundlePromise.Settled(null)
        : BundleManifestHandler.GetBundleEntry(bundleName)?.GetVariant(variant) is not { } entry
            ? BundlePromise.Settled(null, $"No bundle {bundleName} present in the manifest")
            : IsMissing(entry) ? GetDownload(entry).Promise : BundlePromise.Settled(null);

    /// <summary>The bundles that the start needs before any server has answered.</summary>
    public static AggregatePromise LoadCoreEmbeddedBundles() => GetConfiguredBundles("CoreEmbeddedBundles", useEmbedded: true);

    /// <summary>The bundles that are downloaded before the game opens.</summary>
    public static AggregatePromise? DownloadBootstrapBundles() =>
        BundleManifestHandler.AvailableManifest == ManifestType.Remote ? GetConfiguredBundles("BootstrapBundles", useEmbedded: false) : null;

    public static bool IsBundleLoaded(string bundleName) => FindLoaded(bundleName) is not null;

    public static bool WillLoadBundleOnDisk(string bundleName) => BundleManifestHandler.GetBundleEntry(bundleName)?.GetVariant(null) is { IsRemote: false };

    internal static AssetBundle? FindLoaded(string bundleName) =>
        AssetManager.CurrentLoadMode == AssetLoadMode.UseLocal ? AssetBundles.Find(bundleName) : LoadedBundles.GetValueOrDefault(bundleName);

    /// <summary>Calls the load off at the end of the frame, unless somebody asks for the bundle until then.</summary>
    internal static void CancelRoot(RootBundlePromise root)
    {
        if (PromisesToCancel.Count == 0)
        {
            RuntimeHook.OnLateUpdate += CancelUnwanted;
        }

        PromisesToCancel.Add(root);
    }

    /// <summary>What was loaded before the server's manifest came may be outdated, so the next request for it looks again.</summary>
    internal static void ForgetFinishedLoads()
    {
        foreach (var (bundleName, _) in BundlePromises.Where(static load => load.Value.IsDone))
        {
            BundlePromises.Remove(bundleName);
        }
    }

    /// <summary>Nothing steps the loads of this boot any more, so the next one must not join them.</summary>
    internal static void Forget()
    {
        ForgetDownloads();
        RuntimeHook.OnLateUpdate -= CancelUnwanted;
        PromisesToCancel.Clear();
        BundlePromises.Clear();
        DependencyMap.Clear();
        LoadedBundles.Clear();
    }

    private static void CancelUnwanted()
    {
        RuntimeHook.OnLateUpdate -= CancelUnwanted;
        var unwanted = PromisesToCancel.FindAll(static root => root.ChildCount < 1);
        PromisesToCancel.Clear();
        unwanted.ForEach(static root => root.Cancel());
    }

    private static AggregatePromise GetConfiguredBundles(string setting, bool useEmbedded)
    {
        ApplicationFacade.GetService<IConfiguration>()!.TryGetString(setting, out var names);
        var bundles = (names ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        return new AggregatePromise([.. bundles.Select(name => GetBundle(name, null, useEmbedded))], canFail: true);
    }

    /// <summary>Only a load that has brought everything stays on record: one bad moment must not block a bundle for good.</summary>
    private static RootBundlePromise CreateRootPromise(string bundleName, string? variance, bool useEmbedded)
    {
        var root = BundlePromises[bundleName] = new RootBundlePromise(LoadBundle(bundleName, variance, useEmbedded));
        root.AddFulfilled(OnBundleLoaded).AddFailed(_ => Drop()).AddCancelled(Drop);
        if (useEmbedded)
        {
            root.AddFulfilled(_ => Drop());
        }

        root.StartProcessing();
        return root;

        void Drop() => BundlePromises.Remove(bundleName);
    }

    private static void OnBundleLoaded(AssetBundle bundle) => LoadedBundles[bundle.Name] = bundle;

    /// <summary>The bundles that the player lets the game download over a mobile network.</summary>
    public static HashSet<string> BundlesApprovedToDownload { get; } = [];

    private static ApplicationModel Application => ApplicationFacade.GetModel<ApplicationModel>();

    private static IEnumerable<ServerManifestEntry> MissingBundles => BundleManifestHandler.GetAllBundlesInManifest()
        .Select(static name => BundleManifestHandler.GetBundleEntry(name)!.GetVariant(null))
        .OfType<ServerManifestEntry>()
        .Where(IsMissing);

    public static bool IsBundleLoadingFromCache(string bundleName, string hash) => BundleCache.Default.IsVersionCached(bundleName, hash);

    /// <summary>At most a minute old.</summary>
    public static NetworkReachability GetNetworkReachability() => _gate.GetNetworkReachability();

    public static void RemoveBundleFromCache(string bundleName) => BundleCache.Default.ClearVersions(bundleName);

    /// <summary>The megabytes of all that is not downloaded yet.</summary>
    public static decimal AllRemoteAssetsSize() => ToMegabytes(MissingBundles.Sum(static entry => entry.Size));

    /// <summary>None when everything is there. When one bundle fails the promise does, and the others go on.</summary>
    public static AggregatePromise? DownloadAllRemoteAssets()
    {
        Application.DownloadSize = AllRemoteAssetsSize();
        List<PromiseBase?> downloads = [.. MissingBundles.ToList().Select(static entry => GetDownload(entry).Promise)];
        if (downloads.Count == 0)
        {
            OnAllAssetDownloaded();
            return null;
        }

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

    internal static decimal ToMegabytes(long bytes) => Math.Round((decimal)bytes / MegaByteToByte, 1);

    private static bool IsMissing(ServerManifestEntry entry) => entry.IsRemote && !IsBundleLoadingFromCache(entry.BundleName, entry.Version);

    private static DownloadOperation GetDownload(ServerManifestEntry entry)
    {
        var address = entry.Address;
        if (!DownloadOperations.TryGetValue(address, out var download))
        {
            DownloadOperations[address] = download = new DownloadOperation(entry, _gate);
            download.Promise.AddFulfilled(_ => Drop()).AddFailed(_ => Drop()).AddCancelled(Drop);
            download.Promise.StartProcessing();
        }

        return download;

        void Drop() => DownloadOperations.Remove(address);
    }

    private static void OnAllAssetDownloaded()
    {
        GameSettings.Settings.LastVersionDownloaded = ApplicationFacade.GetService<IBuildInformation>()!.GameVersion;
        GameSettings.Save();
        OnAllAssetDownloadCanceled();
    }

    private static void OnAllAssetDownloadCanceled() => (Application.DownloadPromise, Application.DownloadSize) = (null, 0);

    private static void ForgetDownloads()
    {
        foreach (var download in DownloadOperations.Values)
        {
            download.Abort();
        }

        DownloadOperations.Clear();
        BundlesApprovedToDownload.Clear();
        _gate = new DownloadGate();
    }

    private static IEnumerator LoadBundle(string bundleName, string? variance, bool useEmbedded)
    {
        if (BundleManifestHandler.GetBundleEntry(bundleName)?.GetVariant(variance) is not { } entry)
        {
            yield return BundleManifestHandler.AvailableManifest == ManifestType.None
                ? "No bundle manifest loaded"
                : FindShipped(bundleName) ?? (object)AssetManager.TellOnce($"Bundle entry '{bundleName}' not found in manifest");
            yield break;
        }

        var dependencies = useEmbedded ? null : LoadDependencies(entry);
        var steps = dependencies is null ? 1 : 2;
        while (dependencies is { IsDone: false })
        {
            yield return dependencies.Progress.ToStepRange(0, steps);
        }

        if (!entry.IsRemote)
        {
            yield return AssetBundles.LoadFromFile(bundleName, entry.URL) ?? (object)NotLoaded(entry.URL);
            yield break;
        }

        var download = GetDownload(entry).Promise;
        while (!download.IsDone)
        {
            yield return download.Progress.ToStepRange(steps - 1, steps);
        }

        if (download.CurrentState == PromiseBase.State.Cancelled)
        {
            BundlePromises[bundleName].Cancel();
            yield return null;
        }

        yield return download.Payload ?? FindShipped(bundleName) ?? (object)$"{NotLoaded(entry.Address)} - \nReason:{download.FailReason}";
    }

    private static string NotLoaded(string address) => $"Error loading asset bundle: URL={address}";

    /// <summary>What stands in for a bundle that cannot be downloaded, or whose manifest is lost.</summary>
    private static AssetBundle? FindShipped(string bundleName) => AssetBundles.IsShipped(bundleName) ? AssetBundles.Find(bundleName) : null;

    /// <summary>None when there are none. One that fails doesn't stop the load: the bundle may do without.</summary>
    private static AggregatePromise? LoadDependencies(ServerManifestEntry entry)
    {
        var requested = DependencyMap[entry.BundleName] = [];
        var requests = new List<PromiseBase?>();
        foreach (var dependency in entry.Dependencies.Where(dependency => !CheckDependencyRecursively(dependency, entry.BundleName)))
        {
            requested.Add(dependency);
            requests.Add(GetBundle(dependency));
        }

        return requests.Count == 0 ? null : new AggregatePromise(requests, canFail: true);
    }

    /// <summary>Whether a bundle is the other one or waits for it, so that the other must not wait for it in turn.</summary>
    private static bool CheckDependencyRecursively(string bundleName, string other) =>
        bundleName == other || DependencyMap.GetValueOrDefault(bundleName)?.Exists(next => CheckDependencyRecursively(next, other)) == true;
}
