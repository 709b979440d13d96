/*
 * Shapes the questions for the running leaderboards and for the top accounts or guilds of one,
 * with their answers. Accounts and guilds have separate classes, as they differ in the id and in
 * the extra flag for accounts.
 */
using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

public sealed class ActiveLeaderboardListBody;

public sealed class ActiveLeaderboardListResponse
{
    public List<long> LeaderboardIds { get; set; } = [];
}

public sealed class TopAccountsLeaderboardBody
{
    public long LeaderboardId { get; set; }

    /// <summary>
    /// Null leaves the field out of the JSON, while false is written, so the two are different
    /// questions.
    /// </summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public bool? IncludeCheaters { get; set; }

    /// <summary>
    /// Must be set: the default of 0 lies outside the ranks 1 to 500 that LeaderboardValidators
    /// accepts.
    /// </summary>
    public int MinLeaderboardRank { get; set; }

    public int MaxLeaderboardRank { get; set; }
}

public sealed class TopAccountsLeaderboardResponse
{
    public long RefreshRateInSeconds { get; set; }

    public List<TopAccountLeaderboardScore> TopLeaderboardScores { get; set; } = [];
}

/// <summary>The place of one player.</summary>
public sealed class TopAccountLeaderboardScore
{
    public long AccountId { get; set; }

    public long LeaderboardScore { get; set; }

    public int LeaderboardRank { get; set; }
}

public sealed class TopGuildsLeaderboardBody
{
    public long LeaderboardId { get; set; }

    public int MinLeaderboardRank { get; set; }

    public int MaxLeaderboardRank { get; set; }
}

public sealed class TopGuildsLeaderboardResponse
{
    public long RefreshRateInSeconds { get; set; }

    public List<TopGuildLeaderboardScore> TopLeaderboardScores { get; set; } = [];
}

/// <summary>The place of one guild.</summary>
public sealed class TopGuildLeaderboardScore
{
    public long GuildId { get; set; }

    public long LeaderboardScore { get; set; }

    public int LeaderboardRank { get; set; }
}
