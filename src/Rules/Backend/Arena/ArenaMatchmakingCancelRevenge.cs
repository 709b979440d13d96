/*
 * Sends no parameters, so the request names no opponent. The answer brings the private half, where
 * RevengeData shows whether a revenge is still set.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Gives up a revenge.</summary>
[SfcRequest("n.arena.matchmaking_cancel_revenge")]
public sealed class ArenaMatchmakingCancelRevengeRequest : BackendRequest<ArenaMatchmakingCancelRevengeResponse>, IRepeatable;

[SfcResponse("n.arena.matchmaking_cancel_revenge")]
public sealed class ArenaMatchmakingCancelRevengeResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData PrivateArenaData { get; set; } = new();
}
