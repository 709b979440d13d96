namespace OmbrelNet.WebServices;

/// <summary>What the player has seen of a leaderboard, for the analytics.</summary>
public sealed class LeaderboardTrackingParameters
{
    public string LeaderboardType { get; set; } = "regular";

    /// <summary>-1 while he has none.</summary>
    public int PlayerRank { get; set; } = -1;

    public int RankDelta { get; set; }

    public List<string> ObservedShortProfileAccountIds { get; set; } = [];

    public List<string> ObservedShortProfileRank { get; set; } = [];
}
