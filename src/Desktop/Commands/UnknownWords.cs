using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds names that no other text has.</summary>
internal static partial class UnknownWords
{
    /// <summary>Titles have capitals everywhere.</summary>
    private const int LongestTitle = 4;

    private static readonly HashSet<string> Dates = [.. CultureInfo.InvariantCulture.DateTimeFormat.MonthNames, .. CultureInfo.InvariantCulture.DateTimeFormat.DayNames];

    /// <summary>Names of which no title, sign or other text knows, and the translation neither: somebody who has been renamed is still called so.</summary>
    public static IEnumerable<(string Key, string Name)> FindNames(IReadOnlyDictionary<string, string> texts, IReadOnlyDictionary<string, string> translation)
    {
        var uses = texts.Values.SelectMany(WordsOf).CountBy(static word => word).ToDictionary();
        return
            from text in texts
            where WordsOf(text.Value).Skip(LongestTitle).Any() && TextCheck.EndsSentence(text.Value)
            from Match name in Name().Matches(text.Value)
            where uses[name.Value] == 1 && !uses.ContainsKey(name.Value.ToLowerInvariant()) && !IsPlural(name.Value, uses) && !Dates.Contains(name.Value)
                && translation.TryGetValue(text.Key, out var translated) && !translated.Contains(name.Value)
            select (text.Key, name.Value);
    }

    /// <summary>As "Tuesdays" and "Ramhorns".</summary>
    private static bool IsPlural(string word, Dictionary<string, int> uses) => word[^1] == 's' && (uses.ContainsKey(word[..^1]) || Dates.Contains(word[..^1]));

    private static IEnumerable<string> WordsOf(string text) => Word().Matches(Mark().Replace(text, " ")).Select(static word => word.Value);

    [GeneratedRegex(@"\p{L}+")]
    private static partial Regex Word();

    [GeneratedRegex(@"<[^>]*>|\[\w+\]|\$?\{\w+\}")]
    private static partial Regex Mark();

    /// <summary>One within a sentence, and no title before another name, as in "Mister Frostfather".</summary>
    [GeneratedRegex(@"(?<=[\p{Ll},:] )\p{Lu}\p{Ll}{2,}\b(?! \p{Lu})")]
    private static partial Regex Name();
}
