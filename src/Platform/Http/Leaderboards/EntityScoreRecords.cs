/*
 * Shapes the question for scores by entity id, and its answer, as JSON. The body carries entity
 * and leaderboard ids; the response holds a list of entries, each with one entity's scores.
 * LeaderboardValidators checks the body against the limits declared here.
 */
using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

public sealed class LeaderboardScoresByEntityIdsBody
{
    /// <summary>
    /// The limit itself still passes: 100 ids do, 101 do not.
    /// </summary>
    public const int EntityIdLimit = 100;

    public const int LeaderboardIdLimit = 3;

    public List<long> EntityIds { get; set; } = [];

    public List<long> LeaderboardIds { get; set; } = [];
}

public sealed class LeaderboardScoresByEntityIdsResponse
{
    [JsonPropertyName("collectionData")]
    public List<LeaderboardScoresByEntityIds> Entries { get; set; } = [];
}

/// <summary>The scores of one entity.</summary>
public sealed class LeaderboardScoresByEntityIds
{
    [JsonPropertyName("collectionWebResourceId")]
    public long EntityId { get; set; }

    public List<EntityLeaderboardScore> LeaderboardScores { get; set; } = [];
}

/// <summary>A score on one leaderboard, with its rank.</summary>
public sealed class EntityLeaderboardScore
{
    public long LeaderboardId { get; set; }

    public long LeaderboardScore { get; set; }

    public long LeaderboardMaxScore { get; set; }

    public long LeaderboardRank { get; set; }
}
