namespace Kelvar;

/// <summary>Lets a sorted container keep equal keys side by side, ascending. It finds nothing by key then.</summary>
public sealed class DuplicateKeyComparer<TKey> : IComparer<TKey> where TKey : IComparable<TKey>
{
    public int Compare(TKey? x, TKey? y) => Comparer<TKey>.Default.Compare(x, y) is var order and not 0 ? order : 1;
}

/// <summary>A <see cref="DuplicateKeyComparer{TKey}"/> for descending order.</summary>
public sealed class InvertedDuplicateKeyComparer<TKey> : IComparer<TKey> where TKey : IComparable<TKey>
{
    public int Compare(TKey? x, TKey? y) => Comparer<TKey>.Default.Compare(y, x) is var order and not 0 ? order : -1;
}
