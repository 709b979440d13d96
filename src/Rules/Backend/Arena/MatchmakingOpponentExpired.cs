/*
 * Sends no opponent id, so the server has to know which opponent is meant; the answer brings the
 * private arena data.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Tells that the opponent was not fought in time.</summary>
[SfcRequest("n.arena.matchmaking_opponent_expired")]
public sealed class MatchmakingOpponentExpiredRequest : BackendRequest<MatchmakingOpponentExpiredResponse>, IRepeatable;

[SfcResponse("n.arena.matchmaking_opponent_expired")]
public sealed class MatchmakingOpponentExpiredResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();
}
