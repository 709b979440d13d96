using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Finds numbers that are far above those of their neighbours: entries that stand side by side hold about as much of the same thing.</summary>
public static partial class NeighbourCheck
{
    private const int FewestNeighbours = 4;
    private const int MostTimesTheUsual = 8;
    private const int MostTimesTheNext = 4;

    /// <summary>What rises along its list may do so steeply.</summary>
    private const int MostTimesAtTheEnd = 10;

    /// <summary>Fields that say what the number beside them counts.</summary>
    private static readonly string[] Kinds = ["resource", "currency"];

    public static IEnumerable<string> FindOdd(DataNode root) =>
        from place in root.Within()
        let neighbours = EntriesOf(place)
        where neighbours.Count >= FewestNeighbours
        from alike in neighbours.SelectMany(static neighbour => NumbersIn(neighbour.Entry, "").Select(number => (neighbour.Name, Number: number))).GroupBy(static found => (found.Number.Path, found.Number.Unit))
        where alike.DistinctBy(static found => found.Name).Count() >= FewestNeighbours && FindOdd([.. alike.Select(static found => found.Number.Value)]) >= 0
        let odd = alike.ElementAt(FindOdd([.. alike.Select(static found => found.Number.Value)]))
        let usual = alike.Select(static found => found.Number.Value).Order().ElementAt(alike.Count() / 2)
        select odd.Number.Node.Mistake($"{odd.Name}: {Describe(odd.Number)} is far above that of its neighbours, which is about {usual.ToString(CultureInfo.InvariantCulture)}. Check the number.").Message;

    /// <summary>The place of the odd one among the numbers of a list, or -1.</summary>
    public static int FindOdd(IReadOnlyList<double> numbers)
    {
        var sorted = numbers.Order().ToList();
        var (highest, next, usual) = (sorted[^1], sorted[^2], sorted[sorted.Count / 2]);
        var isGraded = numbers.SequenceEqual(sorted) || numbers.SequenceEqual(Enumerable.Reverse(sorted));
        var isOdd = isGraded ? highest > MostTimesAtTheEnd * next : highest > MostTimesTheUsual * usual && highest > MostTimesTheNext * next;
        return isOdd && usual > 0 ? numbers.ToList().IndexOf(highest) : -1;
    }

    /// <summary>Those of a list or with names. The fields of a single one, and a series of bare numbers, are no neighbours.</summary>
    private static List<(string Name, DataNode Entry)> EntriesOf(DataNode place)
    {
        List<(string Name, DataNode Entry)> entries = place.IsList
            ? [.. place.Elements.Select(static (entry, at) => ($"entry {at + 1}", entry))]
            : place.HasFields ? [.. place.Fields.Select(static field => (field.Name.Text ?? "", field.Value))] : [];
        return entries.TrueForAll(static entry => entry.Entry.Text is not { } text || Amount().Match(text).Groups["unit"].Success) ? entries : [];
    }

    private static IEnumerable<Number> NumbersIn(DataNode node, string path, string unit = "")
    {
        if (node.Text is { } text)
        {
            return !node.IsQuoted && Amount().Match(text) is { Success: true } amount
                ? [new Number(node, path, unit + amount.Groups["unit"].Value, double.Parse(amount.Groups["most"].Value, CultureInfo.InvariantCulture))]
                : [];
        }

        var kind = string.Concat(Kinds.Select(kind => node.Field(kind)?.Text));
        return node.HasFields
            ? node.Fields.SelectMany(field => NumbersIn(field.Value, $"{path}.{field.Name.Text}", kind))
            : node.Elements.SelectMany(element => NumbersIn(element, path + ".", kind));
    }

    private static string Describe(Number number) => $"{number.Path.Split('.', StringSplitOptions.RemoveEmptyEntries).LastOrDefault("Its amount")} of \"{number.Node.Text}\"{(number.Unit.Length > 0 && !number.Node.Text!.Contains(number.Unit) ? $" {number.Unit}" : "")}";

    /// <summary>As in "3", "0.5" or "5-10 Fish".</summary>
    [GeneratedRegex(@"^(\d+-)?(?<most>\d+(\.\d+)?)( (?<unit>[A-Za-z]\w*)( \S+)?)?$")]
    private static partial Regex Amount();

    private sealed record Number(DataNode Node, string Path, string Unit, double Value);
}
