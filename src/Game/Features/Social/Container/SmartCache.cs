using System.Diagnostics.CodeAnalysis;

namespace Social;

/// <summary>Keeps a limited number of values. When it is full, the one goes that was asked for least often.</summary>
public sealed class SmartCache<TKey, TValue> where TKey : notnull
{
    private readonly Dictionary<TKey, (TValue Value, int Hits)> _dataCache;

    /// <summary>The keys by their number of hits. Only numbers that some key has are there.</summary>
    private readonly SortedDictionary<int, HashSet<TKey>> _hitCount = [];
    private readonly int _capacity;

    public SmartCache(int capacity)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(capacity, 1);
        (_capacity, _dataCache) = (capacity, new(capacity));
    }

    /// <summary>A key that is there already keeps its value.</summary>
    public void Add(TKey key, TValue value)
    {
        if (!_dataCache.ContainsKey(key))
        {
            CleanCache(_dataCache.Count + 1 - _capacity);
            Store(key, value, 0);
        }
    }

    public void AddRange(IEnumerable<KeyValuePair<TKey, TValue>> pairs)
    {
        foreach (var (key, value) in pairs)
        {
            Add(key, value);
        }
    }

    /// <summary>Counts as a hit.</summary>
    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        var isThere = _dataCache.TryGetValue(key, out var entry);
        value = entry.Value;
        if (isThere)
        {
            Uncount(key, entry.Hits);
            Store(key, entry.Value, entry.Hits + 1);
        }

        return isThere;
    }

    /// <summary>The first value that fits, which counts as a hit.</summary>
    public TValue? Find(Func<TKey, TValue, bool> predicate)
    {
        foreach (var (key, entry) in _dataCache)
        {
            if (predicate(key, entry.Value))
            {
                return TryGetValue(key, out var value) ? value : default;
            }
        }

        return default;
    }

    public IReadOnlyDictionary<TKey, (TValue Value, int Hits)> GetCacheData() => _dataCache;

    public List<TValue> GetEntries() => [.. _dataCache.Values.Select(static entry => entry.Value)];

    /// <summary>Drops that many entries, those with the fewest hits first.</summary>
    public void CleanCache(int itemCount)
    {
        for (; itemCount > 0 && _dataCache.Count > 0; itemCount--)
        {
            var (hits, keys) = _hitCount.First();
            var key = keys.First();
            Uncount(key, hits);
            _dataCache.Remove(key);
        }
    }

    private void Store(TKey key, TValue value, int hits)
    {
        _dataCache[key] = (value, hits);
        _hitCount.TryAdd(hits, []);
        _hitCount[hits].Add(key);
    }

    private void Uncount(TKey key, int hits)
    {
        _hitCount[hits].Remove(key);
        if (_hitCount[hits].Count == 0)
        {
            _hitCount.Remove(hits);
        }
    }
}
