/*
 * Splits the dragon table into lists and indexes of released dragons when BuildCache runs, and
 * answers look-ups by id, component guid and species from them. The index by role is built from
 * the same released list, but only at the first query for a specialty, range or subtag. Look-ups
 * that return or start from an entity go to the base class instead and so reach unreleased dragons
 * too.
 */
namespace Kelvar.Data;

/// <summary>All kinds of dragons. Those that are not released exist for battles only and stand in no list.</summary>
[EcsDatabase("Dragon", "BIN_DRAGONS")]
public sealed class DragonDatabase : EcsDatabase<DragonDatabase>
{
    private readonly Dictionary<string, DragonData> _dragonsById = [];
    private readonly Dictionary<string, DragonData> _dragonsByGuid = [];
    private Dictionary<DragonSpecies, IReadOnlyList<DragonData>> _dragonsBySpecies = [];
    private ILookup<string, DragonData>? _dragonsByRole;

    public IReadOnlyList<DragonData> AllDragons { get; private set; } = [];

    public IReadOnlyList<string> AllDragonIds { get; private set; } = [];

    public IReadOnlyList<DragonData> AllSheep { get; private set; } = [];

    public override void BuildCache()
    {
        AllDragons = GetTable<DragonData>().FindAll(dragon => dragon.InRelease);
        // Taken from the whole table, so unlike AllDragons it also holds sheep that are not
        // released.
        AllSheep = GetTable<DragonData>().FindAll(dragon => dragon.Species == DragonSpecies.Sheep);
        AllDragonIds = [.. AllDragons.Select(dragon => dragon.Id!)];
        _dragonsBySpecies = AllDragons
            .GroupBy(dragon => dragon.Species)
            .ToDictionary(species => species.Key, species => (IReadOnlyList<DragonData>)[.. species]);
        // Emptied first because Add throws on a key that is already there. For the same reason,
        // two released dragons with one id or guid stop the build.
        _dragonsById.Clear();
        _dragonsByGuid.Clear();
        foreach (var dragon in AllDragons)
        {
            _dragonsById.Add(dragon.Id!, dragon);
            _dragonsByGuid.Add(dragon.Guid!, dragon);
        }
    }

    public DragonData? GetDragonById(string? id) => id is null ? null : _dragonsById.GetValueOrDefault(id);

    /// <summary>
    /// Expects the guid of the dragon component, not that of its entity.
    /// </summary>
    public DragonData? GetDragonByGuid(string? guid) => guid is null ? null : _dragonsByGuid.GetValueOrDefault(guid);

    /// <summary>Finds dragons that are not released as well.</summary>
    public DragonData? GetDragonByEntityGuid(string? guid) => FindByGuid<DragonData>(guid);

    /// <summary>
    /// Null when no released dragon has the species, but an empty list when all of them are unique
    /// and those are left out.
    /// </summary>
    public IReadOnlyList<DragonData>? GetAllDragonsOfSpecies(DragonSpecies species, bool includeUnique = true) =>
        !_dragonsBySpecies.TryGetValue(species, out var dragons) || includeUnique
            ? dragons
            : [.. dragons.Where(dragon => !dragon.IsUnique)];

    public IReadOnlyList<DragonData>? GetAllDragonsWithSpecialty(BattleSpecialty specialty) => WithRole(specialty);

    public IReadOnlyList<DragonData>? GetAllDragonsWithRange(BattleRange range) => WithRole(range);

    public IReadOnlyList<DragonData>? GetAllDragonsWithSubtag(BattleSubtag subtag) => WithRole(subtag);

    /// <summary>The entity of a kind. Common dragons are told apart by species and rarity, all others by name.</summary>
    public Entity? GetDragonEntityByData(string? entityName, DragonSpecies species, DragonRarity rarity, bool skipCache = false)
    {
        // A name with two or more underscores, such as "a_b_c", is looked up as it stands. For
        // "a_b" of an ordinary species the name is ignored, and the first entity with the same
        // species and rarity is returned.
        var isNamed = species is DragonSpecies.Boat or DragonSpecies.Sheep || species.IsAlphaSpecies()
            || entityName?.Count(letter => letter == '_') >= 2;
        return isNamed
            ? GetEntityByName(entityName, skipCache)
            : Entities?.Find(entity => entity.GetComponent<DragonData>() is { } dragon && dragon.Species == species && dragon.Rarity == rarity);
    }

    public override void PrepareForExport(bool isReleaseExport)
    {
        base.PrepareForExport(isReleaseExport);
        // GetAllEntities returns a new list, so removing entities inside the loop doesn't disturb
        // the enumeration.
        foreach (var entity in isReleaseExport ? GetAllEntities() : [])
        {
            if (entity.GetComponent<DragonData>() is { InRelease: false })
            {
                RemoveEntity(entity);
            }
        }
    }

    // The roles stand in another database, which may arrive later than this one.
    private IReadOnlyList<DragonData>? WithRole(IBattleTag role)
    {
        // A dragon with two roles gives two pairs and is found under both.
        _dragonsByRole ??= AllDragons
            .SelectMany(dragon => dragon.GetRoles(), (dragon, tag) => (dragon, tag))
            .Where(pair => !string.IsNullOrEmpty(pair.tag.Guid))
            .ToLookup(pair => pair.tag.Guid!, pair => pair.dragon);
        return role.Guid is { } guid && _dragonsByRole.Contains(guid) ? [.. _dragonsByRole[guid]] : null;
    }
}
