using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Asks which leaderboards are running.</summary>
public sealed class GetActiveLeaderboardListRequest()
    : Request<ActiveLeaderboardListBody, ActiveLeaderboardListResponse>(HttpMethod.Get, "activeLeaderboardsList", null);

/// <summary>Asks for the scores of some players.</summary>
public sealed class GetLeaderboardScoresByAccountIdsRequest(LeaderboardScoresByAccountIdsBody body)
    : Request<LeaderboardScoresByAccountIdsBody, LeaderboardScoresByAccountIdsResponse>(
        HttpMethod.Get, "leaderboardScoresByAccountIds", body);

/// <summary>Asks for the best of a leaderboard.</summary>
public sealed class GetTopAccountsLeaderboardRequest(TopAccountsLeaderboardBody body)
    : Request<TopAccountsLeaderboardBody, TopAccountsLeaderboardResponse>(HttpMethod.Get, "topAccountsLeaderboard", body);
