using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The slots of the hatchery that hold eggs.</summary>
public sealed class HatcheryStateData
{
    [SfcParameter("slots")] public List<PlayerHatcherySlotData> Slots { get; set; } = [];
}
