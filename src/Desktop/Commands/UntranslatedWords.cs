using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds single words that were left as they are in the original. Others, such as "Arena", are the same in all languages.</summary>
internal static partial class UntranslatedWords
{
    /// <summary>Of other texts with the word that do without it in the translation.</summary>
    private const int FewestTranslated = 2;

    public static IEnumerable<string> Find(IReadOnlyDictionary<string, string> original, IReadOnlyDictionary<string, string> translation)
    {
        var texts = (
            from text in original
            from word in WordsOf(text.Value)
            select (Word: word, text.Key)).ToLookup(static text => text.Word, static text => text.Key);
        return
            from text in original
            where translation.GetValueOrDefault(text.Key) == text.Value
            let words = WordsOf(text.Value)
            where words.Count == 1
            let others = texts[words.Single()].Where(key => key != text.Key && translation.ContainsKey(key) && translation[key] != original[key]).ToList()
            where others.Count >= FewestTranslated && !others.Exists(key => translation[key].Contains(words.Single(), StringComparison.OrdinalIgnoreCase))
            select text.Key;
    }

    private static HashSet<string> WordsOf(string text) => [.. Word().Matches(text).Select(static word => word.Value.ToLowerInvariant())];

    /// <summary>What is read aloud, and not what stands in a mark such as "&lt;sprite=1&gt;".</summary>
    [GeneratedRegex(@"(?<![<\[{/\w=])\p{L}{2,}(?![\w=>\]}])")]
    private static partial Regex Word();
}
