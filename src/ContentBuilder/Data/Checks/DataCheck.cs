using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Reads all data files and finds what is wrong with them.</summary>
public static class DataCheck
{
    private const string Options = "options:";

    private static readonly Rule[] Rules =
    [
        new KnownNamesRule(), new DragonRule(), new AbilityRule(), new BattleRule(), new MapRule(), new RewardRule(), new VillageRule(),
        new ShopRule(), new QuestRule(), new EndlessEffectRule(), new MissionRule(), new TutorialRule(),
        new EffectRule(), new BookRule(), new CurveRule(), new TrainingRule(), new MapSurroundingsRule(), new MapSlopeRule(), new ArenaRule(), new PriceRule(), new ColourRule(), new LadderRule(), new EnergyRule(),
    ];

    /// <summary>One line for each mistake, with file, line, entry and reason.</summary>
    public static IReadOnlyList<string> FindMistakes(ContentDraft draft)
    {
        List<string> found = [.. Check(draft).Distinct()];

        // These know nothing of what the fields mean, so whoever has told of the same line says it better.
        var lines = found.Select(LineOf).ToHashSet();
        var compared = KinshipCheck.FindMistaken(draft).Concat(draft.Sections.SelectMany(static section => NeighbourCheck.FindOdd(section.Entries).Concat(EndingCheck.FindExchanged(section.Entries))));
        return [.. found, .. compared.DistinctBy(LineOf).Where(mistake => !lines.Contains(LineOf(mistake)))];
    }

    /// <summary>The data of a content folder, ready to look things up in it.</summary>
    public static ContentDraft Read(string contentFolder) => Read(ContentBuild.FilesOf(contentFolder, new DataKind()), new Surroundings(contentFolder));

    /// <param name="surroundings">The content around them; without it, texts, pictures and the like are not looked up.</param>
    public static ContentDraft Read(IReadOnlyList<SourceFile> files, Surroundings? surroundings = null)
    {
        var draft = DataCompiler.Compile(files);
        draft.Surroundings = surroundings;
        try
        {
            // The indexes over dragons, books and the like are made when a database is complete.
            draft.Content.Databases.ToList().ForEach(database => database.BuildCache());
        }
        catch (ArgumentException doubled)
        {
            throw new ContentException(files[0], $"Two entries have the same id, here or in another file. {doubled.Message}");
        }

        return draft;
    }

    private static string LineOf(string mistake) => mistake[..(mistake.IndexOf("):", StringComparison.Ordinal) + 1)];

    private static IEnumerable<string> Check(ContentDraft draft)
    {
        foreach (var entity in draft.Content.Databases.SelectMany(database => database.GetAllEntities()))
        {
            foreach (var reason in entity.GetComponents().SelectMany(component => References.FindBroken(draft, component).Concat(NumberCheck.FindSenseless(component))))
            {
                yield return Tell(draft, entity, reason);
            }
        }

        foreach (var reason in References.FindBroken(draft, draft.Content.Options).Concat(NumberCheck.FindSenseless(draft.Content.Options)))
        {
            yield return TellAnywhere(draft, $"{Options} {reason}");
        }

        foreach (var (entry, key) in NamedTexts.FindMissing(draft))
        {
            yield return Tell(draft, entry, $"The text \"{key}\" is missing. Add it to content/texts in each language.");
        }

        foreach (var (entry, key) in NamedTexts.FindUnsaid(draft))
        {
            yield return Tell(draft, entry, $"Nobody says the text \"{key}\". Add who does, or remove it.");
        }

        foreach (var (entry, reason) in Rules.SelectMany(rule => rule.Check(draft.Content)))
        {
            yield return entry is null ? TellAnywhere(draft, reason) : Tell(draft, entry, reason);
        }
    }

    private static string Tell(ContentDraft draft, Entity entity, string reason) =>
        draft.PlaceOf(entity).MistakeWithin($"{entity.Name}: {reason}").Message;

    /// <summary>Tells a mistake of no single entry with the place that it speaks of most.</summary>
    private static string TellAnywhere(ContentDraft draft, string reason)
    {
        var files = draft.Files.Where(file => !reason.StartsWith(Options, StringComparison.Ordinal) || file.Text.Contains($"\n{Options}", StringComparison.Ordinal));
        return files.Select(file => (File: file, Place: SpokenOf.FindBest(file.Text, reason))).MaxBy(static found => found.Place.Score) is { Place.Score: > 0 } best
            ? new ContentException(best.File, reason, best.Place.Line).Message
            : reason;
    }
}
