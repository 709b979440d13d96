using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Loads bundles with all they depend on, from the program's files or from the asset server, and keeps them loaded. All who ask for
/// a bundle share one load; what ships with the program is there when the call returns.
/// </summary>
public static partial class BundleManager
{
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
}
