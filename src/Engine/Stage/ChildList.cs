namespace Kelvar.Engine;

/// <summary>
/// The children of one transform, back to front. A loop over them sees those that were there when it began,
/// so it may destroy or move them on the way.
/// </summary>
public sealed class ChildList
{
    private RectTransform[] _items = [];
    private bool _seen;

    public int Count { get; private set; }

    public RectTransform this[int index] =>
        index < Count ? _items[index] : throw new ArgumentOutOfRangeException(nameof(index), $"There are {Count} children, no number {index}.");

    public Enumerator GetEnumerator()
    {
        _seen = true;
        return new Enumerator(_items, Count);
    }

    internal int IndexOf(Transform child) => Array.IndexOf(_items, child, 0, Count);

    internal void Insert(int index, RectTransform child)
    {
        MakeRoom();
        Array.Copy(_items, index, _items, index + 1, Count - index);
        _items[index] = child;
        Count++;
    }

    internal void RemoveAt(int index)
    {
        if (_seen)
        {
            Renew(_items.Length);
        }

        Count--;
        Array.Copy(_items, index + 1, _items, index, Count - index);
        _items[Count] = null!;
    }

    private void MakeRoom()
    {
        if (_seen || Count == _items.Length)
        {
            Renew(Count == _items.Length ? Math.Max(4, Count * 2) : _items.Length);
        }
    }

    /// <summary>A loop may still be reading the old array.</summary>
    private void Renew(int length)
    {
        var items = new RectTransform[length];
        Array.Copy(_items, items, Count);
        _items = items;
        _seen = false;
    }

    public struct Enumerator(RectTransform[] items, int count)
    {
        private int _next;

        public RectTransform Current { get; private set; } = null!;

        public bool MoveNext()
        {
            if (_next >= count)
            {
                return false;
            }

            Current = items[_next++];
            return true;
        }
    }
}
