using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the season and its leaders, who come as an event.</summary>
[SfcRequest("n.arena.leaderboard_get_season")]
public sealed class LeaderboardGetSeasonalRequest : BackendRequest<LeaderboardGetSeasonalResponse>, IRepeatable;

[SfcResponse("n.arena.leaderboard_get_season")]
public sealed class LeaderboardGetSeasonalResponse : BackendResponse;
