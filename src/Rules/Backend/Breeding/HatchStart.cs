using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Puts an egg into a slot of the hatchery, or takes one out.</summary>
[SfcRequest("n.hatchery.start")]
public sealed class HatchStartRequest : BackendRequest<HatchStartResponse>
{
    [SfcParameter("slot_id")] public string SlotId { get; set; } = "";

    /// <summary>"add" or "remove".</summary>
    [SfcParameter("op")] public string Operation { get; set; } = "";
}

[SfcResponse("n.hatchery.start")]
public sealed class HatchStartResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdateResources { get; set; } = [];
    [SfcParameter("hatchery_slot")] public PlayerHatcherySlotData HatcherySlot { get; set; } = new();
}
