/*
 * Sends no wishes about the bot, and the answer has no field of its own for it, only the private
 * arena data.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for a made-up opponent.</summary>
[SfcRequest("n.arena.matchmaking_request_bot")]
public sealed class MatchmakingRequestBotRequest : BackendRequest<MatchmakingRequestBotResponse>, IRepeatable;

[SfcResponse("n.arena.matchmaking_request_bot")]
public sealed class MatchmakingRequestBotResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();
}
