/*
 * Confirms the end of the season without any parameters and brings back what the player ends up
 * with. The request is marked IRewarding, whereas ArenaEndSeasonRequest, which only asks, is
 * marked IRepeatable.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Ends the player's season and takes its rewards.</summary>
[SfcRequest("n.arena.end_season_confirm")]
public sealed class ArenaEndSeasonConfirmRequest : BackendRequest<ArenaEndSeasonConfirmResponse>, IRewarding;

[SfcResponse("n.arena.end_season_confirm")]
public sealed class ArenaEndSeasonConfirmResponse : BackendResponse
{
    /// <summary>
    /// Both halves of the arena come together here, while a matchmaking answer brings only the
    /// private one.
    /// </summary>
    [SfcParameter("arenaRemote")] public ArenaData.RemoteData Remote { get; set; } = new();
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("rank")] public int Rank { get; set; }
    [SfcParameter("rank_bracket")] public int RankBracket { get; set; }
    [SfcParameter("finalTrophies")] public int FinalTrophyCount { get; set; }
    [SfcParameter("finalHighScore")] public int FinalHighScore { get; set; }
}
