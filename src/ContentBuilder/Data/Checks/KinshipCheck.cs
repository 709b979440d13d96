using System.Text.RegularExpressions;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>
/// Finds names that stand in another's place. Where "shop_feast" sells "feast" and "shop_picnic" sells "picnic", a "shop_gift" that sells the
/// picnic too was copied and not changed, as long as there is a "gift".
/// </summary>
public sealed partial class KinshipCheck
{
    private const int FewestTrue = 2;
    private const string Texts = "text";
    private const string Pictures = "picture";

    private readonly ContentDraft _draft;
    private readonly Dictionary<string, Words> _read = [];

    /// <summary>What there is, by its words, with the kinds of things that are called so.</summary>
    private readonly ILookup<string, (string Kind, string Name)> _names;

    public KinshipCheck(ContentDraft draft)
    {
        _draft = draft;
        var entries = draft.Sections.Where(static section => section.Entries.HasFields).SelectMany(static section => section.Entries.Fields.Select(entry => (section.Name, entry.Name.Text ?? "")));
        _names = entries.Concat(NamesOf(To.Text, Texts)).Concat(NamesOf(To.ServedOfferPicture, Pictures)).ToLookup(name => Read(name.Item2).Key);
    }

    public IEnumerable<string> FindMistaken() =>
        from file in _draft.Sections.GroupBy(static section => section.Entries.File)
        from mistake in file.SelectMany(section => PairsIn(section.Entries, "")).GroupBy(static pair => (pair.FirstField, pair.SecondField)).SelectMany(FindMistaken)
        group mistake by mistake.Pair.Holder into ofEntry
        let worst = ofEntry.CountBy(static mistake => mistake.Pair.Second).MaxBy(static field => field.Value).Key
        let told = ofEntry.First(mistake => mistake.Pair.Second == worst)
        select told.Pair.Second.Mistake($"\"{told.Pair.First}\" goes with \"{told.Pair.Second.Text}\", which is another's. There is a \"{told.Expected}\". Check both names.").Message;

    private IEnumerable<(Pair Pair, string Expected)> FindMistaken(IEnumerable<Pair> alike)
    {
        var pairs = alike.DistinctBy(static pair => (pair.First, pair.Second.Text)).ToList();
        return FindMistaken(pairs, FindPattern(pairs)).Concat(FindMistaken(pairs, FindPicture));
    }

    private IEnumerable<(Pair Pair, string Expected)> FindMistaken(List<Pair> pairs, Func<Pair, string?> expect)
    {
        var judged = pairs.ConvertAll(pair => (Pair: pair, Expected: expect(pair), Actual: Read(pair.Second.Text!).Key));
        var mistaken = judged.FindAll(one => one.Expected is not null && one.Expected != one.Actual && judged.Exists(other => other.Pair != one.Pair && (other.Actual == one.Actual || other.Expected == one.Actual)));
        var right = judged.Count(static one => one.Expected == one.Actual);
        return right >= FewestTrue && right >= FewestTrue * mistaken.Count ? mistaken.Select(one => (one.Pair, _names[one.Expected!].First().Name)) : [];
    }

    /// <summary>What the second name is made of the first one, in most of the pairs.</summary>
    private Func<Pair, string?> FindPattern(List<Pair> pairs)
    {
        var pattern = (
            from pair in pairs
            let first = Read(pair.First)
            let second = Read(pair.Second.Text!)
            where first.All.Overlaps(second.All)
            group pair by (Less: Words.KeyOf(first.All.Except(second.All)), More: Words.KeyOf(second.All.Except(first.All)))).MaxBy(static found => found.Count())?.Key;
        if (pattern is not var (less, more))
        {
            return static _ => null;
        }

        var (left, added) = (Words.Split(less), Words.Split(more));
        return pair =>
        {
            var first = Read(pair.First).All;
            var common = first.Except(left).ToList();
            return left.All(first.Contains) && common.Exists(static word => !char.IsDigit(word[0])) && Words.KeyOf(common.Union(added)) is var expected && IsThere(expected, pair) ? expected : null;
        };
    }

    /// <summary>The picture whose name is a part of the first one.</summary>
    private string? FindPicture(Pair pair) => IsOfKind(Read(pair.Second.Text!).Key, Pictures)
        ? Read(pair.First).All.FirstOrDefault(word => IsOfKind(word, Pictures))
        : null;

    private bool IsOfKind(string words, string kind) => _names[words].Any(name => name.Kind == kind);

    /// <summary>Whether there is something of the kind that the pair names.</summary>
    private bool IsThere(string words, Pair pair) => _names[Read(pair.Second.Text!).Key].Any(name => IsOfKind(words, name.Kind));

    private IEnumerable<(string Kind, string Name)> NamesOf(To target, string kind) => _draft.Surroundings?.NamesOf(target).Select(name => (kind, name)) ?? [];

    private IEnumerable<Pair> PairsIn(DataNode node, string name)
    {
        var fields = node.HasFields ? node.Fields.ToList() : [];
        var named = fields.FindAll(field => field.Value.Text is { } text && _names.Contains(Read(text).Key));
        var known = fields.Where(static field => field.Value.Text is { } text && HasLetters().IsMatch(text) && !Path.HasExtension(text)).Select(static field => (Field: field.Name.Text ?? "", Name: field.Value.Text!))
            .Prepend((Field: "", Name: name)).Where(static field => field.Name.Length > 0);
        var own =
            from first in known
            from second in named
            where second.Name.Text != first.Field
            select new Pair(node, first.Field, first.Name, second.Name.Text!, second.Value);
        return own.Concat(fields.SelectMany(field => PairsIn(field.Value, field.Name.Text ?? ""))).Concat(node.IsList ? node.Elements.SelectMany(element => PairsIn(element, "")) : []);
    }

    private Words Read(string text) => _read.TryGetValue(text, out var words) ? words : _read[text] = Words.Of(text);

    [GeneratedRegex("[A-Za-z]{3}")]
    private static partial Regex HasLetters();

    /// <summary>Two names that stand in one entry, whose own name has no field.</summary>
    private sealed record Pair(DataNode Holder, string FirstField, string First, string SecondField, DataNode Second);

    private sealed partial record Words(HashSet<string> All, string Key)
    {
        /// <summary>Those of a name, without the database behind it or the kind of its file.</summary>
        public static Words Of(string text) => Split(Separator().Replace(Path.GetFileNameWithoutExtension(text.Split('|')[0]), " ").ToLowerInvariant()) is var all ? new Words([.. all], KeyOf(all)) : null!;

        public static string KeyOf(IEnumerable<string> words) => string.Join(' ', words.Distinct().Order(StringComparer.Ordinal));

        public static string[] Split(string words) => words.Split(' ', StringSplitOptions.RemoveEmptyEntries);

        [GeneratedRegex(@"[^A-Za-z0-9]+|(?<=[a-z])(?=[A-Z0-9])")]
        private static partial Regex Separator();
    }
}
