/*
 * Names the opponent by account id alone, without the bot id that the retry request has, and gets
 * the private arena data back.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Wants to fight someone who has attacked the player.</summary>
[SfcRequest("n.arena.matchmaking_revenge")]
public sealed class ArenaMatchmakingRevengeRequest : BackendRequest<ArenaMatchmakingRevengeResponse>, IRepeatable
{
    [SfcParameter("opponentId")] public long OpponentId { get; set; }
}

[SfcResponse("n.arena.matchmaking_revenge")]
public sealed class ArenaMatchmakingRevengeResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData PrivateArenaData { get; set; } = new();
}
