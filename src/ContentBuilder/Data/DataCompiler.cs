/*
 * Turns the data files into one filled draft in two passes. The first splits the files into named
 * parts and pairs each part with its reader from Sections; the second lets the readers fill the
 * shared draft. Readers leave things in the draft for later ones, such as presets and roles of
 * abilities for the dragons, so the order of the array is part of the logic.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Reads all data files into the databases and options of the game.</summary>
public static class DataCompiler
{
    /// <summary>Every kind of entry there is, in the order in which they are read, wherever they stand.</summary>
    public static readonly Section[] Sections =
    [
        new CurveSection(),
        new TableSection<IntTableData, int>("wholeTables"),
        new TableSection<DoubleTableData, double>("tables"),
        new TableSection<StringTableData, string>("textTables"),

        new AbilitySection(),
        new MultiHitSection(),
        new DragonPresetSection(),
        new DragonSection(),
        new RecordSection<BattleRoleDatabase, BattleSpecialty>("specialties"),
        new RecordSection<BattleRoleDatabase, BattleRange>("ranges"),
        new RecordSection<BattleRoleDatabase, BattleSubtag>("subtags"),
        new RecordSection<BattleRoleDatabase, TipTriggerData>("tipTriggers"),

        new FormationSection(),
        new RecordSection<BattleDatabase, TeamRestrictionData>("teamRestrictions"),
        new RecordSection<BattleDatabase, BattleConfigurationOverrideData>("lineUps"),
        new RecordSection<BattleDatabase, BattleConfigurationOverrideSetData>("lineUpSets"),
        new RecordSection<BossesAdjustmentsDatabase, BossAdjustmentData>("adjustments"),
        new RecordSection<BattleItemsDatabase, BattleItemData>("battleItems"),
        new BattleSection(),

        new RegionSection(),
        new DialogueSection(),
        new RewardSection(),
        new RecordSection<RewardsDatabase, NoiseTableData>("lootNoise"),
        new RecordSection<RewardsDatabase, ConditionalDropChanceTableData>("dropChances"),
        new RecordSection<RewardsDatabase, RareLootTableData>("rareLoot"),

        new BreedingSection(),
        new CrossBreedingSection(),
        new RecordSection<BookDatabase, BookSectionData>("book"),
        new RecordSection<SlotsDatabase, SlotData>("slots"),
        new BuildingSection(),

        new MissionSection(),
        new TutorialSection(),
        new QuestLineSection(),
        new QuestBattleSection(),
        new RecordSection<TieredQuestsDatabase, TieredQuestEconomyData>("questEconomies"),
        new RecordSection<TieredQuestsDatabase, ChallengeData>("challenges"),
        new RecordSection<ArenaDatabase, PathOfGloryData>("trophyRoad"),
        new RecordSection<ArenaDatabase, BotArenaTeamData>("arenaBots"),

        new ShopSection(),
        new RecordSection<ShopDatabase, SectionPoolData>("arenaOffers"),
        new RecordSection<ShopDatabase, GachaData>("draws"),
        new RecordSection<DynamicOffersDatabase, DynamicOfferData>("dynamicOffers"),
        new RecordSection<DirectChestsDatabase, DirectChestData>("directChests"),
        new RecordSection<DraftsDatabase, DraftMeterData>("draftMeters"),
        new RecordSection<DraftsDatabase, DraftBoxData>("draftBoxes"),

        new EventTypeSection(),
        new CalendarSection(),
        new OptionsSection("options", draft => draft.Content.Options),
        new OptionsSection("environment", draft => draft.Environment),
        new OptionsSection("availability", draft => draft.Availability),
    ];

    /// <summary>
    /// Returns the draft as the readers left it; rating and packing are up to the caller. Call it
    /// with the whole set of files, since entries in one file may build on those in another.
    /// </summary>
    public static ContentDraft Compile(IReadOnlyList<SourceFile> files)
    {
        var draft = new ContentDraft { Files = files };
        var read = new List<(Section Section, DataNode Entries)>();
        // An unknown section name is reported here, before any entry has been read into the draft.
        ContentException.ForEach(files, file => read.AddRange(DataFile.Read(file).Select(section => (Find(section.Name), section.Value))));
        // Set before the second pass, so that a reader can look at sections whose turn has not
        // come yet. The parts stay in the order of the files here.
        draft.Sections = read.ConvertAll(static part => (part.Section.Name, part.Entries));
        // Sorting by the place in the array lets a file put "dragons" (index 7) above
        // "dragonPresets" (index 6) and still have the presets read first. The sort is stable, so
        // parts of the same section keep the order of the files.
        ContentException.ForEach(read.OrderBy(part => Array.IndexOf(Sections, part.Section)), part => part.Section.Read(part.Entries, draft));

        return draft;
    }

    /// <summary>
    /// Capitals count here, unlike in the names of fields: "Curves" does not find "curves".
    /// </summary>
    private static Section Find(DataNode name) => Sections.FirstOrDefault(section => section.Name == name.Text)
        ?? throw name.Mistake(
            $"There is no section \"{name.Text}\". {RecordBinder.Suggest(name.Text, Sections.Select(section => section.Name))}");
}
