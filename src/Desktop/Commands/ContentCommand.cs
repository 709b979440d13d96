/*
 * Runs the content checks over a folder and prints what they find, or describes the live event
 * classes. Check makes a temporary build first, then lets each check read one shared
 * CheckedFolder, so that files and databases are loaded once. The result of each check goes
 * through FindMistakes, which turns exceptions into mistakes, then LeaveOutWhatFollows, then Tell.
 * The set of mistakes already told is passed along all of them and in the end decides the exit
 * code.
 */
using System.Text.RegularExpressions;
using System.Xml;
using Kelvar.ContentBuilder;
using Ombrel.Brimlo;

namespace Kelvar.Desktop.Commands;

/// <summary>Reads the game's content as it is written and tells what is wrong with it.</summary>
internal sealed partial class ContentCommand : Command
{
    /// <summary>Every check there is.</summary>
    internal static readonly IContentCheck[] Checks =
    [
        new DatabaseCheck(), new CopiedFileCheck(), new UnusedNameCheck(), new TemplateCheck(), new LayoutCheck(), new ButtonCheck(), new AnimationWayCheck(), new TableCheck(), new LookCheck(), new TextCheck(), new WordingCheck(), new NamedAssetCheck(), new VisibilityCheck(),
        new PaletteCheck(), new AskedTextCheck(), new AbilityTextCheck(), new LessonCheck(), new LiveEventCheck(), new WorldCheck(), new GiftLetterCheck(),
    ];

    public override string Name => "content";

    public override string Help => """
          check            finds mistakes in the content: unknown names, missing pieces, traps
          --folder FOLDER  the content to read (content)
          events [CLASS]   tells what can be written into the live events of the calendar
        """;

    /// <summary>
    /// The first word left chooses the work; a missing or unknown one ends in a UsageException.
    /// </summary>
    public override int Run(Arguments arguments) => arguments.TakeWord() switch
    {
        "check" => Check(arguments),
        "events" => DescribeEvents(arguments),
        _ => throw new UsageException($"Say what to do with the content: {Program.Name} content check."),
    };

    private static int Check(Arguments arguments)
    {
        var folder = arguments.TakeText("--folder") ?? "content";
        arguments.ExpectNoMore();
        if (!Directory.Exists(folder))
        {
            throw new UsageException($"There is no folder \"{folder}\".");
        }

        // The build comes first because its mistakes decide whether TemplateCheck runs and stand
        // in for XML that other checks can't parse.
        using var built = new TemporaryBuild(folder);
        var (read, told) = (new CheckedFolder(folder), new HashSet<string>());
        Tell("files for the build", built.Mistakes, told);
        foreach (var check in Checks.Where(check => built.Mistakes.Count == 0 || check is not TemplateCheck))
        {
            Tell(check.What, [.. LeaveOutWhatFollows(FindMistakes(check, read, built), read)], told);
        }

        return told.Count == 0 ? 0 : 1;
    }

    /// <summary>Several checks need the databases, and all of them find that these can't be read.</summary>
    private static void Tell(string what, IReadOnlyList<string> found, HashSet<string> told)
    {
        // Every mistake enters the set, even one that DistinctBy then drops as a repetition. If
        // all that was found had been told before, the list is empty and the last line says that
        // this wasn't checked yet.
        var news = found.Where(told.Add).DistinctBy(WithoutNumbers).ToList();
        // Mistakes that name the same missing thing become one line: three of them print the first
        // and "2 more places name it."
        foreach (var same in news.GroupBy(static mistake => Missing().Match(mistake) is { Success: true } missing ? missing.Value : mistake))
        {
            Console.WriteLine(same.First() + (same.Skip(1).Any() ? $" {same.Count() - 1} more places name it." : ""));
        }

        Console.WriteLine($"{what}: {(found.Count == 0 ? "good" : news.Count == 0 ? "not checked before the mistakes above are mended" : news.Count == 1 ? "1 mistake" : $"{news.Count} mistakes")}");
    }

    /// <summary>What one line does wrong again and again, such as the price of all that it lists, needs to be told once.</summary>
    private static string WithoutNumbers(string mistake)
    {
        var place = mistake.IndexOf("): ", StringComparison.Ordinal) + 1;
        return mistake[..place] + Number().Replace(mistake[place..], "");
    }

    /// <summary>What is wrong only because an entry has a misspelt name.</summary>
    private static IEnumerable<string> LeaveOutWhatFollows(IReadOnlyList<string> mistakes, CheckedFolder folder)
    {
        IReadOnlyList<(string Name, string Asked, string Mistake)> renamed = [];
        try
        {
            // With no mistakes to sift, the databases needn't be read for this.
            renamed = mistakes.Count == 0 ? [] : folder.Renamed;
        }
        catch (ContentException)
        {
            // Data that can't be read names nothing.
        }

        // The mistake about the misspelt entry itself stays; others that speak of its name or of
        // the asked one are dropped.
        return mistakes.Where(mistake => !renamed.Any(entry => mistake != entry.Mistake && (SpokenOf.Holds(mistake, entry.Name) || SpokenOf.Holds(mistake, entry.Asked))));
    }

    /// <summary>
    /// The list is filled within the try because a check may find its mistakes lazily and throw
    /// only while it is enumerated. An XmlException passes on to the caller when the build found
    /// nothing wrong.
    /// </summary>
    private static IReadOnlyList<string> FindMistakes(IContentCheck check, CheckedFolder folder, TemporaryBuild built)
    {
        try
        {
            return [.. check.FindMistakes(folder)];
        }
        catch (ContentException mistake)
        {
            return [.. mistake.Mistakes];
        }
        catch (XmlException) when (built.Mistakes.Count > 0)
        {
            // The build has told of this file, and in which line.
            return built.Mistakes;
        }
    }

    /// <summary>
    /// Without a class name every event type is described, in order of name; a given name must
    /// match exactly.
    /// </summary>
    private static int DescribeEvents(Arguments arguments)
    {
        var name = arguments.TakeWord();
        arguments.ExpectNoMore();
        BrimloController.RegisterBrimloTypeConverters();
        var described = BrimloHelper.BrimloEventTypes.Values.Where(type => name == null || type.Name == name).OrderBy(type => type.Name).ToList();
        if (described.Count == 0)
        {
            throw new UsageException($"There is no live event of the class {name}.");
        }

        foreach (var type in described)
        {
            Console.WriteLine($"{type.Name}:");
            LiveEventFields.Describe(type).ToList().ForEach(Console.WriteLine);
        }

        return 0;
    }

    /// <summary>
    /// Used by WithoutNumbers to strip digits.
    /// </summary>
    [GeneratedRegex("[0-9]+")]
    private static partial Regex Number();

    /// <summary>
    /// The match includes the quoted name, which makes it the key for grouping in Tell.
    /// </summary>
    [GeneratedRegex("\"[^\"]+\", which does not exist")]
    private static partial Regex Missing();
}
