using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Knows texts that stand in the place of another language by the words that only one of the two has.</summary>
internal static partial class ForeignTexts
{
    /// <summary>The keys of texts that have changed places with their translations.</summary>
    public static IEnumerable<string> FindExchanged(IReadOnlyDictionary<string, string> texts, IReadOnlyDictionary<string, string> translations)
    {
        var (uses, usesThere) = (CountWords(texts.Values), CountWords(translations.Values));
        foreach (var (key, text) in texts.Where(text => translations.ContainsKey(text.Key)))
        {
            // What only these two texts say tells nothing of their languages.
            var (words, wordsThere) = (WordsOf(text), WordsOf(translations[key]));
            bool IsKnown(string word) => uses.GetValueOrDefault(word) > (words.Contains(word) ? 1 : 0);
            bool IsKnownThere(string word) => usesThere.GetValueOrDefault(word) > (wordsThere.Contains(word) ? 1 : 0);
            if (IsForeign(words, IsKnown, IsKnownThere) && IsForeign(wordsThere, IsKnownThere, IsKnown))
            {
                yield return key;
            }
        }
    }

    /// <summary>Whether a text is in the other language, of which many texts are known as of its own.</summary>
    public static bool IsForeign(string text, IReadOnlySet<string> ownWords, IReadOnlySet<string> otherWords) => IsForeign(WordsOf(text), ownWords.Contains, otherWords.Contains);

    public static HashSet<string> WordsOf(string text) => [.. Word().Matches(Mark().Replace(text, " ")).Select(static word => word.Value.ToLowerInvariant())];

    private static bool IsForeign(HashSet<string> words, Func<string, bool> isOwn, Func<string, bool> isOther) =>
        words.Any(word => isOther(word) && !isOwn(word)) && !words.Any(word => isOwn(word) && !isOther(word));

    private static Dictionary<string, int> CountWords(IEnumerable<string> texts) => texts.SelectMany(WordsOf).CountBy(static word => word).ToDictionary();

    [GeneratedRegex(@"\p{L}{2,}")]
    private static partial Regex Word();

    [GeneratedRegex(@"<[^>]*>|\[\w+\]|\$?\{\w+\}")]
    private static partial Regex Mark();
}
