namespace Kelvar.Data;

/// <summary>The slots of the hatchery.</summary>
[EcsDatabase("Slots", "BIN_SLOTS")]
public sealed class SlotsDatabase : EcsDatabase<SlotsDatabase>
{
    private Dictionary<string, int>? _unlockLevels;
    private HashSet<string>? _availableDragons;

    /// <summary>The hatchery level that opens each slot, by the name of its entity.</summary>
    public IReadOnlyDictionary<string, int> HatcherySlotUnlockLevel => _unlockLevels ??= FindUnlockLevels();

    public List<Entity> GetEntitiesByType(SlotType slotType) =>
        GetAllEntities().FindAll(entity => entity.GetComponent<SlotData>() is { } slot && slot.SlotType == slotType);

    public Entity? GetEntityByData(SlotData data) => Entities?.Find(entity => entity.GetComponent<SlotData>() == data);

    /// <summary>Whether a dragon, named by its reward, can come out of an egg.</summary>
    public bool CanGetDragon(string dragonId) => (_availableDragons ??= FindDragons()).Contains(dragonId);

    private Dictionary<string, int> FindUnlockLevels()
    {
        var levels = new Dictionary<string, int>();
        foreach (var hatchery in Content!.Buildings.GetBuildings<HatcheryBuildingData>())
        {
            if (GetEntityByName(hatchery.Hatchery?.SpotUnlocked) is { Name: { } name })
            {
                levels.TryAdd(name, hatchery.Upgrade?.Level ?? 0);
            }
        }

        return levels;
    }

    private HashSet<string> FindDragons() => [.. GetEntitiesByType(SlotType.Hatchery)
        .SelectMany(entity => Content!.Rewards.EvaluateDragonList(entity.GetComponent<SlotData>()?.RewardId))];
}
