/*
 * Sends neither a price nor the length of the streak, so the server settles both; the answer
 * brings the resources and the private arena data.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays to keep a win streak.</summary>
[SfcRequest("n.arena.winstreak")]
public sealed class ContinueWinStreakRequest : BackendRequest<ContinueWinStreakResponse>;

[SfcResponse("n.arena.winstreak")]
public sealed class ContinueWinStreakResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdateResources { get; set; } = [];
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData PrivateArenaData { get; set; } = new();
}
