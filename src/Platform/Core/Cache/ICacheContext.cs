/*
 * Carries extra values by string key from a caller to the cache observers, with a ready
 * implementation over a dictionary that several threads can share.
 */
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;

namespace OmbrelNet.Framework;

/// <summary>Things that callers hand through to the observers.</summary>
public interface ICacheContext
{
    bool TryGet(string key, [MaybeNullWhen(false)] out object value);

    void Set(string key, object value);

    bool TryRemove(string key);
}

public sealed class BasicCacheContext : ICacheContext
{
    private readonly ConcurrentDictionary<string, object> _values = new();

    public bool TryGet(string key, [MaybeNullWhen(false)] out object value) => _values.TryGetValue(key, out value);

    /// <summary>
    /// A second Set for the same key replaces the first value.
    /// </summary>
    public void Set(string key, object value) => _values[key] = value;

    public bool TryRemove(string key) => _values.TryRemove(key, out _);
}
