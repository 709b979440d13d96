using System.Collections;

namespace Kelvar;

/// <summary>A table of the asset database that is filled from a manifest.</summary>
internal abstract class ManifestAssetFactory
{
    /// <summary>Fills the table, with one asset for each step.</summary>
    public abstract IEnumerable GetAsset();

    public abstract void Forget();
}

/// <summary>The assets of a manifest under their keys. One that cannot be loaded is left out; of two with one key the first counts.</summary>
internal sealed class ManifestAssetFactory<TKey, TAsset>(string manifestName, Func<TAsset, IEnumerable<TKey>> keysOf) : ManifestAssetFactory
    where TKey : notnull
    where TAsset : class
{
    private Dictionary<TKey, TAsset>? _entries;

    public IReadOnlyDictionary<TKey, TAsset> Entries => _entries ??= Index(Loaders().Select(static load => load()));

    public TAsset? this[TKey? key] => key is null ? null : Entries.GetValueOrDefault(key);

    public override IEnumerable GetAsset()
    {
        var assets = new List<TAsset?>();
        foreach (var load in Loaders())
        {
            assets.Add(load());
            yield return null;
        }

        _entries = Index(assets);
    }

    public override void Forget() => _entries = null;

    private IReadOnlyList<Func<TAsset?>> Loaders() =>
        AssetManager.GetAssetSync<AssetManifest>(manifestName, AssetDatabase.BundleName)?.GetAllAsFactories<TAsset>() ?? [];

    private Dictionary<TKey, TAsset> Index(IEnumerable<TAsset?> assets)
    {
        var entries = new Dictionary<TKey, TAsset>();
        foreach (var asset in assets.OfType<TAsset>())
        {
            foreach (var twice in keysOf(asset).Where(key => !entries.TryAdd(key, asset)))
            {
                AssetManager.TellOnce($"Two assets of {manifestName} are for \"{twice}\"; the first one counts. Remove the other.");
            }
        }

        return entries;
    }
}
