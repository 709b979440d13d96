/*
 * Looks for entries in the table templates that contradict each other, in three ways, and tells
 * each with path and line. KinshipCheck judges the pairs of attributes that PairsIn takes from an
 * item, FindDoubled looks for a value that stands twice in a list, and FindStrangers for a picture
 * whose name fits another table or field better. The last one cuts names into words with WordsOf
 * and tries other words in them with Exchange. Nothing is changed; the mistakes are only handed
 * back.
 */
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;
using Kelvar.ContentBuilder.Data.Checks;

namespace Kelvar.Desktop.Commands;

/// <summary>What the tables put together belongs together: a chest and its name, goods and their picture, a resource and its icon.</summary>
internal sealed partial class TableCheck : IContentCheck
{
    private const string Tables = "/templates/tables/";
    /// <summary>
    /// FindDoubled skips one less than this and asks for another item, so a list of three is left
    /// alone and one of four is looked at.
    /// </summary>
    private const int FewestOfList = 4;

    public string What => "tables";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var templates = folder.FilesOf<TemplateKind>();
        // KinshipCheck gets all names that exist, each with its kind: keys of texts, file names of
        // templates, and art.
        var check = new KinshipCheck(
        [
            .. TextKind.KeysOf(folder.FilesOf<TextKind>()).Select(static key => ("text", key)),
            .. templates.Select(static file => ("template", Path.GetFileName(file.Name))),
            .. folder.FilesOf<ArtKind>().Select(static file => ("art", file.Name)),
        ]);
        return templates.Where(static file => file.Path.Replace('\\', '/').Contains(Tables, StringComparison.Ordinal)).SelectMany(file => check.FindMistaken(PairsIn(file)).Concat(FindDoubled(file))).Concat(FindStrangers(folder));
    }

    /// <summary>Lists of names with a picture each, in which a name stands twice, or two share a picture. Icons may stand for several things, and motions may sound alike.</summary>
    private static IEnumerable<string> FindDoubled(SourceFile file) =>
        from list in XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Descendants().Where(static part => part.Elements("item").Skip(FewestOfList - 1).Any())
        where list.Elements("item").All(static item => item.Attributes().Count() == 2)
        from at in new[] { 0, 1 }
        from alike in list.Elements("item").GroupBy(item => item.Attributes().ElementAt(at).Value)
        where alike.Count() == 2 && !alike.Key.StartsWith("icons/", StringComparison.Ordinal) && !Enum.IsDefined(typeof(NurturingState), alike.Key)
        let item = alike.Last()
        select $"{file.Path}({((IXmlLineInfo)item).LineNumber}): \"{alike.Key}\" stands there twice, with \"{alike.First().Attributes().ElementAt(1 - at).Value}\" and \"{item.Attributes().ElementAt(1 - at).Value}\". Check both.";

    /// <summary>Pictures of another one than the table is about: a portrait of Pip with the eyes of Oskar, or his happy face where he is worried.</summary>
    private static IEnumerable<string> FindStrangers(CheckedFolder folder)
    {
        var art = folder.FilesOf<ArtKind>().Select(static file => file.Name).Concat(folder.FilesOf<TemplateKind>().Select(static file => Path.GetFileName(file.Name))).ToHashSet();
        // A picture is told only if a better one exists. Say the tables of Pip and Oskar are
        // neighbours, and Pip's has portrait="people/oskar_happy". The words are people, oskar and
        // happy; oskar is neither in the field's name nor in Pip's, but in a neighbour's, so it is
        // the stranger. Exchanged for "pip" it gives "people/pip_happy", and if that is in art, it
        // is expected. In the same way a field "worried" with "people/pip_happy" is told when the
        // component also has a field "happy" and "people/pip_worried" exists.
        return
            from neighbours in folder.FilesOf<TemplateKind>().Where(static file => file.Path.Replace('\\', '/').Contains(Tables, StringComparison.Ordinal)).GroupBy(static file => Path.GetDirectoryName(file.Path))
            let others = neighbours.SelectMany(static file => WordsOf(Path.GetFileName(file.Name))).ToHashSet()
            from file in neighbours
            let subject = WordsOf(Path.GetFileName(file.Name))
            from component in XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Descendants("component")
            let records = component.Elements().Prepend(component).ToList()
            let fields = records.SelectMany(static record => record.Attributes().Select(static field => field.Name).Append(record.Name)).SelectMany(static name => WordsOf(name.LocalName)).ToHashSet()
            from picture in records.Attributes().Where(picture => art.Contains(picture.Value))
            let words = WordsOf(picture.Value)
            let own = WordsOf(picture.Name.LocalName).Concat(subject).ToList()
            let record = WordsOf(picture.Parent!.Name.LocalName)
            from stranger in words.Except(own).Except(record).Where(word => others.Contains(word) || fields.Contains(word))
            from expected in (fields.Contains(stranger) ? own.Concat(record) : own).Except(words).Select(word => Exchange(picture.Value, stranger, word)).Where(art.Contains).Take(1)
            select $"{file.Path}({((IXmlLineInfo)component).LineNumber}): {picture.Name.LocalName} is \"{picture.Value}\", and there is \"{expected}\". Check whose picture is meant.";
    }

    /// <summary>In "people/pip_happy" as in "VfxChargeBlue".</summary>
    private static string Exchange(string name, string word, string other) =>
        Regex.Replace(Regex.Replace(name, $@"(?<![a-z]){word}(?![a-z])", other), $"{Capitalize(word)}(?![a-z])", Capitalize(other));

    /// <summary>
    /// Needs at least one letter, which the pattern of Word guarantees.
    /// </summary>
    private static string Capitalize(string word) => char.ToUpperInvariant(word[0]) + word[1..];

    /// <summary>
    /// "VfxChargeBlue" gives vfx, charge and blue; digits, signs and capitals without a small
    /// letter behind them drop out. As only a to z remain, Exchange can put a word into its pattern
    /// without escaping it.
    /// </summary>
    private static HashSet<string> WordsOf(string name) => [.. Word().Matches(name).Select(static word => word.Value.ToLowerInvariant())];

    /// <summary>
    /// Each two attributes come in both orders, so an item with three gives six pairs and one with
    /// a single attribute none. SetLineInfo is needed for the line number in the message.
    /// </summary>
    private static IEnumerable<KinshipCheck.Pair> PairsIn(SourceFile file) =>
        from item in XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Descendants("item")
        from first in item.Attributes()
        from second in item.Attributes()
        where first != second
        select new KinshipCheck.Pair(item, first.Name.LocalName, first.Value, second.Name.LocalName, second.Value, mistake => $"{file.Path}({((IXmlLineInfo)item).LineNumber}): {mistake}");

    [GeneratedRegex("[A-Z]?[a-z]+")]
    private static partial Regex Word();
}
