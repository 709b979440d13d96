/*
 * Names one slot and no price, so the server settles the cost. The answer brings the resources,
 * the hatchery and a list of dragons, which the answer to the video speed-up does not have.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays to hatch the eggs of a slot now.</summary>
[SfcRequest("n.hatchery.speedup")]
public sealed class HatchSpeedUpRequest : BackendRequest<HatchSpeedUpResponse>
{
    [SfcParameter("slot_id")] public string SlotId { get; set; } = "";
}

[SfcResponse("n.hatchery.speedup")]
public sealed class HatchSpeedUpResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdateResources { get; set; } = [];
    [SfcParameter("htc")] public HatcheryStateData HatcheryState { get; set; } = new();
    [SfcParameter("drg")] public List<PlayerDragonData> UpdateDragons { get; set; } = [];
}
