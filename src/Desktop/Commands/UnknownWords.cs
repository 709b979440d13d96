using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds words that no other text has, where something speaks for a slip.</summary>
internal static partial class UnknownWords
{
    /// <summary>Below it many words become others when two letters are exchanged.</summary>
    private const int ShortestMisspelt = 6;
    private const int ShortestStrange = 4;
    private const int FewestUses = 3;
    private const int LettersInSequence = 3;
    private const string Letters = "abcdefghijklmnopqrstuvwxyzäöüß";

    /// <summary>Titles have capitals everywhere.</summary>
    private const int LongestTitle = 4;

    private static readonly HashSet<string> Dates = [.. CultureInfo.InvariantCulture.DateTimeFormat.MonthNames, .. CultureInfo.InvariantCulture.DateTimeFormat.DayNames];

    /// <summary>Words with two exchanged letters, a doubled one, a wrong one or one too few. Most of them have letters in a sequence that is in no other word.</summary>
    /// <param name="known">Further texts in the same language, which are not looked through.</param>
    public static IEnumerable<(string Key, string Word, string Meant)> FindMisspelt(string language, IReadOnlyCollection<(string Key, string Text)> texts, IEnumerable<string> known)
    {
        var uses = texts.Select(static text => text.Text).Concat(known).SelectMany(SpokenIn).CountBy(static word => word.ToLowerInvariant()).ToDictionary();
        var sequences = uses.Keys.SelectMany(SequencesOf).CountBy(static sequence => sequence).ToDictionary();
        return
            from text in texts
            from word in SpokenIn(text.Text)
            let small = word.ToLowerInvariant()
            where uses[small] == 1 && FindMeant(small) is not null
            select (text.Key, word, FindMeant(small)!);

        string? FindMeant(string word) => (word.Length < ShortestStrange ? 0 : SequencesOf(word).Count(sequence => sequences[sequence] == 1)) switch
        {
            // German has many pairs such as "bleiben" and "blieben".
            0 => language == TextCheck.Original && word.Length >= ShortestMisspelt ? Exchange(word).FirstOrDefault(other => uses.GetValueOrDefault(other) >= FewestUses) : null,
            1 => Exchange(word).Concat(Shorten(word)).FirstOrDefault(other => uses.GetValueOrDefault(other) >= FewestUses),
            2 => Exchange(word).Concat(Shorten(word)).Concat(Lengthen(word)).FirstOrDefault(uses.ContainsKey),
            _ => Exchange(word).Concat(Shorten(word)).Concat(Lengthen(word)).Concat(word.Length > ShortestStrange ? Mistype(word) : []).FirstOrDefault(uses.ContainsKey),
        };
    }

    private static IEnumerable<string> Exchange(string word) =>
        from at in Enumerable.Range(0, word.Length - 1)
        where word[at] != word[at + 1]
        select $"{word[..at]}{word[at + 1]}{word[at]}{word[(at + 2)..]}";

    private static IEnumerable<string> Shorten(string word) =>
        from at in Enumerable.Range(0, word.Length - 1)
        where word[at] == word[at + 1]
        select word.Remove(at, 1);

    private static IEnumerable<string> Lengthen(string word) =>
        from at in Enumerable.Range(0, word.Length + 1)
        from letter in Letters
        select word.Insert(at, $"{letter}");

    private static IEnumerable<string> Mistype(string word) =>
        from at in Enumerable.Range(0, word.Length)
        from letter in Letters
        where letter != word[at]
        select $"{word[..at]}{letter}{word[(at + 1)..]}";

    private static HashSet<string> SequencesOf(string word) => [.. Enumerable.Range(0, word.Length).Select(at => $" {word} ".Substring(at, LettersInSequence))];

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

    private static IEnumerable<string> SpokenIn(string text) => Spoken().Matches(Mark().Replace(text, " ")).Select(static word => word.Value);

    /// <summary>With what follows an apostrophe, as in "hadn't".</summary>
    [GeneratedRegex(@"\p{L}+(['’]\p{L}+)*")]
    private static partial Regex Spoken();

    [GeneratedRegex(@"\p{L}+")]
    private static partial Regex Word();

    [GeneratedRegex(@"<[^>]*>|\[\w+\]|\$?\{\w+\}")]
    private static partial Regex Mark();

    /// <summary>One within a sentence, and no title before another name, as in "Mister Frostfather".</summary>
    [GeneratedRegex(@"(?<=[\p{Ll},:] )\p{Lu}\p{Ll}{2,}\b(?! \p{Lu})")]
    private static partial Regex Name();
}
