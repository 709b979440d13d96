/*
 * Shapes the question for scores by guild id, and its answer, as JSON, with limits that
 * LeaderboardValidators checks.
 */
using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

public sealed class LeaderboardScoresByGuildIdsBody
{
    public const int GuildLimit = 100;

    public const int LeaderboardIdLimit = 3;

    public List<long> GuildIds { get; set; } = [];

    public List<long> LeaderboardIds { get; set; } = [];
}

public sealed class LeaderboardScoresByGuildIdsResponse
{
    [JsonPropertyName("collectionData")]
    public List<LeaderboardScoresByGuildIds> Entries { get; set; } = [];
}

/// <summary>The scores of one guild.</summary>
public sealed class LeaderboardScoresByGuildIds
{
    [JsonPropertyName("collectionWebResourceId")]
    public long GuildId { get; set; }

    /// <summary>
    /// The capital B belongs to the name in the JSON, so the name of the property can't stand in
    /// for it.
    /// </summary>
    [JsonPropertyName("leaderBoardScores")]
    public List<LeaderboardScore> LeaderboardScores { get; set; } = [];
}
