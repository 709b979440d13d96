/*
 * Tells of entries in certain sections that nothing names, and of served pictures that no content
 * shows. FindMistakes gathers all entries and all names from the content and the world's YAML
 * files, then strikes out step by step the entries that are named or whose absence has another
 * explanation. Only what is left is compared with the texts in the program's own assemblies, which
 * are read from disk for it.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using Kelvar.ContentBuilder.Art;
using Kelvar.ContentBuilder.Data;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices;

namespace Kelvar.Desktop.Commands;

/// <summary>Whatever has a name only to be named elsewhere is. Otherwise something else stands where it belongs.</summary>
internal sealed class UnusedNameCheck : IContentCheck
{
    /// <summary>
    /// What follows it in a text is taken as a name of its own.
    /// </summary>
    private const string ByCurve = " by ";
    private const string Picture = ".png";

    /// <summary>These may be named after a tutorial and its step, with a space between them.</summary>
    private const string Rewards = "rewards";

    /// <summary>The shortest beginning of a name that the program completes.</summary>
    private const int ShortestBeginning = 2;

    /// <summary>
    /// The largest distance at which a name that is asked for still passes for a misspelt entry.
    /// </summary>
    private const int MostSlips = 2;
    /// <summary>
    /// In shorter names, two slips would make too many entries look alike.
    /// </summary>
    private const int ShortestMisspelt = 5;

    /// <summary>The sections whose entries do nothing by themselves.</summary>
    private static readonly string[] Sections = [Rewards, "curves", "lineUps", "teamRestrictions", "questBattles", "challenges", "questLines", "wholeTables"];

    /// <summary>
    /// One type stands for each assembly. Names that only the code of some other assembly has are
    /// reported as unused until it is listed here.
    /// </summary>
    private static readonly Assembly[] Program = [typeof(GameContent).Assembly, typeof(WorldFile).Assembly, typeof(Social.Localization).Assembly];

    public string What => "names that are used";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var entries = folder.Draft.Sections.Where(static section => section.Entries.HasFields).SelectMany(static section => section.Entries.Fields.Select(entry => (Section: section.Name, entry.Name, entry.Value))).ToList();
        // Only values are searched, so an entry is not named by its own name. Of a YAML line, what
        // follows the first colon counts, as "harbor" in "scene: harbor", and without a colon the
        // whole line.
        var named = entries.SelectMany(static entry => entry.Value.Within()).SelectMany(NamesIn)
            .Concat(Directory.EnumerateFiles(Path.Combine(folder.Path, "world"), "*.yaml").SelectMany(static file => File.ReadLines(file)).Select(static line => line[(line.IndexOf(':') + 1)..].Trim())).ToHashSet();
        var free = entries.FindAll(entry => Sections.Contains(entry.Section) && entry.Name.Text is { } name && name != Section.Defaults && !named.Contains(name));

        // Where one is missed, the other check has told of what stands in its place.
        free.RemoveAll(entry => folder.DataMistakes.Any(mistake => mistake.Contains($"\"{entry.Name.Text}\"", StringComparison.Ordinal)));

        // Likewise where a live event misspells one.
        var asked = entries.SelectMany(static entry => entry.Value.Within()).Select(static node => node.Text?.Split('|')).OfType<string[]>().Where(static parts => parts.Length > 1).Select(static parts => parts[0])
            .Except(entries.Select(static entry => entry.Name.Text ?? "")).Where(static name => name.Length >= ShortestMisspelt).ToList();
        // The names asked for are the parts before a "|" that no entry has. An entry close to one
        // of them is probably what was meant, and is not called unused.
        free.RemoveAll(entry => asked.Exists(name => Spelling.Distance(name, entry.Name.Text!) <= MostSlips));
        var shown = named.Where(static name => name.EndsWith(Picture, StringComparison.Ordinal)).ToList();
        // Either side may have the longer path: "events/snow.png" is shown by
        // "img/events/snow.png" and also by "snow.png".
        var hidden =
            from file in folder.FilesOf<ServedPictureKind>()
            let address = ServedPictureKind.AddressOf(file)
            where address.EndsWith(Picture, StringComparison.Ordinal) && !shown.Exists(name => name.EndsWith(address, StringComparison.Ordinal) || address.EndsWith($"/{name}", StringComparison.Ordinal))
            select $"{file.Path}(1): No event, offer or letter shows {Path.GetFileName(address)}. Name it where it belongs, or remove it.";
        // Reading the assemblies is the costly part, and is skipped when no entry is left.
        var texts = free.Count == 0 ? [] : Program.SelectMany(TextsIn).ToHashSet();
        // Code often puts names together, so a text that ends in a space or "_" counts as the
        // beginning of one: "quest_" covers "quest_harbor". The rest may contain a space only for
        // rewards. The length is tested first, as an empty text has no last letter.
        var unused =
            from entry in free
            let name = entry.Name.Text!
            where !texts.Contains(name) && !texts.Any(text => text.Length >= ShortestBeginning && text[^1] is ' ' or '_' && name.StartsWith(text, StringComparison.Ordinal) && (entry.Section == Rewards || !name[text.Length..].Contains(' ')))
            select entry.Name.Mistake($"Nothing names \"{name}\" of the {entry.Section}. Name it where it belongs, or remove it.").Message;
        return unused.Concat(hidden);
    }

    /// <summary>
    /// A text may name something in three ways: "gold|5 by steep" gives itself, "gold" and "steep".
    /// Without " by " the whole text comes twice, which the set absorbs. Of a node with fields, the
    /// names of the fields count too.
    /// </summary>
    private static IEnumerable<string> NamesIn(DataNode node) => node.Text is { } text
        ? [text, text.Split('|')[0], text[(text.IndexOf(ByCurve, StringComparison.Ordinal) is >= 0 and var at ? at + ByCurve.Length : 0)..]]
        : node.HasFields ? node.Fields.SelectMany(static field => NamesIn(field.Name)) : [];

    /// <summary>All that stands between quotation marks in the code.</summary>
    private static IEnumerable<string> TextsIn(Assembly assembly)
    {
        // The assembly has to lie on disk as a file, which stays open until the last text has been
        // read.
        using var file = new PEReader(File.OpenRead(assembly.Location));
        var reader = file.GetMetadataReader();
        // Starting from handle 0 leads to the first text of the heap, and a nil handle ends it.
        // The heap has the literals that code loads, not those that stand only in attributes.
        for (var text = reader.GetNextHandle(MetadataTokens.UserStringHandle(0)); !text.IsNil; text = reader.GetNextHandle(text))
        {
            yield return reader.GetUserString(text);
        }
    }
}
