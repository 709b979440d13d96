using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A list of assets of one kind. The build writes those that content/bundles.xml names.</summary>
public sealed partial class AssetManifest : Component
{
    [Authored] private List<AssetReference> _assets = [];

    public bool Contains(string assetName) => _assets.Exists(asset => asset.AssetName == assetName);

    /// <exception cref="KeyNotFoundException">It lists no such asset.</exception>
    public AssetPromise<TAsset> Load<TAsset>(string assetName) where TAsset : class =>
        _assets.Find(asset => asset.AssetName == assetName) is { } found
            ? AssetManager.GetAsset<TAsset>(found.AssetName, found.BundleName)
            : throw new KeyNotFoundException($"Could not find asset '{assetName}' in manifest");

    /// <summary>The assets in the order in which they arrive. What fails is left out.</summary>
    public AssetPromise<List<TAsset>> LoadAll<TAsset>() where TAsset : class => new(DoLoadAll<TAsset>());

    /// <summary>For each asset a way to load it without waiting.</summary>
    public IReadOnlyList<Func<TAsset?>> GetAllAsFactories<TAsset>() where TAsset : class =>
        _assets.ConvertAll<Func<TAsset?>>(asset => () => AssetManager.GetAssetSync<TAsset>(asset.AssetName, asset.BundleName));

    private IEnumerator<object> DoLoadAll<TAsset>() where TAsset : class
    {
        var loaded = new List<TAsset>();
        var all = new AggregatePromise(
            [.. _assets.Select(asset => AssetManager.GetAsset<TAsset>(asset.AssetName, asset.BundleName).AddFulfilled(loaded.Add))], canFail: true);
        while (!all.IsDone)
        {
            yield return all.Progress;
        }

        yield return loaded;
    }

    public sealed partial class AssetReference
    {
        [Authored]
        public string AssetName { get; set; } = "";

        [Authored]
        public string BundleName { get; set; } = "";
    }
}
