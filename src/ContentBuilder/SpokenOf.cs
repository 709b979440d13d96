using System.Text.RegularExpressions;

namespace Kelvar.ContentBuilder;

/// <summary>Finds the line that a mistake speaks of: the one with the most of its names and numbers.</summary>
public static partial class SpokenOf
{
    private const int ForValue = 4;
    private const int ForQuoted = 3;
    private const int ForOthers = 2;
    private const int ForField = 1;

    /// <summary>The line within the entry that begins at this one. It is the first when no other is spoken of.</summary>
    public static int FindLine(string text, int start, string mistake)
    {
        var lines = text.Split('\n');
        var end = Array.FindIndex(lines, start, line => line.Trim().Length > 0 && IndentOf(line) <= IndentOf(lines[start - 1]));
        var words = WordsOf(mistake).Where(word => !Holds(lines[start - 1], word.Key));
        return start + FindBest(lines[(start - 1)..(end < 0 ? lines.Length : end)], words).Index;
    }

    /// <summary>The line of a whole text, and how much of the mistake stands there.</summary>
    public static (int Line, int Score) FindBest(string text, string mistake)
    {
        // Of a field with many values, such as the levels at which features open, the line of the value stands below its name.
        var lines = text.Split('\n');
        var fields = Field().Matches(mistake).Select(field => Array.FindAll([.. Enumerable.Range(0, lines.Length)], line => lines[line].TrimStart() == $"{Spell(field.Value)}:")).LastOrDefault(static places => places.Length == 1);
        if (fields is [var place])
        {
            return (FindLine(text, place + 1, mistake), ForField);
        }

        var (index, score) = FindBest(lines, WordsOf(mistake));
        return (FindLine(text, index + 1, mistake), score);
    }

    /// <summary>Whether a text holds a name or number as a whole.</summary>
    public static bool Holds(string line, string word)
    {
        for (var at = line.IndexOf(word, StringComparison.Ordinal); at >= 0; at = line.IndexOf(word, at + 1, StringComparison.Ordinal))
        {
            if ((at == 0 || !IsOfWord(line[at - 1])) && (at + word.Length == line.Length || !IsOfWord(line[at + word.Length])))
            {
                return true;
            }
        }

        return false;
    }

    private static (int Index, int Score) FindBest(string[] lines, IEnumerable<KeyValuePair<string, int>> words)
    {
        var sought = words.ToList();
        var found = lines.Select((line, index) => (Index: index, Score: sought.Sum(word => Holds(line, word.Key) ? word.Value : 0))).ToList();

        // Of two that are alike, the second was copied.
        var best = found.Max(static line => line.Score);
        return best == 0 ? default : found.FindLast(line => line.Score == best);
    }

    private static Dictionary<string, int> WordsOf(string mistake)
    {
        var words = new Dictionary<string, int>();
        void Add(IEnumerable<string> found, int weight) => found.ToList().ForEach(word => words.TryAdd(word, weight));
        Add(Quoted().Matches(mistake).Select(static match => match.Groups[1].Value), ForQuoted);
        Add(Value().Matches(mistake).Select(static match => $"{Spell(match.Groups[1].Value)}: {match.Groups[2].Value}"), ForValue);
        Add(Field().Matches(mistake).Select(static match => Spell(match.Value)), ForField);
        Add(Other().Matches(mistake).Select(static match => match.Value), ForOthers);
        return words;
    }

    /// <summary>A field as it is written in the files.</summary>
    private static string Spell(string field) => char.ToLowerInvariant(field[0]) + field[1..];

    private static int IndentOf(string line) => line.Length - line.TrimStart().Length;

    private static bool IsOfWord(char letter) => char.IsLetterOrDigit(letter) || letter is '_' or '.';

    [GeneratedRegex("\"([^\"]+)\"")]
    private static partial Regex Quoted();

    /// <summary>As in "Its energyCost is 5" or "EnergyConfigData.FillRate must be 30 or more, not 3".</summary>
    [GeneratedRegex(@"(\w+) (?:is|must be [^,]+, not) (-?[\d.]*\d)")]
    private static partial Regex Value();

    /// <summary>As in "Offer.PurchaseLimit".</summary>
    [GeneratedRegex(@"(?<=[a-z]\.)[A-Z]\w+")]
    private static partial Regex Field();

    /// <summary>Ids, and numbers of two digits or more.</summary>
    [GeneratedRegex(@"\b[a-zA-Z]+_\w+|-?\d[\d.]*\d")]
    private static partial Regex Other();
}
