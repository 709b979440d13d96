/*
 * Sends no amount and no time of its own, so what has grown is for the server to reckon; the
 * answer brings the resources and a timestamp.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the rerolls that have grown meanwhile.</summary>
[SfcRequest("n.arena.reroll.refill")]
public sealed class ArenaRerollAutoRefillRequest : BackendRequest<ArenaRerollAutoRefillResponse>, IRepeatable;

[SfcResponse("n.arena.reroll.refill")]
public sealed class ArenaRerollAutoRefillResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("tmspt")] public long Timestamp { get; set; }
}
