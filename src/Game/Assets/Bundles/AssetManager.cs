using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Loads single assets out of their bundles: templates or their components, sprites, sounds, animations, materials, texts. All who
/// ask for an asset share one load, which is done inside the call unless something has to be downloaded. What fails is told once.
/// </summary>
public static class AssetManager
{
    private static readonly Dictionary<AssetKey, PromiseBase> AssetPromises = [];
    private static readonly Dictionary<AssetKey, EngineWeakReference> LoadedAssets = [];
    private static readonly HashSet<string> Told = [];

    private readonly record struct AssetKey(string Bundle, string Name, Type Type);

    public static AssetLoadMode CurrentLoadMode { get; private set; }

    /// <param name="bundleName">None looks the bundle up. Empty is for an asset that lies in no bundle.</param>
    public static AssetPromise<TAsset> GetAsset<TAsset>(string assetName, string? bundleName = null, string? bundleVariance = null)
        where TAsset : class
    {
        var key = KeyOf<TAsset>(assetName, bundleName);
        if (FindLoaded<TAsset>(key) is { } loaded)
        {
            return AssetPromise<TAsset>.Of(loaded);
        }

        return new ChildAssetPromise<TAsset>((AssetPromise<TAsset>?)AssetPromises.GetValueOrDefault(key) ?? CreateRootPromise<TAsset>(key, bundleVariance));
    }

    /// <summary>Never waits: none while the bundle has to be downloaded, which this call begins.</summary>
    public static TAsset? GetAssetSync<TAsset>(string assetName, string? bundleName = null, string? bundleVariance = null) where TAsset : class
    {
        if (string.IsNullOrEmpty(assetName))
        {
            return null;
        }

        var key = KeyOf<TAsset>(assetName, bundleName);
        if (FindLoaded<TAsset>(key) is { } loaded)
        {
            return loaded;
        }

        return key.Bundle.Length > 0 && BundleManager.FindLoaded(key.Bundle) is { } bundle
            ? Remember(key, Take<TAsset>(key, bundle) as TAsset)
            : GetAsset<TAsset>(assetName, key.Bundle, bundleVariance).Payload;
    }

    /// <summary>Forgets the assets that exist no more.</summary>
    public static void CleanupZombieReferences()
    {
        foreach (var (key, _) in LoadedAssets.Where(static loaded => loaded.Value.AliveTarget is null))
        {
            LoadedAssets.Remove(key);
        }
    }

    /// <summary>Begins anew, without the manifests and the loads of an earlier boot.</summary>
    internal static void Reset(AssetLoadMode mode)
    {
        CurrentLoadMode = mode;
        AssetPromises.Clear();
        LoadedAssets.Clear();
        Told.Clear();
        BundleManager.Forget();
        BundleManifestHandler.Forget();
        AssetDatabase.Forget();
    }

    /// <summary>Writes a failure into the log unless it stands there, and gives it back.</summary>
    internal static string TellOnce(string failure)
    {
        if (Told.Add(failure))
        {
            Log.Warning(failure);
        }

        return failure;
    }

    private static AssetKey KeyOf<TAsset>(string assetName, string? bundleName) =>
        new(bundleName ?? AssetLibrary.BundleOf(typeof(TAsset), assetName) ?? "", assetName, typeof(TAsset));

    private static AssetPromise<TAsset> CreateRootPromise<TAsset>(AssetKey key, string? bundleVariance) where TAsset : class
    {
        var root = new AssetPromise<TAsset>(LoadAsset<TAsset>(key, bundleVariance));
        AssetPromises[key] = root;
        root.AddFulfilled(asset => Remember(key, asset)).AddFulfilled(_ => AssetPromises.Remove(key)).AddFailed(_ => AssetPromises.Remove(key));
        return root;
    }

    private static TAsset? FindLoaded<TAsset>(AssetKey key) where TAsset : class => LoadedAssets.GetValueOrDefault(key)?.AliveTarget as TAsset;

    /// <summary>Without a game nothing says when the assets at hand are exchanged, so none is remembered.</summary>
    private static TAsset? Remember<TAsset>(AssetKey key, TAsset? asset) where TAsset : class
    {
        if (asset is not null && CurrentLoadMode == AssetLoadMode.UseBundles)
        {
            LoadedAssets[key] = new EngineWeakReference(asset);
        }

        return asset;
    }

    private static IEnumerator LoadAsset<TAsset>(AssetKey key, string? bundleVariance) where TAsset : class
    {
        if (key.Bundle.Length == 0)
        {
            yield return Take<TAsset>(key, null);
            yield break;
        }

        var bundle = BundleManager.GetBundle(key.Bundle, bundleVariance);
        while (!bundle.IsDone)
        {
            yield return bundle.Progress;
        }

        yield return bundle.Payload is { } loaded ? Take<TAsset>(key, loaded) : bundle.FailReason ?? "Null bundle was loaded";
    }

    /// <summary>The asset, or the reason why there is none.</summary>
    private static object Take<TAsset>(AssetKey key, AssetBundle? bundle) where TAsset : class
    {
        try
        {
            return (bundle is null ? AssetLibrary.Find<TAsset>(key.Name) : bundle.LoadAsset<TAsset>(key.Name)) ?? (object)TellOnce(Failure());
        }
        catch (Exception error)
        {
            // Damaged data makes its reader fail in whatever way.
            return TellOnce($"{Failure()}: {error.Message}");
        }

        string Failure() => $"Could not load asset <{key.Name}> of type {key.Type.Name} from bundle {key.Bundle}";
    }
}
