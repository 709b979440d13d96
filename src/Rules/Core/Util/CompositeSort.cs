namespace Kelvar;

/// <summary>One ordering made of several: the first that tells two items apart decides.</summary>
public sealed class CompositeSort<T>
{
    private readonly IReadOnlyList<Comparison<T>> _comparisons;

    public CompositeSort(IReadOnlyList<Comparison<T>> comparisons)
    {
        _comparisons = comparisons;
        Sort = ExecuteSort;
    }

    public Comparison<T> Sort { get; }

    private int ExecuteSort(T l, T r)
    {
        foreach (var comparison in _comparisons)
        {
            if (comparison(l, r) is var order and not 0)
            {
                return order;
            }
        }

        return 0;
    }
}
