using System.Collections.ObjectModel;

namespace Zodireru.Toolbox;

/// <summary>A pool that remembers what it has handed out, so that its owner can take everything back at once.</summary>
public class RetrievableGenericPool<T> : GenericPool<T>
{
    private readonly List<T> _unpooled = [];

    public RetrievableGenericPool(Func<T>? createFunc, Action<T>? dePoolAction, Action<T>? poolAction, int initialCapacity)
        : base(createFunc, dePoolAction, poolAction, initialCapacity)
    {
        Unpooled = _unpooled.AsReadOnly();
    }

    /// <summary>The instances handed out, in the order in which they were taken.</summary>
    public ReadOnlyCollection<T> Unpooled { get; }

    /// <summary>Returns every instance handed out, from the last to the first when reversed.</summary>
    public void RetrieveAll(bool reverseLoop)
    {
        using var snapshot = ListPool.GetCopy(_unpooled);
        if (reverseLoop)
        {
            snapshot.Reverse();
        }

        foreach (var instance in snapshot)
        {
            if (instance != null)
            {
                Pool(instance);
            }
        }
    }

    protected override void OnGet(T instance, bool newInstance) => _unpooled.Add(instance);

    protected override void OnPool(T pooled) => _unpooled.Remove(pooled);
}
