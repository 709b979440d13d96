using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>Readers of loosely typed maps from the game server. A missing or absent value reads as empty, one of a wrong kind is an error.</summary>
public static class DataUtil
{
    public static GameServerMap? GetDict(string key, GameServerMap dict) => (GameServerMap?)dict.GetValueOrDefault(key);

    public static List<GameServerMap?> GetDictList(string key, GameServerMap dict) => GetList<GameServerMap>(dict, key);

    public static List<List<GameServerMap?>> GetListOfLists(string key, GameServerMap dict) =>
        ReadSequence(dict.GetValueOrDefault(key)).Select(static inner => ReadSequence(inner).Cast<GameServerMap?>().ToList()).ToList();

    public static List<T?> GetList<T>(GameServerMap dict, string key) =>
        ReadSequence(dict.GetValueOrDefault(key)).Cast<T?>().ToList();

    /// <summary>A boxed whole number of 32 or 64 bits; 0 for anything else.</summary>
    public static long UnboxToLong(object? obj) => obj switch
    {
        long number => number,
        int number => number,
        _ => 0,
    };

    /// <summary>Whether both hold the same pairs, or both are absent.</summary>
    public static bool CompareDictionaries<TKey, TValue>(
        IReadOnlyDictionary<TKey, TValue>? dict1, IReadOnlyDictionary<TKey, TValue>? dict2)
    {
        if (dict1 == null || dict2 == null)
        {
            return dict1 == dict2;
        }

        return dict1.Count == dict2.Count && dict1.All(pair =>
            dict2.TryGetValue(pair.Key, out var value) && EqualityComparer<TValue>.Default.Equals(pair.Value, value));
    }

    private static IEnumerable<object?> ReadSequence(object? value) =>
        value == null ? [] : ((System.Collections.IEnumerable)value).Cast<object?>();
}
