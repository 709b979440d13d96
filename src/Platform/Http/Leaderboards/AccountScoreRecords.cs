/*
 * Asks for the scores of several players on several leaderboards, and holds the reply as one entry
 * per player with a list of scores inside.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class LeaderboardScoresByAccountIdsBody
{
    /// <summary>
    /// A request at both limits covers 100 × 3 = 300 pairs of player and leaderboard. The lists
    /// below are plain and don't enforce this.
    /// </summary>
    public const int AccountIdLimit = 100;

    public const int LeaderboardIdLimit = 3;

    public List<long> AccountIds { get; set; } = [];

    public List<long> LeaderboardIds { get; set; } = [];
}

[Cacheable(Persistence.Session, Scope.User, LoadCondition.OnThrottled, time: 15, cycle: 0)]
public sealed class LeaderboardScoresByAccountIdsResponse
{
    [JsonPropertyName("collectionData")]
    public List<LeaderboardScoresByAccountIds> Entries { get; set; } = [];
}

/// <summary>The scores of one player.</summary>
public sealed class LeaderboardScoresByAccountIds
{
    [JsonPropertyName("collectionWebResourceId")]
    public long AccountId { get; set; }

    /// <summary>
    /// The capital B belongs to the wire name, unlike in "leaderboardScore" below.
    /// </summary>
    [JsonPropertyName("leaderBoardScores")]
    public List<LeaderboardScore> LeaderboardScores { get; set; } = [];
}

/// <summary>A score on one leaderboard.</summary>
public sealed class LeaderboardScore
{
    public long LeaderboardId { get; set; }

    /// <summary>
    /// Can't be called LeaderboardScore, because C# forbids a member named like its class; the
    /// attribute supplies the wire name.
    /// </summary>
    [JsonPropertyName("leaderboardScore")]
    public long Score { get; set; }

    public long LeaderboardMaxScore { get; set; }
}
