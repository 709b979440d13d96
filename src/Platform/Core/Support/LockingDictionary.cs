using System.Diagnostics.CodeAnalysis;
using Ombrel.Inklet;

namespace Ombrel.Support;

/// <summary>
/// A map for any number of threads. Its keys can be scanned again and again without allocating: they are copied
/// anew only after a change.
/// </summary>
public class LockingDictionary<TKey, TValue>(ILogger? parentLogger)
    where TKey : notnull
{
    private const int InitialCapacity = 20;

    protected readonly ILogger? ParentLogger = parentLogger;
    protected readonly Dictionary<TKey, TValue> Dictionary = new(InitialCapacity);

    /// <summary>Guards everything here. It may be taken again by its holder, to make several operations one.</summary>
    protected readonly Lock Lock = new();

    private TKey[] _keys = new TKey[InitialCapacity];
    private bool _dirty;

    public virtual int Count
    {
        get
        {
            lock (Lock)
            {
                return Dictionary.Count;
            }
        }
    }

    public virtual bool IsEmpty => Count == 0;

    public void Set(TKey key, TValue value)
    {
        lock (Lock)
        {
            Dictionary[key] = value;
            _dirty = true;
        }
    }

    public virtual bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        lock (Lock)
        {
            return Dictionary.TryGetValue(key, out value);
        }
    }

    public virtual void Remove(TKey key)
    {
        lock (Lock)
        {
            _dirty |= Dictionary.Remove(key);
        }
    }

    public virtual bool TryRemove(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        lock (Lock)
        {
            var removed = Dictionary.Remove(key, out value);
            _dirty |= removed;
            return removed;
        }
    }

    public virtual void Clear()
    {
        lock (Lock)
        {
            Array.Clear(_keys);
            Dictionary.Clear();
            _dirty = true;
        }
    }

    /// <summary>Copies at most <paramref name="size"/> keys to the caller's array. False when there are none.</summary>
    public bool TryGetKeys(ref TKey[] keys, int size, out int length)
    {
        ArgumentNullException.ThrowIfNull(keys);
        Array.Clear(keys, 0, size);
        lock (Lock)
        {
            length = Math.Min(Dictionary.Count, size);
            if (Dictionary.Count == 0)
            {
                return false;
            }

            RefreshKeys();
            Array.Copy(_keys, keys, length);
            return true;
        }
    }

    private void RefreshKeys()
    {
        if (!_dirty)
        {
            return;
        }

        if (_keys.Length < Dictionary.Count)
        {
            _keys = new TKey[Dictionary.Count];
        }

        Dictionary.Keys.CopyTo(_keys, 0);
        _dirty = false;
    }
}
