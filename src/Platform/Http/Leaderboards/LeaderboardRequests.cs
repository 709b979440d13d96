using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Asks which leaderboards are running.</summary>
public sealed class GetActiveLeaderboardListRequest(ActiveLeaderboardListBody? body = null)
    : Request<ActiveLeaderboardListBody, ActiveLeaderboardListResponse>(
        Routes.OutsideServices, HttpMethod.Get, "activeLeaderboardsList", body);

/// <summary>Asks for the scores of some players.</summary>
public sealed class GetLeaderboardScoresByAccountIdsRequest(LeaderboardScoresByAccountIdsBody? body = null)
    : Request<LeaderboardScoresByAccountIdsBody, LeaderboardScoresByAccountIdsResponse>(
        Routes.OutsideServices, HttpMethod.Get, "leaderboardScoresByAccountIds", body);

/// <summary>Asks for the best of a leaderboard.</summary>
public sealed class GetTopAccountsLeaderboardRequest(TopAccountsLeaderboardBody? body = null)
    : Request<TopAccountsLeaderboardBody, TopAccountsLeaderboardResponse>(
        Routes.OutsideServices, HttpMethod.Get, "topAccountsLeaderboard", body);
