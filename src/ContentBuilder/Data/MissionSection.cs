using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// Missions, named after their type. "variables" lists what varies, the amount first, and for each difficulty the values among
/// which a new mission picks; a plain list holds for all difficulties.
/// </summary>
public sealed class MissionSection : Section
{
    private const string Pools = "mission variables";

    public override string Name => "missions";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var type = (MissionType)RecordBinder.Value(place, typeof(MissionType))!;
        var key = name.ToLowerInvariant();
        var mission = new MissionTemplateData
        {
            Type = type,
            TitleLocalizationKey = $"mission_{key}_title",
            DescLocalizationKey = $"mission_{key}_desc",
            VariableTypes = [],
            VariationCount = 1,
        };
        foreach (var (kind, values) in value.Field("variables")?.Fields ?? [])
        {
            var variable = (MissionVariableType)RecordBinder.Value(kind, typeof(MissionVariableType))!;
            mission.VariableTypes.Add(variable);
            foreach (var difficulty in Enum.GetValues<MissionDifficulty>())
            {
                var ofDifficulty = values.HasFields
                    ? values.Field(difficulty.ToString()) ?? throw values.Mistake($"Values for {difficulty} are missing.")
                    : values;
                AddPool(PoolsOf(place, draft), variable, $"{type}_{difficulty}_{variable}_1", ofDifficulty);
            }
        }

        draft.Add<MissionsDatabase>(place, name, mission);
    }

    private static MissionVariablesData PoolsOf(DataNode place, ContentDraft draft)
    {
        if (draft.Content.Missions.VariablesData is null)
        {
            draft.Add<MissionsDatabase>(place, Pools, ComponentFactory.Get<MissionVariablesData>(Pools));
        }

        return draft.Content.Missions.VariablesData!;
    }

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
