using Kelvar.Core;
using OmbrelNet.WebServices;

namespace Social.Leaderboard;

/// <summary>What the services have told about the leaderboards, and what the game tells of the player's score.</summary>
public sealed class LeaderboardEventBus : SocialEventBus
{
    public readonly BusEvent<List<long>> ActiveLeaderboardIdsReceived = new();
    public readonly BusEvent<LeaderboardModel> TopAccountsReceived = new();

    /// <summary>By account.</summary>
    public readonly BusEvent<Dictionary<long, List<LeaderboardScore>>> ScoresReceived = new();

    /// <summary>With the trophies that the player has won, or lost when they are negative.</summary>
    public readonly BusEvent<int> MatchEnded = new();
}
