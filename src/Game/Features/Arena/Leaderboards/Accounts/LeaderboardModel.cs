using OmbrelNet.WebServices;

namespace Social.Leaderboard;

/// <summary>The best players of one leaderboard. Where the player stands after a match is worked out here, before the server tells it.</summary>
public sealed class LeaderboardModel(long id, long refreshRateInSeconds)
{
    /// <summary>The last answer of the server, from which the next one differs.</summary>
    private Dictionary<long, LeaderboardEntry> _scores = new(LeaderboardProvider.TopLeaderboardAccountCount);

    public long Id { get; } = id;

    public long RefreshRateInSeconds { get; set; } = refreshRateInSeconds;

    public bool IsAutoRefreshActive { get; set; }

    /// <summary>When the list is next out of date, in Unix milliseconds.</summary>
    public long LastRefreshTimestamp { get; set; }

    public int MinimumScore { get; set; }

    /// <summary>By account, the best first.</summary>
    public OrderedDictionary<long, LeaderboardEntry> TopScores { get; private set; } = new(LeaderboardProvider.TopLeaderboardAccountCount);

    public LeaderboardEntry PlayerScore { get; set; } = new();

    private static long PlayerId => SocialManager.Services.GetAccountId();

    public bool IsRefreshTimeExpired() => LeaderboardProvider.Now >= LastRefreshTimestamp;

    public void PostponeRefresh() => LastRefreshTimestamp = LeaderboardProvider.Now + (RefreshRateInSeconds * TimeSpan.MillisecondsPerSecond);

    /// <summary>Takes over an answer of the server.</summary>
    public void UpdateScores(List<TopAccountLeaderboardScore> newScores)
    {
        var scores = new Dictionary<long, LeaderboardEntry>(LeaderboardProvider.TopLeaderboardAccountCount);
        foreach (var row in newScores.Where(row => row.LeaderboardScore >= MinimumScore))
        {
            scores[row.AccountId] = new LeaderboardEntry
            {
                Score = row.LeaderboardScore,
                Rank = row.LeaderboardRank,
                Differential = _scores.TryGetValue(row.AccountId, out var before) ? before.Rank - row.LeaderboardRank : 0,
            };
        }

        _scores = scores;
        Sort(scores);
        InitPlayerRank();
        PostponeRefresh();
    }

    /// <summary>Takes over what was kept on the disk.</summary>
    public void UpdateScores(Dictionary<long, LeaderboardEntry>? topScores)
    {
        if (topScores is { Count: > 0 })
        {
            Sort(topScores);
            InitPlayerRank();
        }
    }

    /// <summary>Finds the player on the list. For who has dropped out of it, the difference is how many ranks there are from the last one on.</summary>
    public void InitPlayerRank()
    {
        var before = PlayerScore.Rank;
        if (TopScores.TryGetValue(PlayerId, out var entry))
        {
            PlayerScore.Differential = before > 0 ? before - entry.Rank : 0;
            PlayerScore.Rank = entry.Rank;
            PlayerScore.MaxScore = Math.Max(PlayerScore.MaxScore, entry.MaxScore);
        }
        else
        {
            PlayerScore.Differential = before > 0 ? TopScores.Count - before + 1 : 0;
            PlayerScore.Rank = 0;
        }
    }

    public void ResetDifferential()
    {
        foreach (var entry in TopScores.Values)
        {
            entry.Differential = 0;
        }
    }

    /// <summary>Moves the player up or down the list. Who has just played goes before his equals after a gain, and behind them after a loss.</summary>
    /// <returns>None when nothing was played for, or it doesn't bring the player onto the list.</returns>
    public LeaderboardEntry? UpdatePlayerScore(int scoreDelta)
    {
        ResetDifferential();
        if (scoreDelta == 0)
        {
            return null;
        }

        PlayerScore.Score += scoreDelta;
        PlayerScore.MaxScore = Math.Max(PlayerScore.MaxScore, PlayerScore.Score);
        if (!TopScores.ContainsKey(PlayerId) && !TryEnter())
        {
            return null;
        }

        var before = PlayerScore.Rank;
        TopScores.Remove(PlayerId);
        var start = Math.Min(before, TopScores.Count + 1);
        var rank = scoreDelta > 0 ? Climb(start) : Fall(start);
        if (PlayerScore.Score < MinimumScore)
        {
            (PlayerScore.Differential, PlayerScore.Rank) = (0, 0);
        }
        else
        {
            PlayerScore.Differential = before - rank;
            PlayerScore.Rank = Math.Min(rank, LeaderboardProvider.TopLeaderboardAccountCount);
            TopScores.Insert(Math.Min(rank - 1, TopScores.Count), PlayerId, PlayerScore);
        }

        Sort(TopScores);
        return PlayerScore;
    }

    /// <summary>Puts the player at the end of the list. On a full one the last has to make room, who needs to be no better.</summary>
    private bool TryEnter()
    {
        var isFull = TopScores.Count >= LeaderboardProvider.TopLeaderboardAccountCount;
        if (PlayerScore.Score < MinimumScore || (isFull && PlayerScore.Score < TopScores.GetAt(TopScores.Count - 1).Value.Score))
        {
            return false;
        }

        if (isFull)
        {
            TopScores.RemoveAt(TopScores.Count - 1);
        }

        TopScores.Add(PlayerId, PlayerScore);
        PlayerScore.Rank = TopScores.Count;
        return true;
    }

    /// <summary>The others stand on the list without the player, who comes from this rank.</summary>
    private int Climb(int rank)
    {
        for (; rank > 1 && TopScores.GetAt(rank - 2).Value is var passed && PlayerScore.Score >= passed.Score; rank--)
        {
            passed.Rank++;
            passed.Differential = -1;
        }

        return rank;
    }

    private int Fall(int rank)
    {
        for (; rank <= TopScores.Count && TopScores.GetAt(rank - 1).Value is var passed && passed.Score >= PlayerScore.Score; rank++)
        {
            passed.Rank = rank;
            passed.Differential = 1;
        }

        return rank;
    }

    private void Sort(IEnumerable<KeyValuePair<long, LeaderboardEntry>> scores) =>
        TopScores = new(scores.OrderBy(static entry => entry.Value.Rank));
}
