namespace OmbrelNet.Framework;

/// <summary>Loosely typed content: texts with values of any kind, in the order in which they were added.</summary>
public class Map : Dictionary<string, object?>, ICollection<KeyValuePair<string, object?>>
{
    public Map()
    {
    }

    public Map(Map other)
        : base(other)
    {
    }

    internal Map(int capacity)
        : base(capacity)
    {
    }

    /// <summary>Gives the value under the key, which must be of exactly this kind: numbers are not widened.</summary>
    public bool TryGetValue<T>(string key, out T? value)
    {
        value = default;
        if (!TryGetValue(key, out var stored))
        {
            return false;
        }

        if (stored != null || value is not null)
        {
            value = stored is T typed
                ? typed
                : throw new InvalidCastException($"\"{key}\" holds {stored?.GetType().Name ?? "nothing"}, not {typeof(T).Name}.");
        }

        return true;
    }

    /// <summary>Removes the pair's key, whatever value it has.</summary>
    public bool Remove(KeyValuePair<string, object?> pair) => Remove(pair.Key);
}
