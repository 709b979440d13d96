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

    private readonly Dictionary<string, Words> _read = [];

    /// <summary>What there is, by its words, with the kinds of things that are called so.</summary>
    private readonly ILookup<string, (string Kind, string Name)> _names;

    public KinshipCheck(IEnumerable<(string Kind, string Name)> names) => _names = names.ToLookup(name => Read(name.Name).Key);

    /// <summary>Those in the data files.</summary>
    public static IEnumerable<string> FindMistaken(ContentDraft draft)
    {
        IEnumerable<(string, string)> NamesOf(To target, string kind) => draft.Surroundings?.NamesOf(target).Select(name => (kind, name)) ?? [];

        var entries = draft.Sections.Where(static section => section.Entries.HasFields).SelectMany(static section => section.Entries.Fields.Select(entry => (section.Name, entry.Name.Text ?? "")));
        var check = new KinshipCheck([.. entries, .. draft.Content.Shop.GetAllOffers().Select(static offer => ("offer", offer.Id ?? "")), .. NamesOf(To.Text, Texts), .. NamesOf(To.ServedOfferPicture, Pictures)]);
        return draft.Sections.GroupBy(static section => section.Name).SelectMany(alike => check.FindMistaken(alike.SelectMany(static section => PairsIn(section.Entries, ""))));
    }

    /// <param name="pairs">Those of one section or table.</param>
    public IEnumerable<string> FindMistaken(IEnumerable<Pair> pairs) =>
        from mistake in pairs.Where(pair => !pair.Second.Contains("://") && !Path.HasExtension(pair.First) && HasLetters().IsMatch(pair.First) && _names.Contains(Read(pair.Second).Key))
            .GroupBy(static pair => (pair.FirstField, pair.SecondField)).SelectMany(FindAmongAlike).ToList()
        group mistake by mistake.Pair.Entry into ofEntry
        let worst = ofEntry.CountBy(static mistake => mistake.Pair.SecondField).MaxBy(static field => field.Value).Key
        let told = ofEntry.First(mistake => mistake.Pair.SecondField == worst)
        select told.Pair.Tell($"\"{told.Pair.First}\" goes with \"{told.Pair.Second}\", which is another's. There is a \"{told.Expected}\". Check both names.");

    private IEnumerable<(Pair Pair, string Expected)> FindAmongAlike(IEnumerable<Pair> alike)
    {
        var pairs = alike.DistinctBy(static pair => (pair.First, pair.Second)).ToList();
        return FindMistaken(pairs, FindPattern(pairs)).Concat(FindMistaken(pairs, FindPicture));
    }

    private IEnumerable<(Pair Pair, string Expected)> FindMistaken(List<Pair> pairs, Func<Pair, string?> expect)
    {
        var judged = pairs.ConvertAll(pair => (Pair: pair, Expected: expect(pair), Actual: Read(pair.Second).Key));
        var mistaken = judged.FindAll(one => one.Expected is not null && one.Expected != one.Actual && judged.Exists(other => other.Pair != one.Pair && (other.Actual == one.Actual || other.Expected == one.Actual)));
        var right = judged.Count(static one => one.Expected == one.Actual);
        return right >= FewestTrue && right >= FewestTrue * mistaken.Count ? mistaken.Select(one => (one.Pair, _names[one.Expected!].Select(static name => name.Name).MaxBy(name => name.Zip(one.Pair.Second).TakeWhile(static letters => letters.First == letters.Second).Count())!)) : [];
    }

    /// <summary>What the second name is made of the first one, in most of the pairs.</summary>
    private Func<Pair, string?> FindPattern(List<Pair> pairs)
    {
        var pattern = (
            from pair in pairs
            let first = Read(pair.First)
            let second = Read(pair.Second)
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
    private string? FindPicture(Pair pair) => IsOfKind(Read(pair.Second).Key, Pictures)
        ? Read(pair.First).All.FirstOrDefault(word => IsOfKind(word, Pictures))
        : null;

    private bool IsOfKind(string words, string kind) => _names[words].Any(name => name.Kind == kind);

    /// <summary>Whether there is something of the kind that the pair names. What is written just so counts before what has the same words.</summary>
    private bool IsThere(string words, Pair pair)
    {
        var alike = _names[Read(pair.Second).Key].ToList();
        var same = alike.FindAll(name => name.Name == pair.Second);
        return (same.Count > 0 ? same : alike).Exists(name => IsOfKind(words, name.Kind));
    }

    private static IEnumerable<Pair> PairsIn(DataNode node, string name)
    {
        var fields = node.HasFields ? node.Fields.ToList() : [];

        // A field that holds a single one, as in "slotId: {productKey: runes_few}", names no more than that.
        var named = fields.ConvertAll(static field => field.Value.HasFields && field.Value.Fields.Take(2).ToList() is [var only] ? (field.Name, only.Value) : field);
        var own =
            from first in named.Where(static field => field.Value.Text is not null).Select(static field => (Field: field.Name.Text ?? "", Name: field.Value.Text!)).Prepend((Field: "", Name: name))
            from second in named
            where second.Value.Text is not null && second.Name.Text != first.Field
            select new Pair(node, first.Field, first.Name, second.Name.Text!, second.Value.Text!, mistake => second.Value.Mistake(mistake).Message);
        return own.Concat(fields.SelectMany(static field => PairsIn(field.Value, field.Name.Text ?? ""))).Concat(node.IsList ? node.Elements.SelectMany(static element => PairsIn(element, "")) : []);
    }

    private Words Read(string text) => _read.TryGetValue(text, out var words) ? words : _read[text] = Words.Of(text);

    [GeneratedRegex("[A-Za-z]{3}")]
    private static partial Regex HasLetters();

    /// <summary>Two names that stand in one entry, whose own name has no field.</summary>
    public sealed record Pair(object Entry, string FirstField, string First, string SecondField, string Second, Func<string, string> Tell);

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
