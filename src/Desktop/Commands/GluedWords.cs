using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds English words that are two frequent ones without the space between them. German makes words of its own like that.</summary>
internal static partial class GluedWords
{
    private const int FewestUses = 20;
    private const int ShortestPart = 2;
    private const int FewestLetters = 6;

    /// <param name="right">Words that look like two and are one.</param>
    /// <returns>Each text with the word, and the two that are meant.</returns>
    public static IEnumerable<(string Key, string Word, string Meant)> Find(IReadOnlyDictionary<string, string> texts, IReadOnlySet<string> right)
    {
        var uses = texts.Values.SelectMany(WordsIn).CountBy(static word => word).ToDictionary();
        return
            from text in texts
            from word in WordsIn(text.Value)
            where word.Length >= FewestLetters && uses[word] == 1 && !right.Contains(word)
            from at in Enumerable.Range(ShortestPart, word.Length - (2 * ShortestPart) + 1)
            where uses.GetValueOrDefault(word[..at]) >= FewestUses && uses.GetValueOrDefault(word[at..]) >= FewestUses
            select (text.Key, word, $"{word[..at]} {word[at..]}");
    }

    private static IEnumerable<string> WordsIn(string text) => Word().Matches(text).Select(static word => Misspellings.Simplify(word.Value));

    /// <summary>What stands in no mark.</summary>
    [GeneratedRegex(@"(?<![<\[{/\w=])\p{L}+(?![\w=>\]}])")]
    private static partial Regex Word();
}
