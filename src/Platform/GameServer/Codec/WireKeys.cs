using System.Collections.Concurrent;
using Ombrel.Polyfill;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// The keys of all records used so far, so that reading them again allocates nothing. Only our own records add to it:
/// what a peer sends cannot make it grow.
/// </summary>
internal static class WireKeys
{
    private const int LongestShared = 32;

    private static readonly ConcurrentDictionary<string, string> Known = new(StringComparer.Ordinal);
    private static readonly ConcurrentDictionary<string, string>.AlternateLookup<ReadOnlySpan<char>> ByCharacters =
        Known.GetAlternateLookup<ReadOnlySpan<char>>();

    public static void Add(string key) => Known.TryAdd(key, key);

    public static string ToText(ReadOnlySpan<byte> utf8)
    {
        if (utf8.Length <= LongestShared)
        {
            Span<char> characters = stackalloc char[LongestShared];
            var length = EncodingPolyfill.UTF8NoBom.GetChars(utf8, characters);
            if (ByCharacters.TryGetValue(characters[..length], out var key))
            {
                return key;
            }
        }

        return EncodingPolyfill.UTF8NoBom.GetString(utf8);
    }
}
