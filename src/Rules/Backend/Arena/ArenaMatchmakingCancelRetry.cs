/*
 * Sends no parameters, so the request names no opponent. The answer brings the private half, where
 * RetryData shows whether a retry is still set.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Gives up another try.</summary>
[SfcRequest("n.arena.matchmaking_cancel_retry")]
public sealed class ArenaMatchmakingCancelRetryRequest : BackendRequest<ArenaMatchmakingCancelRetryResponse>, IRepeatable;

[SfcResponse("n.arena.matchmaking_cancel_retry")]
public sealed class ArenaMatchmakingCancelRetryResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData PrivateArenaData { get; set; } = new();
}
