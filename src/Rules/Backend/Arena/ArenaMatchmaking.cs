/*
 * Sends no parameters; the answer brings the private half of the arena, whose
 * GetActiveMatchmakingData gives the opponent to fight.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Looks for an opponent.</summary>
[SfcRequest("n.arena.matchmaking")]
public sealed class ArenaMatchmakingRequest : BackendRequest<ArenaMatchmakingResponse>, IRepeatable;

[SfcResponse("n.arena.matchmaking")]
public sealed class ArenaMatchmakingResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();
    [SfcParameter("log")] public string Log { get; set; } = "";
}
