using System.Collections;

namespace Ombrel.Support;

/// <summary>An array that never changes, compared by its elements.</summary>
public sealed class ReadOnlyArray<T> : IReadOnlyList<T>, IEquatable<ReadOnlyArray<T>>, IComparable<ReadOnlyArray<T>>, IComparable
{
    private const int HashedElements = 8;

    private readonly T[] _data;

    public ReadOnlyArray(T[] data, bool copy)
    {
        ArgumentNullException.ThrowIfNull(data);
        _data = copy ? [.. data] : data;
    }

    public int Count => _data.Length;

    public T this[int index] => _data[index];

    /// <summary>Takes the array over without copying it: nobody may change it any more.</summary>
    public static ReadOnlyArray<T> UnsafeCreate(T[] data) => new(data, copy: false);

    /// <summary>The array itself: for reading only.</summary>
    public T[] UnsafeGetData() => _data;

    public bool Equals(ReadOnlyArray<T>? other) => other is not null && _data.AsSpan().SequenceEqual(other._data);

    public override bool Equals(object? obj) => Equals(obj as ReadOnlyArray<T>);

    /// <summary>The last elements are enough to tell most arrays apart.</summary>
    public override int GetHashCode()
    {
        var hash = 0;
        foreach (var element in _data.AsSpan(Math.Max(0, _data.Length - HashedElements)))
        {
            hash = (element?.GetHashCode() ?? 0) ^ unchecked(hash * 33);
        }

        return hash;
    }

    public int CompareTo(ReadOnlyArray<T>? other)
    {
        if (other is null)
        {
            return 1;
        }

        for (var index = 0; index < Math.Min(Count, other.Count); index++)
        {
            var order = Comparer<T>.Default.Compare(_data[index], other._data[index]);
            if (order != 0)
            {
                return order;
            }
        }

        return Count.CompareTo(other.Count);
    }

    public int CompareTo(object? obj) => obj is null or ReadOnlyArray<T>
        ? CompareTo(obj as ReadOnlyArray<T>)
        : throw new ArgumentException(null, nameof(obj));

    public IEnumerator<T> GetEnumerator() => ((IEnumerable<T>)_data).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
