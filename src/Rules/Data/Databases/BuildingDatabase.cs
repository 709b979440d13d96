namespace Kelvar.Data;

/// <summary>The levels of the village's buildings.</summary>
[EcsDatabase("Building", "BIN_BUILDINGS")]
public sealed class BuildingDatabase : EcsDatabase<BuildingDatabase>
{
    /// <summary>Those that players build and upgrade.</summary>
    public static readonly IReadOnlyList<BuildingType> Types =
        [BuildingType.Meadery, BuildingType.Fishery, BuildingType.Hatchery, BuildingType.Breedery, BuildingType.Missions];

    private readonly List<IBuildingComponent> _buildings = [];
    private ILookup<(Type, int), IBuildingComponent> _byLevel = Array.Empty<IBuildingComponent>().ToLookup(LevelOf);

    public override void BuildCache()
    {
        _buildings.Clear();
        foreach (var entity in Entities ?? [])
        {
            _buildings.AddRange(((IBuildingComponent?[])
            [
                entity.GetComponent<BreederyBuildingData>(), entity.GetComponent<GeneratorBuildingData>(),
                entity.GetComponent<HatcheryBuildingData>(), entity.GetComponent<MissionsBuildingData>(),
            ]).OfType<IBuildingComponent>());
        }

        _byLevel = _buildings.ToLookup(LevelOf);
    }

    public GeneratorBuildingData? GetGenerator(ResourceType resource, int level) => _byLevel[(typeof(GeneratorBuildingData), level)]
        .Cast<GeneratorBuildingData>()
        .FirstOrDefault(building => building.Generator?.ResourceType == resource);

    public IBuildingComponent? Get(BuildingType type, int level) => type switch
    {
        BuildingType.Meadery => GetGenerator(ResourceType.Coin, level),
        BuildingType.Fishery => GetGenerator(ResourceType.Fish, level),
        BuildingType.Hatchery => GetBuildingByLevel<HatcheryBuildingData>(level),
        BuildingType.Breedery => GetBuildingByLevel<BreederyBuildingData>(level),
        BuildingType.Missions => GetBuildingByLevel<MissionsBuildingData>(level),
        _ => null,
    };

    public TBuilding? Get<TBuilding>(BuildingType type, int level) where TBuilding : class, IBuildingComponent => Get(type, level) as TBuilding;

    public T? GetBuildingByLevel<T>(int level) where T : class, IBuildingComponent => (T?)_byLevel[(typeof(T), level)].FirstOrDefault();

    /// <summary>All levels of one kind of building, or of all kinds for the common interface.</summary>
    public List<T> GetBuildings<T>() where T : class, IBuildingComponent => [.. _buildings.OfType<T>()];

    /// <summary>What a new player level opens.</summary>
    public List<Upgrade> GetUpgradesForLevel(int playerLevel) =>
        [.. _buildings.Select(building => building.Upgrade).OfType<Upgrade>().Where(upgrade => upgrade.PlayerMinLevel == playerLevel)];

    /// <summary>The lowest level of the breeding house that breeds a rarity.</summary>
    public int GetBreederyLevelForRarity(DragonRarity rarity) => GetTable<BreederyBuildingData>()
        .Where(building => building.Breedery?.BestBreedLevel == rarity)
        .Select(building => building.Upgrade?.Level ?? 1)
        .DefaultIfEmpty(1)
        .Min();

    /// <summary>The lowest level of the hatchery that hatches in more nests at once than so many; none above the most.</summary>
    public HatcheryBuildingData? FindHatcheryForMore(int nests) => GetTable<HatcheryBuildingData>()
        .Where(building => building.Hatchery?.HatchingCapacity > nests)
        .MinBy(static building => building.Upgrade?.Level);

    private static (Type, int) LevelOf(IBuildingComponent building) => (building.GetType(), building.Upgrade?.Level ?? 0);
}
