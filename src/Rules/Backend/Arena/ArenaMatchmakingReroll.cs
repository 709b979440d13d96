/*
 * Asks for another opponent without naming a price, and gets the private arena data back together
 * with the resources. It costs something and, unlike the request that takes an opponent, is not
 * marked IRepeatable.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays for another opponent.</summary>
[SfcRequest("n.arena.matchmaking_reroll")]
public sealed class ArenaMatchmakingRerollRequest : BackendRequest<ArenaMatchmakingRerollResponse>;

[SfcResponse("n.arena.matchmaking_reroll")]
public sealed class ArenaMatchmakingRerollResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData PrivateArenaData { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("log")] public string Log { get; set; } = "";
}
