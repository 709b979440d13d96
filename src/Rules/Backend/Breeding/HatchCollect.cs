/*
 * Takes any number of slots in one command, and gets the dragons back with a HatcheryStateData,
 * not with single slots as the answer to HatchStartRequest does.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes the dragons that have hatched.</summary>
[SfcRequest("n.hatchery.collect")]
public sealed class HatchCollectRequest : BackendRequest<HatchCollectResponse>
{
    [SfcParameter("slot_ids")] public List<string> SlotIds { get; set; } = [];
}

[SfcResponse("n.hatchery.collect")]
public sealed class HatchCollectResponse : BackendResponse
{
    [SfcParameter("drg")] public List<PlayerDragonData> UpdateDragons { get; set; } = [];
    [SfcParameter("htc")] public HatcheryStateData HatcheryState { get; set; } = new();
}
