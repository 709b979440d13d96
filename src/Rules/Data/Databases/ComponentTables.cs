/*
 * Holds the components of a content database in optional typed lists, and lets other code walk
 * those lists without naming their types. The static Tables array, built by reflection from the
 * Field attributes, sets the order that LastComponent, FillTables and RemoveEmptyTables follow.
 * FillTables creates the absent lists so that components of each type can be added;
 * RemoveEmptyTables does the reverse and belongs after the last addition, before writing.
 */
using System.Collections;
using System.Reflection;

namespace Kelvar.Data;

/// <summary>All components of a content database, in one list for each type of record.</summary>
[Record]
public partial class ComponentTables
{
    /// <summary>
    /// The number in the attribute, not the place in the source, decides where a list comes in the
    /// walks. Gaps, such as the one at 8, do no harm there, as only the order of the numbers
    /// counts.
    /// </summary>
    [Field(1)] public partial List<DragonData>? DragonDataTable { get; set; }
    [Field(2)] public partial List<IntCurveData>? IntCurveDataTable { get; set; }
    [Field(3)] public partial List<DoubleCurveData>? DoubleCurveDataTable { get; set; }
    [Field(4)] public partial List<RewardTypeData>? RewardTypeDataTable { get; set; }
    [Field(5)] public partial List<ResourceRewardData>? ResourceRewardDataTable { get; set; }
    [Field(6)] public partial List<ListRewardData>? ListRewardDataTable { get; set; }
    [Field(7)] public partial List<WeightedRewardData>? WeightedRewardDataTable { get; set; }
    [Field(9)] public partial List<DragonRewardData>? DragonRewardDataTable { get; set; }
    [Field(11)] public partial List<BattleData>? BattleDataTable { get; set; }
    [Field(12)] public partial List<BattleFormationData>? BattleFormationDataTable { get; set; }
    [Field(13)] public partial List<GeneratorBuildingData>? GeneratorBuildingDataTable { get; set; }
    [Field(14)] public partial List<SlotData>? SlotDataTable { get; set; }
    [Field(15)] public partial List<RegionData>? RegionDataTable { get; set; }
    [Field(16)] public partial List<HatcheryBuildingData>? HatcheryBuildingDataTable { get; set; }
    [Field(17)] public partial List<BreederyBuildingData>? BreederyBuildingDataTable { get; set; }
    [Field(19)] public partial List<IntTableData>? IntDataTables { get; set; }
    [Field(20)] public partial List<StringTableData>? StringDataTables { get; set; }
    [Field(21)] public partial List<BossAdjustmentData>? BossesAdjustmentsTable { get; set; }
    [Field(22)] public partial List<DoubleTableData>? DoubleDataTables { get; set; }
    [Field(23)] public partial List<DialogueData>? DialogueDataTable { get; set; }
    [Field(24)] public partial List<BargeBuildingData>? BargeBuildingDataTable { get; set; }
    [Field(25)] public partial List<BattleItemData>? BattleItemsDataTable { get; set; }
    [Field(26)] public partial List<QuestData>? QuestDataTable { get; set; }
    [Field(27)] public partial List<QuestBattleData>? QuestBattleDataTable { get; set; }
    [Field(28)] public partial List<QuestEconomyData>? QuestEconomyDataTable { get; set; }
    [Field(29)] public partial List<SectionData>? SectionDataTable { get; set; }
    [Field(30)] public partial List<BattleConfigurationOverrideData>? BattleConfigurationOverrideDataTable { get; set; }
    [Field(31)] public partial List<BreedingWeightData>? BreedingWeightDataTable { get; set; }
    [Field(32)] public partial List<CrossBreedingData>? CrossBreedingDataTable { get; set; }
    [Field(35)] public partial List<MissionsBuildingData>? MissionsBuildingDataTable { get; set; }
    [Field(36)] public partial List<BattleConfigurationOverrideSetData>? BattleConfigurationOverrideSetDataTable { get; set; }
    [Field(37)] public partial List<GachaData>? GachaDataTable { get; set; }
    [Field(38)] public partial List<MissionVariablesData>? MissionVariablesDataTable { get; set; }
    [Field(39)] public partial List<MissionTemplateData>? MissionTemplateDataTable { get; set; }
    [Field(40)] public partial List<TutorialData>? TutorialDataTable { get; set; }
    [Field(41)] public partial List<DynamicOfferData>? DynamicOfferTable { get; set; }
    [Field(42)] public partial List<TrustRewardData>? TrustRewardDataTable { get; set; }
    [Field(44)] public partial List<TeamRestrictionData>? TeamRestrictionDataTable { get; set; }
    [Field(45)] public partial List<BookSectionData>? BookDatatable { get; set; }
    [Field(47)] public partial List<AbilityData>? AbilitiesDataTable { get; set; }
    [Field(48)] public partial List<AbilityBehaviourData>? BehavioursDataTable { get; set; }
    [Field(49)] public partial List<DragonBehaviourData>? DragonBehavioursDataTable { get; set; }
    [Field(50)] public partial List<BoardBehaviourData>? BoardBehavioursDataTable { get; set; }
    [Field(51)] public partial List<BehavioursInfoData>? BehavioursInfoDataTable { get; set; }
    [Field(52)] public partial List<EffectBehaviourData>? EffectBehavioursDataTable { get; set; }
    [Field(53)] public partial List<SheepRewardData>? SheepRewardDataTable { get; set; }
    [Field(54)] public partial List<BotArenaTeamData>? BotArenaTeamDataTable { get; set; }
    [Field(55)] public partial List<PathOfGloryData>? PathOfGloryDataTable { get; set; }
    /// <summary>
    /// The type of record comes from the list's element, here SectionPoolData, and not from the
    /// name of the property, which may differ.
    /// </summary>
    [Field(57)] public partial List<SectionPoolData>? PvpPoolDataTable { get; set; }
    [Field(58)] public partial List<DirectChestData>? DirectChestTable { get; set; }
    [Field(59)] public partial List<TieredQuestData>? TieredQuestDataTable { get; set; }
    [Field(60)] public partial List<TieredQuestBattleData>? TieredQuestBattleDataTable { get; set; }
    [Field(61)] public partial List<TieredQuestEconomyData>? TieredQuestEconomyDataTable { get; set; }
    [Field(62)] public partial List<AbilityPoolData>? AbilityPoolDataTable { get; set; }
    [Field(63)] public partial List<MultiAbilityData>? MultiAbilityDataTable { get; set; }
    [Field(64)] public partial List<ChallengeData>? ChallengeDataTable { get; set; }
    [Field(65)] public partial List<BattleSpecialty>? BattleSpecialtyDataTable { get; set; }
    [Field(66)] public partial List<BattleRange>? BattleRangeDataTable { get; set; }
    [Field(67)] public partial List<BattleSubtag>? BattleSubtagDataTable { get; set; }
    [Field(68)] public partial List<DraftMeterData>? DraftMeterDataTable { get; set; }
    [Field(69)] public partial List<TipTriggerData>? TipTriggerDataTable { get; set; }
    [Field(70)] public partial List<NoiseTableData>? LootNoiseDataTable { get; set; }
    [Field(71)] public partial List<ConditionalDropChanceTableData>? LootDropChanceDataTable { get; set; }
    [Field(72)] public partial List<RareLootTableData>? RareLootDataTable { get; set; }
    [Field(73)] public partial List<DraftBoxData>? DraftBoxDataTable { get; set; }
    /// <summary>
    /// This has the highest number, so whenever it holds anything, its last element is the
    /// LastComponent.
    /// </summary>
    [Field(74)] public partial List<BattleSequenceData>? BattleSequenceDataTable { get; set; }

