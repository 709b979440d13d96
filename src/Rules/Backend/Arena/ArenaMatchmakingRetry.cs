/*
 * Names an earlier opponent by account id and bot id, and gets the private arena data back.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Wants to fight an opponent once more.</summary>
[SfcRequest("n.arena.matchmaking_retry")]
public sealed class ArenaMatchmakingRetryRequest : BackendRequest<ArenaMatchmakingRetryResponse>, IRepeatable
{
    [SfcParameter("opponentId")] public long OpponentId { get; set; }
    /// <summary>
    /// Empty rather than null when unset, while BotId of ArenaMatchmakingData may be null, so a
    /// null from there has to be replaced first.
    /// </summary>
    [SfcParameter("botId")] public string BotId { get; set; } = "";
}

[SfcResponse("n.arena.matchmaking_retry")]
public sealed class ArenaMatchmakingRetryResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData PrivateArenaData { get; set; } = new();
}
