using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The loading of a bundle. Its routine begins with <see cref="EnumeratorPromise{TPayload, TFailReason}.StartProcessing"/>.</summary>
public class BundlePromise(IEnumerator? steps = null) : EnumeratorPromise<AssetBundle, string>(steps, autoMoveNext: false, succeedOnExit: false)
{
    internal static BundlePromise Settled(AssetBundle? bundle, string? failure = null)
    {
        var promise = new BundlePromise();
        if (failure is null)
        {
            promise.Fulfill(bundle!);
        }
        else
        {
            promise.Fail(failure);
        }

        return promise;
    }
}

/// <summary>The one load of a bundle. It is called off when all who asked for it have called off theirs.</summary>
internal sealed class RootBundlePromise(IEnumerator steps) : BundlePromise(steps)
{
    public int ChildCount { get; private set; }

    public void AddChild() => ChildCount++;

    public void RemoveChild()
    {
        if (--ChildCount <= 0)
        {
            BundleManager.CancelRoot(this);
        }
    }
}

/// <summary>One caller's share in the load of a bundle.</summary>
internal sealed class ChildBundlePromise : BundlePromise
{
    private readonly RootBundlePromise _parent;

    public ChildBundlePromise(RootBundlePromise parent)
    {
        _parent = parent;
        parent.AddChild();
        parent.AddFulfilled(Fulfill).AddFailed(Fail).AddCancelled(Cancel);
        AddCancelled(parent.RemoveChild);
    }

    public override float Progress => _parent.Progress;
}