    /// <summary>
    /// Built once, when the type is first initialised. Reflection promises no order of properties,
    /// hence the sorting by field number. A new list joins all the walks as soon as it is a public
    /// property with a Field attribute, but it must be a generic list, because the record type is
    /// read from its first type argument.
    /// </summary>
    private static readonly (Type Record, PropertyInfo Table)[] Tables =
    [
        .. from table in typeof(ComponentTables).GetProperties()
           let field = table.GetCustomAttribute<FieldAttribute>()
           where field is not null
           orderby field.Id
           select (table.PropertyType.GenericTypeArguments[0], table),
    ];

    /// <summary>
    /// The last element of the last list that holds something; absent and empty lists are passed
    /// over. With three components in field 1, two in field 5 and an empty list in field 6, it is
    /// the second one of field 5. Null when there are no components at all.
    /// </summary>
    internal IComponent? LastComponent => Tables
        .Select(table => table.Table.GetValue(this))
        .OfType<IList>()
        .LastOrDefault(components => components.Count > 0)?
        .Cast<IComponent>().Last();

    /// <summary>Gives the list of each type of record, in the order of the fields, and makes those that are absent.</summary>
    internal IEnumerable<(Type Record, IList Components)> FillTables()
    {
        // This is an iterator: nothing is created until the result is enumerated, and a caller
        // that stops early leaves the later absent lists null.
        foreach (var (record, table) in Tables)
        {
            // A list that exists is handed out as it is, even when empty.
            if (table.GetValue(this) is not IList components)
            {
                // The type is known only at run time, so the property's own list type is
                // instantiated through its parameterless constructor.
                components = (IList)Activator.CreateInstance(table.PropertyType)!;
                // Without storing the new list here, whatever the caller adds to it would be lost
                // to this record.
                table.SetValue(this, components);
            }

            // The caller gets the stored list itself, not a copy, so additions and removals change
            // this record directly.
            yield return (record, components);
        }
    }

    /// <summary>Takes out the lists that hold nothing, so that they are not written.</summary>
    internal void RemoveEmptyTables()
    {
        // Every table is checked, whether FillTables made its list or it was empty from the start.
        foreach (var (_, table) in Tables)
        {
            // The pattern matches only a list with a count of zero; null and filled lists stay
            // untouched.
            if (table.GetValue(this) is IList { Count: 0 })
            {
                // This drops the reference, so a list taken from FillTables earlier is now
                // detached: what is added to it later is no longer part of this record. Call
                // FillTables again to get lists that are.
                table.SetValue(this, null);
            }
        }
    }
}
