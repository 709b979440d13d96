using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>
/// Finds words with a slip: one letter too many, too few or wrong, or two exchanged. The texts themselves are all that is known of a language.
/// A word that no other text has is a slip if it looks odd beside all others, and one that is close to it is frequent or often has the same neighbours.
/// </summary>
internal sealed partial class Misspellings
{
    private const int ShortestWord = 3;

    /// <summary>Above it nearly no word is right. Those that are stand in a list.</summary>
    private const double MostDoubt = 8;

    private const string Edge = "";

    private readonly Dictionary<string, int> _uses;
    private readonly Dictionary<(string First, string Second), int> _pairs;
    private readonly Dictionary<string, int> _followers;
    private readonly int _all;
    private readonly LetterHabits _habits;
    private readonly ILookup<string, string> _shortened;

    private Misspellings(IReadOnlyCollection<string> texts)
    {
        var spoken = texts.Select(static text => SpokenIn(text).ConvertAll(Simplify)).ToList();
        _uses = spoken.SelectMany(static words => words).CountBy(static word => word).ToDictionary();
        _pairs = spoken.SelectMany(static words => words.Zip(words.Skip(1))).CountBy(static pair => pair).ToDictionary();
        _followers = _pairs.Keys.CountBy(static pair => pair.First).ToDictionary();
        _all = _uses.Values.Sum();
        var words = _uses.Keys.Where(static word => word != Edge).ToList();
        _habits = new(words);
        _shortened = words.SelectMany(static word => Shorten(word).Select(shorter => (shorter, word))).ToLookup(static pair => pair.shorter, static pair => pair.word);
    }

    /// <param name="known">Further texts in the same language, which are not looked through.</param>
    /// <param name="right">Words that look like a slip and are none.</param>
    public static IEnumerable<(string Key, string Word, string Meant)> Find(IReadOnlyCollection<(string Key, string Text)> texts, IEnumerable<string> known, IReadOnlySet<string> right)
    {
        var language = new Misspellings([.. texts.Select(static text => text.Text), .. known]);
        return
            from text in texts
            let spoken = SpokenIn(text.Text)
            let words = spoken.ConvertAll(Simplify)
            from at in Enumerable.Range(1, words.Count - 2)
            where words[at].Length >= ShortestWord && language._uses[words[at]] == 1 && !right.Contains(words[at])
            let meant = language.FindMeant(words[at - 1], words[at], words[at + 1])
            where meant is not null
            select (text.Key, spoken[at], meant);
    }

    public static string Tell(string place, string word, string meant) =>
        $"Only \"{place}\" has the word \"{word}\". Is \"{meant}\" meant? If not, write the word into content/spelling.txt.";

    private string? FindMeant(string before, string word, string after)
    {
        var close = Shorten(word).SelectMany(shorter => _shortened[shorter]).Distinct().Where(other => other != word)
            .Select(other => (Word: other, Doubt: LikelihoodOf(before, other, after) - RarityOfSlip(word, other))).ToList();
        var (meant, doubt) = close.Count == 0 ? default : close.MaxBy(static other => other.Doubt);
        return meant is not null && doubt + _habits.OddityOf(word) > MostDoubt ? meant : null;
    }

    /// <summary>The logarithm of how likely a word stands between these two.</summary>
    private double LikelihoodOf(string before, string word, string after) => Math.Log(ShareOf(before, word) * ShareOf(word, after) * _all / _uses[after]);

    /// <summary>How often the second word follows the first. Behind those that many different ones follow, any frequent one may come.</summary>
    private double ShareOf(string first, string second)
    {
        var different = _followers.GetValueOrDefault(first);
        return (_pairs.GetValueOrDefault((first, second)) + ((double)different * _uses[second] / _all)) / (_uses[first] + different);
    }

    /// <summary>Exchanged and doubled letters are frequent slips. Words that differ in their last letter are often two forms of one.</summary>
    private static double RarityOfSlip(string word, string meant)
    {
        var same = word.AsSpan().CommonPrefixLength(meant);
        var (rest, other) = (word[same..], meant[same..]);
        var end = 0;
        while (end < Math.Min(rest.Length, other.Length) && rest[^(end + 1)] == other[^(end + 1)])
        {
            end++;
        }

        (rest, other) = (rest[..^end], other[..^end]);
        var doubled = same > 0 && rest + other == $"{word[same - 1]}";
        return (rest.Length, other.Length) switch
        {
            (2, 2) when rest[0] == other[1] && rest[1] == other[0] => 1,
            (1, 0) or (0, 1) when doubled => 1 + AtEnd(),
            (1, 0) => 2.5 + AtEnd(),
            (0, 1) => 1.5 + AtEnd(),
            (1, 1) => 3.5 + AtEnd(),
            _ => double.PositiveInfinity,
        };

        double AtEnd() => end == 0 ? 2 : 0;
    }

    /// <summary>The word, and what is left of it without one of its letters. Two words with a slip between them have one of these in common.</summary>
    private static IEnumerable<string> Shorten(string word) => Enumerable.Range(0, word.Length).Select(at => word.Remove(at, 1)).Append(word);

    private static List<string> SpokenIn(string text) =>
        [Edge, .. Spoken().Matches(Mark().Replace(text, " ")).Select(static word => word.Value), Edge];

    internal static string Simplify(string word) => word.ToLowerInvariant().Replace('’', '\'');

    /// <summary>With what follows an apostrophe, as in "hadn't".</summary>
    [GeneratedRegex(@"\p{L}+(['’]\p{L}+)*")]
    private static partial Regex Spoken();

    [GeneratedRegex(@"<[^>]*>|\[\w+\]|\$?\{\w+\}")]
    private static partial Regex Mark();
}
