using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds texts that were copied and then changed in one language only: there they say the same, and in the other one something else.</summary>
internal static partial class CopiedTexts
{
    /// <summary>Below it two texts may well have one translation.</summary>
    private const int FewestWords = 4;

    /// <summary>Of the words that two ways to say the same have in common.</summary>
    private const double LeastShare = 0.3;

    /// <returns>Each copy with what it says the same as.</returns>
    public static IEnumerable<(string Key, string Model)> Find(IReadOnlyDictionary<string, string> texts, IReadOnlyDictionary<string, string> inAnotherLanguage) =>
        from alike in texts.GroupBy(static text => text.Value, static text => text.Key)
        where alike.Skip(1).Any() && WordsOf(alike.Key).Count >= FewestWords
        let model = alike.First()
        from key in alike.Skip(1)
        where inAnotherLanguage.ContainsKey(model) && inAnotherLanguage.ContainsKey(key) && !IsAlike(inAnotherLanguage[model], inAnotherLanguage[key])
        select (key, model);

    private static bool IsAlike(string text, string other)
    {
        var (words, others) = (WordsOf(text), WordsOf(other));
        return words.Intersect(others).Count() >= LeastShare * Math.Min(words.Count, others.Count);
    }

    private static HashSet<string> WordsOf(string text) => [.. Word().Matches(text).Select(static word => word.Value.ToLowerInvariant())];

    [GeneratedRegex(@"\p{L}{2,}")]
    private static partial Regex Word();
}
