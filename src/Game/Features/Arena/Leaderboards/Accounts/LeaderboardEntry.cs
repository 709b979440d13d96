namespace Social.Leaderboard;

/// <summary>One row of a leaderboard.</summary>
public sealed class LeaderboardEntry
{
    public long Score { get; set; }

    /// <summary>The server tells it only of the player.</summary>
    public long MaxScore { get; set; }

    /// <summary>The best has 1; 0 for who isn't ranked.</summary>
    public int Rank { get; set; }

    /// <summary>The ranks won since the state before; negative where they were lost.</summary>
    public int Differential { get; set; }
}
