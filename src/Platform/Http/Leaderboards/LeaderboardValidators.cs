/*
 * Checks the bodies of leaderboard requests against limits on list lengths, ids, ranks and range
 * sizes. Each public method takes one type of body and hands its values to the private checks or
 * straight to Require, with a message that names the wrong value. The list limits come from the
 * body classes, while the bounds for ranks are kept here.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

/// <summary>Keeps questions about leaderboards within what the services answer.</summary>
[Interesting]
public static class LeaderboardValidators
{
    /// <summary>
    /// Both bounds are allowed ranks, for accounts and guilds alike.
    /// </summary>
    private const int LowestRank = 1;
    private const int HighestRank = 500;

    [Validator]
    public static void ValidateGetLeaderboardScoresByAccountIds(LeaderboardScoresByAccountIdsBody body)
    {
        IsLengthValid("Account", body.AccountIds, LeaderboardScoresByAccountIdsBody.AccountIdLimit);
        AreLeaderboardIdsValid(body.LeaderboardIds, LeaderboardScoresByAccountIdsBody.LeaderboardIdLimit);
    }

    [Validator]
    public static void ValidateGetLeaderboardScoresByEntityIds(LeaderboardScoresByEntityIdsBody body)
    {
        IsLengthValid("Entity", body.EntityIds, LeaderboardScoresByEntityIdsBody.EntityIdLimit);
        AreLeaderboardIdsValid(body.LeaderboardIds, LeaderboardScoresByEntityIdsBody.LeaderboardIdLimit);
    }

    [Validator]
    public static void ValidateGetLeaderboardScoresByGuildIds(LeaderboardScoresByGuildIdsBody body)
    {
        IsLengthValid("Guild", body.GuildIds, LeaderboardScoresByGuildIdsBody.GuildLimit);
        AreLeaderboardIdsValid(body.LeaderboardIds, LeaderboardScoresByGuildIdsBody.LeaderboardIdLimit);
    }

    [Validator]
    public static void ValidateGetTopAccountsLeaderboard(TopAccountsLeaderboardBody body) =>
        IsWindowValid(body.LeaderboardId, body.MinLeaderboardRank, body.MaxLeaderboardRank);

    [Validator]
    public static void ValidateGetTopGuildsLeaderboard(TopGuildsLeaderboardBody body) =>
        IsWindowValid(body.LeaderboardId, body.MinLeaderboardRank, body.MaxLeaderboardRank);

    /// <summary>
    /// Zero is allowed, and no upper bound is checked here.
    /// </summary>
    [Validator]
    public static void ValidateGetLeaderboardRankAndScoreRange(LeaderboardRankAndScoreBody body) =>
        Require(body.RangeSize >= 0, $"Range size {body.RangeSize} must be >= 0.");

    /// <summary>
    /// The two sides are checked apart, so one may be zero while the other is not.
    /// </summary>
    [Validator]
    public static void ValidateGetLeaderboardRankAndAsymmetricScoreRange(LeaderboardRankAndAsymmetricScoreBody body)
    {
        Require(body.BottomRangeSize >= 0, $"Bottom range size {body.BottomRangeSize} must be >= 0.");
        Require(body.TopRangeSize >= 0, $"Top range size {body.TopRangeSize} must be >= 0.");
    }

    /// <summary>
    /// An empty list passes, and so does one that is exactly as long as the limit.
    /// </summary>
    private static void IsLengthValid(string kind, List<long> ids, int limit) =>
        Require(ids.Count <= limit, $"{kind} Id list length {ids.Count} must be less than {limit}.");

    private static void AreLeaderboardIdsValid(List<long> ids, int limit)
    {
        IsLengthValid("Leaderboard", ids, limit);
        // Finds the first id below 1, or gives -1 when there is none: for 5, 0, 7 it is index 1.
        var wrong = ids.FindIndex(static id => id < 1);
        // ElementAtOrDefault gives 0 for index -1, where the indexer would throw while the message
        // is built for a valid list.
        Require(wrong < 0, $"Leaderboard Id {ids.ElementAtOrDefault(wrong)} at index {wrong} is invalid, must be greater than 0.");
    }

    private static void IsWindowValid(long leaderboardId, int lowest, int highest)
    {
        Require(
            lowest is >= LowestRank and <= HighestRank,
            $"Minimum leaderboard rank {lowest} must be between {LowestRank} and {HighestRank} inclusive.");
        Require(
            highest is >= LowestRank and <= HighestRank,
            $"Maximum leaderboard rank {highest} must be between {LowestRank} - {HighestRank} inclusive.");
        // Equal bounds are allowed and ask for a single rank: 10 to 10 passes, 11 to 10 does not.
        Require(
            lowest <= highest,
            $"Inverted bounds, minimum leaderboard rank {lowest} cannot be greater than maximum leaderboard rank {highest}.");
        Require(leaderboardId > 0, $"Leaderboard Id {leaderboardId} must be greater than 0.");
    }
}
