using System.Collections;

namespace OmbrelNet.Telemetry;

/// <summary>
/// The attributes of one span, the latest first. Reading takes no lock: entries are only ever added in front, and a
/// value is replaced as a whole.
/// </summary>
public sealed class AttributeCollection : IEnumerable<KeyValuePair<AttributeKey, object?>>
{
    private readonly Lock _lock = new();
    private volatile Node? _first;
    private volatile int _size;

    public int Count => _size;

    public bool TryGet(AttributeKey key, out object? value)
    {
        var node = Find(key);
        value = node?.Value;
        return node is not null;
    }

    public bool TryAdd(AttributeKey key, object? value)
    {
        lock (_lock)
        {
            if (Find(key) is not null)
            {
                return false;
            }

            Add(key, value);
            return true;
        }
    }

    public void Set(AttributeKey key, object? value)
    {
        lock (_lock)
        {
            if (Find(key) is { } node)
            {
                node.Value = value;
            }
            else
            {
                Add(key, value);
            }
        }
    }

    /// <summary>Replaces the value only when it is still the one to compare with.</summary>
    public bool TryUpdate(AttributeKey key, object? newValue, object? comparisonValue)
    {
        lock (_lock)
        {
            if (Find(key) is not { } node || !Equals(node.Value, comparisonValue))
            {
                return false;
            }

            node.Value = newValue;
            return true;
        }
    }

    public IEnumerator<KeyValuePair<AttributeKey, object?>> GetEnumerator()
    {
        for (var node = _first; node is not null; node = node.Next)
        {
            yield return new(node.Key, node.Value);
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void Add(AttributeKey key, object? value)
    {
        _first = new Node(key, value, _first);
        _size++;
    }

    private Node? Find(AttributeKey key)
    {
        var node = _first;
        while (node is not null && node.Key != key)
        {
            node = node.Next;
        }

        return node;
    }

    private sealed class Node(AttributeKey key, object? value, Node? next)
    {
        public readonly AttributeKey Key = key;
        public readonly Node? Next = next;
        public volatile object? Value = value;
    }
}
