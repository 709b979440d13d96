/*
 * Shapes two questions for the scores around one entity on a leaderboard, and their answers. One
 * body has a single range size, the other a size for each side, and LeaderboardValidators refuses
 * negative ones. Both responses carry a failure reason beside a list of RangedLeaderboardScore, so
 * a change to that class touches both.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class LeaderboardRankAndScoreBody
{
    public long LeaderboardId { get; set; }

    public long EntityId { get; set; }

    public long RangeSize { get; set; }
}

public sealed class LeaderboardRankAndScoreResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonPropertyName("rangedLeaderboardScores")]
    public List<RangedLeaderboardScore> Scores { get; set; } = [];

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        /// <summary>
        /// As the zero value, this is what FailureReason holds when the answer leaves the field
        /// out.
        /// </summary>
        None = 0,

        [WireName("g")]
        EntityNotPresent = 1,
    }
}

public sealed class LeaderboardRankAndAsymmetricScoreBody
{
    public long LeaderboardId { get; set; }

    public long EntityId { get; set; }

    public long BottomRangeSize { get; set; }

    public long TopRangeSize { get; set; }
}

public sealed class LeaderboardRankAndAsymmetricScoreResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonPropertyName("rangedLeaderboardScores")]
    public List<RangedLeaderboardScore> Scores { get; set; } = [];

    /// <summary>
    /// A type of its own despite the same values as in LeaderboardRankAndScoreResponse: a new
    /// reason in one does not appear in the other.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        EntityNotPresent = 1,
    }
}

/// <summary>A score near the one asked about.</summary>
public sealed class RangedLeaderboardScore
{
    public long EntityId { get; set; }

    [JsonPropertyName("leaderboardScore")]
    public long Score { get; set; }

    [JsonPropertyName("leaderboardRank")]
    public long Rank { get; set; }
}
