using Kelvar.Data;

namespace Kelvar;

/// <content>The hatchery and how many eggs it could take.</content>
public sealed partial class PlayerModel
{
    public HatcheryStateData Hatchery { get; set; } = new();

    /// <summary>Before this server time no further egg may be asked for.</summary>
    public long HatcheryNextCallTime { get; set; }

    /// <summary>The eggs that the player could have hatched now.</summary>
    public int GetHatchableCount()
    {
        if (!BuildingsState.GetBuildingUnlocked(BuildingType.Hatchery) || BuildingUtil.IsBuildingUpgrading(BuildingType.Hatchery))
        {
            return 0;
        }

        var slots = SlotsDatabase.Get().GetEntitiesByType(SlotType.Hatchery).Select(entity => entity.GetComponent<SlotData>()!).ToList();
        if (slots.Find(slot => slot.HatchType == HatchSlotType.Common) is not { } common)
        {
            return 0;
        }

        var busy = Hatchery.Slots.FindAll(slot => slot.IsHatching());
        var isFull = busy.Count >= GetHatchingCapacity() && !busy.Exists(slot => slot.Id == common.Guid);
        return isFull
            ? slots.Where(slot => busy.Exists(other => other.Id == slot.Guid)).Select(GetMaxHatchableEggsForSlot).DefaultIfEmpty(0).Max()
            : GetMaxHatchableEggsForSlot(common);
    }

    /// <summary>How many eggs of a slot the player can pay. Nothing limits those that cost nothing.</summary>
    public int GetMaxHatchableEggsForSlot(SlotData slot) => (slot.UseCosts ?? []).Select(CountPayable).DefaultIfEmpty(int.MaxValue).Min();

    private int GetHatchingCapacity()
    {
        var level = BuildingsState.BuildingsLevels.GetValueOrDefault(BuildingType.Hatchery);
        return BuildingDatabase.Get().Get<HatcheryBuildingData>(BuildingType.Hatchery, level)?.Hatchery?.HatchingCapacity ?? 0;
    }
}
