namespace Zodireru.Toolbox;

/// <summary>Look-ups and bulk changes of dictionaries.</summary>
public static class DictionaryExtensions
{
    /// <summary>The value of the key; an error that names the key when there is none.</summary>
    public static TValue Get<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, TKey key) where TKey : notnull =>
        dictionary.TryGetValue(key, out var value)
            ? value
            : throw new KeyNotFoundException($"The key '{key}' was not present in the dictionary");

    public static TValue GetValueOr<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, TKey key, TValue fallback)
        where TKey : notnull => dictionary.TryGetValue(key, out var value) ? value : fallback;

    /// <summary>Adds each pair; a key that is present already is an error.</summary>
    public static void AddRange<TKey, TValue>(
        this IDictionary<TKey, TValue> dictionary, IEnumerable<KeyValuePair<TKey, TValue>> toAdd)
    {
        foreach (var (key, value) in toAdd)
        {
            dictionary.Add(key, value);
        }
    }

    /// <summary>Adds each pair that the dictionary doesn't hold yet; a key with a different value is an error.</summary>
    public static void SafeAddRange<TKey, TValue>(
        this IDictionary<TKey, TValue> dictionary, IEnumerable<KeyValuePair<TKey, TValue>> toAdd)
    {
        foreach (var pair in toAdd)
        {
            if (!dictionary.Contains(pair))
            {
                dictionary.Add(pair);
            }
        }
    }

    /// <summary>Sets each pair, whether its key is new or not.</summary>
    public static void SetRange<TKey, TValue>(
        this IDictionary<TKey, TValue> dictionary, IEnumerable<KeyValuePair<TKey, TValue>> toSet)
    {
        foreach (var (key, value) in toSet)
        {
            dictionary[key] = value;
        }
    }
}
