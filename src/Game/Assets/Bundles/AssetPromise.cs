using System.Collections;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The loading of an asset. Its routine yields progress, and then the asset or the reason why there is none.</summary>
public class AssetPromise<TAsset>(IEnumerator? steps = null) : EnumeratorPromise<TAsset, string>(steps, autoMoveNext: true, succeedOnExit: false)
    where TAsset : class
{
    internal static AssetPromise<TAsset> Of(TAsset asset)
    {
        var promise = new AssetPromise<TAsset>();
        promise.Fulfill(asset);
        return promise;
    }
}

/// <summary>One caller's share in the load of an asset. Calling it off leaves the load to the others.</summary>
internal sealed class ChildAssetPromise<TAsset> : AssetPromise<TAsset> where TAsset : class
{
    private readonly AssetPromise<TAsset> _parent;

    public ChildAssetPromise(AssetPromise<TAsset> parent)
    {
        _parent = parent;
        parent.AddFulfilled(Fulfill).AddFailed(Fail).AddCancelled(Cancel);
    }

    public override float Progress => _parent.Progress;
}
