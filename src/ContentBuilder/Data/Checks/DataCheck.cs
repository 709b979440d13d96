using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Reads all data files and finds what is wrong with them.</summary>
public static class DataCheck
{
    private static readonly Rule[] Rules =
    [
        new KnownNamesRule(), new DragonRule(), new AbilityRule(), new BattleRule(), new MapRule(), new RewardRule(), new VillageRule(),
        new ShopRule(), new QuestRule(), new CalendarRule(), new EndlessEffectRule(), new MissionRule(),
    ];

    /// <summary>One line for each mistake, with file, line, entry and reason.</summary>
    /// <param name="texts">The text files that belong to them; without these, texts are not checked.</param>
    public static IReadOnlyList<string> Run(IReadOnlyList<SourceFile> files, IReadOnlyList<SourceFile>? texts = null)
    {
        ContentDraft draft;
        try
        {
            draft = DataCompiler.Compile(files);
            draft.Texts = texts is null ? null : TextKind.KeysOf(texts);
        }
        catch (ContentException mistake)
        {
            return [mistake.Message];
        }

        return [.. Check(draft).Distinct()];
    }

    private static IEnumerable<string> Check(ContentDraft draft)
    {
        // The indexes over dragons, books and the like are made when a database is complete.
        foreach (var database in draft.Content.Databases.ToList())
        {
            database.BuildCache();
        }

        foreach (var entity in draft.Content.Databases.SelectMany(database => database.GetAllEntities()))
        {
            foreach (var reason in entity.GetComponents().SelectMany(component => References.FindBroken(draft, component)))
            {
                yield return Tell(draft, entity, reason);
            }
        }

        foreach (var reason in References.FindBroken(draft, draft.Content.Options))
        {
            yield return $"options: {reason}";
        }

        foreach (var (entry, key) in NamedTexts.FindMissing(draft))
        {
            yield return Tell(draft, entry, $"The text \"{key}\" is missing.");
        }

        foreach (var (entry, reason) in Rules.SelectMany(rule => rule.Check(draft.Content)))
        {
            yield return entry is null ? reason : Tell(draft, entry, reason);
        }
    }

    private static string Tell(ContentDraft draft, Entity entity, string reason) =>
        draft.PlaceOf(entity).Mistake($"{entity.Name}: {reason}").Message;
}
