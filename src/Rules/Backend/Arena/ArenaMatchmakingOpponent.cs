/*
 * Sends the account id of a proposed opponent and gets the private arena data back, or a
 * CustomError from the base response when the server refuses.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes the opponent whom matchmaking has proposed.</summary>
[SfcRequest("n.arena.matchmaking_opponent")]
public sealed class ArenaMatchmakingOpponentRequest : BackendRequest<ArenaMatchmakingOpponentResponse>, IRepeatable
{
    [SfcParameter("a")] public long AccountId { get; set; }
}

[SfcResponse("n.arena.matchmaking_opponent")]
public sealed class ArenaMatchmakingOpponentResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();
}
