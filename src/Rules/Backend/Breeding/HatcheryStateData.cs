using System.Diagnostics.CodeAnalysis;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The slots of the hatchery that hold eggs.</summary>
public sealed class HatcheryStateData
{
    [SfcParameter("slots")] public List<PlayerHatcherySlotData> Slots { get; set; } = [];

    public bool TryGetHatcherySlot(string id, [NotNullWhen(true)] out PlayerHatcherySlotData? slot) => (slot = Slots.Find(other => other.Id == id)) != null;

    public void Insert(PlayerHatcherySlotData slot) => Slots.Add(slot);

    /// <summary>Whether any egg lies in a nest, hatched or not.</summary>
    public bool HasPendingHatch() => Slots.Exists(static slot => slot.Rewards.Count > 0);

    /// <summary>0 without eggs.</summary>
    public long GetMaxHatcheryEndTime() => Slots.Max(static slot => (long?)slot.GetEndTime()) ?? 0;

    /// <summary>The nest that is done with all of its eggs first.</summary>
    public PlayerHatcherySlotData? GetNextToHatch() => Slots.Where(static slot => slot.Rewards.Count > 0).MinBy(static slot => slot.GetEndTime());
}
