/*
 * Builds a mission template per entry and files the values it can pick from in one component that
 * the missions share. ReadEntry collects the variations, AddPools splits each variable by
 * difficulty, and AddPool puts the values into the dictionary for that variable. Template and
 * pools are tied together only by the key, which is made of type, difficulty, variable and
 * variation number.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// Missions, named after their type. "variables" lists what varies, the amount first, and for each difficulty the values among
/// which a new mission picks; a plain list holds for all difficulties. Where values belong together, "variations" lists further
/// such sets, each laid over the variables.
/// </summary>
public sealed class MissionSection : Section
{
    /// <summary>
    /// Name of the one entity that holds the pools of the missions.
    /// </summary>
    private const string Pools = "mission variables";

    public override string Name => "missions";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        // The type is converted from the entry's place, so a name that is no mission type fails
        // before anything is added.
        var type = (MissionType)RecordBinder.Value(place, typeof(MissionType))!;
        var key = name.ToLowerInvariant();
        var mission = new MissionTemplateData
        {
            Type = type,
            TitleLocalizationKey = $"mission_{key}_title",
            DescLocalizationKey = $"mission_{key}_desc",
        };
        var common = value.Field("variables") ?? throw place.Mistake("A mission needs \"variables\".");
        // The order of the fields is kept, which is why the amount has to be written first. The
        // types come from the common variables alone, not from the variations.
        mission.VariableTypes = [.. common.Fields.Select(variable => (MissionVariableType)RecordBinder.Value(variable.Name, typeof(MissionVariableType))!)];
        // The common variables are variation 1. With Amount and Rarity there and one further set
        // that gives just Amount, variation 2 has its own Amount and the common Rarity, and the
        // count becomes 2.
        List<DataNode> variations = [common, .. value.Field("variations")?.Elements.Select(variation => variation.Over(common)) ?? []];
        mission.VariationCount = variations.Count;
        foreach (var (index, variation) in variations.Index())
        {
            // The field is found because each set was completed from the common variables, whose
            // names gave the types. Variation numbers in the keys start at 1.
            mission.VariableTypes.ForEach(variable => AddPools(PoolsOf(place, draft), type, variable, index + 1, variation.Field(variable.ToString())!));
        }

        draft.Add<MissionsDatabase>(place, name, mission);
    }

    /// <summary>
    /// Adds one pool per difficulty, even where a plain list serves them all; then the same values
    /// are stored under several keys.
    /// </summary>
    private static void AddPools(MissionVariablesData pools, MissionType type, MissionVariableType variable, int variation, DataNode values)
    {
        foreach (var difficulty in Enum.GetValues<MissionDifficulty>())
        {
            // Named fields must cover each difficulty of the enum, so adding one there makes such
            // entries fail until they are completed.
            var ofDifficulty = values.HasFields ? values.Field(difficulty.ToString()) ?? throw values.Mistake($"Values for {difficulty} are missing. Add them.") : values;
            AddPool(pools, variable, $"{type}_{difficulty}_{variable}_{variation}", ofDifficulty);
        }
    }

    /// <summary>
    /// Creates the shared component when the first variable needs it. Later missions must reuse it,
    /// because the draft refuses a second entity of the same name in a database.
    /// </summary>
    private static MissionVariablesData PoolsOf(DataNode place, ContentDraft draft)
    {
        if (draft.Content.Missions.VariablesData is null)
        {
            draft.Add<MissionsDatabase>(place, Pools, ComponentFactory.Get<MissionVariablesData>(Pools));
        }

        // Relies on the database exposing the component as soon as it has been added.
        return draft.Content.Missions.VariablesData!;
    }

    /// <summary>
    /// The variable decides both the dictionary and the type its values are converted to; game
    /// modes are read as whole numbers. A new variable needs a case here before missions can use
    /// it.
    /// </summary>
    private static void AddPool(MissionVariablesData pools, MissionVariableType variable, string key, DataNode values)
    {
        switch (variable)
        {
            case MissionVariableType.Resources:
                pools.Resources!.Add(key, new ResourceVariable { Values = Weigh<ResourceType>(values) });
                break;
            case MissionVariableType.GameMode:
                pools.GameModes!.Add(key, new BattleTypeVariable { Values = Weigh<int>(values) });
                break;
            case MissionVariableType.Amount:
                pools.Amounts!.Add(key, new AmountVariable { Values = Weigh<int>(values) });
                break;
            case MissionVariableType.Building:
                pools.Buildings!.Add(key, new BuildingVariable { Values = Weigh<BuildingType>(values) });
                break;
            case MissionVariableType.Species:
                pools.Species!.Add(key, new SpeciesVariable { Values = Weigh<DragonSpecies>(values) });
                break;
            case MissionVariableType.SpeciesA:
                pools.SpeciesA!.Add(key, new SpeciesVariable { Values = Weigh<DragonSpecies>(values) });
                break;
            case MissionVariableType.SpeciesB:
                pools.SpeciesB!.Add(key, new SpeciesVariable { Values = Weigh<DragonSpecies>(values) });
                break;
            case MissionVariableType.Rarity:
                pools.Rarity!.Add(key, new RarityVariable { Values = Weigh<DragonRarity>(values) });
                break;
            case MissionVariableType.Color:
                pools.Color!.Add(key, new ColorVariable { Values = Weigh<TileColor>(values) });
                break;
            case MissionVariableType.ColorA:
                pools.ColorA!.Add(key, new ColorAVariable { Values = Weigh<TileColor>(values) });
                break;
            case MissionVariableType.ColorB:
                pools.ColorB!.Add(key, new ColorBVariable { Values = Weigh<TileColor>(values) });
                break;
            default:
                throw values.Mistake($"Missions with the variable {variable} are not supported yet.");
        }
    }

    /// <summary>
    /// Gives each value the weight 1, in the order written. A repeated value does not become
    /// likelier: [5, 5, 10] yields 5 and 10 with equal weights. A single value counts as a list of
    /// one.
    /// </summary>
    private static OrderedDictionary<T, double> Weigh<T>(DataNode values) where T : notnull
    {
        var weights = new OrderedDictionary<T, double>();
        foreach (var value in values.Elements)
        {
            weights[(T)RecordBinder.Value(value, typeof(T))!] = 1;
        }

        return weights;
    }
}
