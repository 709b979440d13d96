using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Names an asset that is loaded only when it is wanted. A template writes it like the asset itself, and the content check sees to it
/// that the asset exists. Give a member the start value <c>new()</c> when it may stay empty.
/// </summary>
public abstract class BundledReference : IAssetReference
{
    public string AssetName { get; private set; } = "";

    public string BundleName { get; private set; } = "";

    /// <summary>Whether it points to nothing.</summary>
    public bool ReferenceIsNull => AssetName.Length == 0;

    public bool ReferenceIsLoaded => Cached?.AliveTarget is not null;

    public abstract Type AssetType { get; }

    protected EngineWeakReference? Cached { get; set; }

    public void PointAt(string assetName, string bundleName) => (AssetName, BundleName, Cached) = (assetName, bundleName, null);

    public override string ToString() => AssetName;
}

/// <summary>A reference to an asset of a class. A component stands for the template that has it at its root.</summary>
public class BundledReference<TAsset> : BundledReference where TAsset : class
{
    public override Type AssetType => typeof(TAsset);

    /// <summary>The asset when its bundle is loaded. This never begins a download.</summary>
    public static implicit operator TAsset?(BundledReference<TAsset>? reference) =>
        reference is { ReferenceIsNull: false } && (reference.BundleName.Length == 0 || BundleManager.IsBundleLoaded(reference.BundleName))
            ? reference.LoadSync()
            : null;

    /// <summary>None when the reference points to nothing.</summary>
    public AssetPromise<TAsset>? Load()
    {
        var loading = ReferenceIsNull ? null : AssetManager.GetAsset<TAsset>(AssetName, BundleName);
        loading?.AddFulfilled(asset => Remember(asset));
        return loading;
    }

    /// <summary>Never waits: none while the bundle has to be downloaded, which this call begins.</summary>
    public TAsset? LoadSync() => Remember(AssetManager.GetAssetSync<TAsset>(AssetName, BundleName));

    private TAsset? Remember(TAsset? asset)
    {
        if (Cached?.Target != asset)
        {
            Cached = new EngineWeakReference(asset);
        }

        return asset;
    }
}
