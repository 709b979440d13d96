/*
 * Answers breeding questions in two ways. Odds and cross-breeding rules are found by scanning
 * their tables, while the pairs that yield a dragon come from a map that ParentPairs.Find builds
 * once from this database and the dragons. BuildCache arranges for that map to be prepared, and
 * GetParentsPairs builds it on demand if it is not there yet. Callers get a copy of the list of
 * pairs, so changing it leaves the map intact.
 */
namespace Kelvar.Data;

/// <summary>Who can breed with whom, and what comes out.</summary>
[EcsDatabase("Breeding", "BIN_BREEDING")]
public sealed class BreedingDatabase : EcsDatabase<BreedingDatabase>
{
    private readonly BackgroundCache<Dictionary<string, List<ParentPair>>> _parents;

    /// <summary>
    /// Content is read only when the map is built, not in the constructor.
    /// </summary>
    public BreedingDatabase() => _parents = new(() => ParentPairs.Find(this, Content!.Dragons));

    /// <summary>
    /// The map needs the dragons as well as this database, so its preparation is tied to the
    /// loading of DragonDatabase.
    /// </summary>
    public override void BuildCache() => Content!.WhenLoaded<DragonDatabase>(_parents.Prepare);

    /// <summary>The odds for two parents, by their species and the highest tiers of their kinds.</summary>
    public BreedingWeightData? GetWeightData(DragonData dominant, DragonData recessive) => GetTable<BreedingWeightData>().Find(weights =>
        weights.BreedType == (dominant.Species == recessive.Species ? BreedType.Regular : BreedType.Cross)
        && weights.DragonATier == dominant.MaxTier
        && weights.DragonBTier == recessive.MaxTier);

    /// <summary>
    /// Null when either kind is unknown. Order counts: highest tiers 3 and 4 need a row with A 3
    /// and B 4, not the reverse.
    /// </summary>
    public BreedingWeightData? GetWeightData(PlayerDragonData dominant, PlayerDragonData recessive) =>
        Content!.Dragons.GetDragonById(dominant.Id) is { } first && Content.Dragons.GetDragonById(recessive.Id) is { } second ? GetWeightData(first, second) : null;

    public Entity? GetWeightDataEntity(int tierA, int tierB, BreedType breedType) => Entities?.Find(entity =>
        entity.GetComponent<BreedingWeightData>() is { } weights
        && weights.DragonATier == tierA && weights.DragonBTier == tierB && weights.BreedType == breedType);

    /// <summary>
    /// A rule has a direction: one from source to target says nothing about the way back.
    /// </summary>
    public CrossBreedingData? GetCrossBreedingData(DragonSpecies dragonSpecies, DragonSpecies targetSpecies) =>
        GetTable<CrossBreedingData>().Find(rule => rule.SourceSpecie == dragonSpecies && rule.TargetSpecie == targetSpecies);

    public List<CrossBreedingData> GetCrossBreedingData(DragonSpecies dragonSpecies) =>
        GetTable<CrossBreedingData>().FindAll(rule => rule.SourceSpecie == dragonSpecies);

    public Entity? GetCrossBreedingDataEntity(DragonSpecies sourceSpecies, DragonSpecies targetSpecies) => Entities?.Find(entity =>
        entity.GetComponent<CrossBreedingData>() is { } rule && rule.SourceSpecie == sourceSpecies && rule.TargetSpecie == targetSpecies);

    /// <summary>All pairs that can produce a dragon; null when none can.</summary>
    public List<ParentPair>? GetParentsPairs(string dragonId) =>
        _parents.Value.TryGetValue(dragonId, out var pairs) ? [.. pairs] : null;

    /// <summary>Every dragon that is a parent in one of those pairs.</summary>
    public List<DragonData> GetAllUniqueParents(string dragonId) =>
        [.. (GetParentsPairs(dragonId) ?? []).SelectMany(pair => (DragonData[])[pair.Dominant, pair.Recessive]).Distinct()];
}
