using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds texts that still have the old name of a dragon, because another language names who is meant.</summary>
internal static partial class ForgottenNames
{
    private const string Name = "dragon_name_";

    /// <returns>Each text with the word that nobody else knows, and what the dragon is called.</returns>
    public static IEnumerable<(string Key, string Called, string Name)> Find(IReadOnlyDictionary<string, string> texts, IReadOnlyDictionary<string, string> inAnotherLanguage)
    {
        var uses = texts.Values.SelectMany(WordsOf).CountBy(static word => word).ToDictionary();
        var dragons = texts.Where(text => text.Key.StartsWith(Name, StringComparison.Ordinal) && inAnotherLanguage.ContainsKey(text.Key)).Select(name => (Here: name.Value, There: inAnotherLanguage[name.Key])).ToList();
        return
            from text in texts
            where !text.Key.StartsWith(Name, StringComparison.Ordinal)
            let other = inAnotherLanguage.GetValueOrDefault(text.Key, "")
            let unknown = WithinSentence().Matches(text.Value).Select(static word => word.Value).FirstOrDefault(word => uses[word] == 1 && !uses.ContainsKey(word.ToLowerInvariant()) && !other.Contains(word))
            where unknown is not null
            let named = WordsOf(other)
            let dragon = dragons.Find(dragon => named.Contains(dragon.There) && !text.Value.Contains(dragon.Here))
            where dragon.Here is not null
            select (text.Key, unknown, dragon.Here);
    }

    private static HashSet<string> WordsOf(string text) => [.. Word().Matches(text).Select(static word => word.Value)];

    [GeneratedRegex(@"\p{L}+")]
    private static partial Regex Word();

    /// <summary>A capital that doesn't begin a sentence.</summary>
    [GeneratedRegex(@"(?<=[\p{Ll},:] )\p{Lu}\p{L}{2,}")]
    private static partial Regex WithinSentence();
}
