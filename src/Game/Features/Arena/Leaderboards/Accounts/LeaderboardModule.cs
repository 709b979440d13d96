namespace Social.Leaderboard;

/// <summary>The leaderboards of all players, apart from those of the arena's seasons.</summary>
public sealed class LeaderboardModule : IModule
{
    public void Create(SocialManager socialManager)
    {
        socialManager.RegisterEventBus(new LeaderboardEventBus());
        socialManager.RegisterManager(new LeaderboardProvider(socialManager));
        socialManager.RegisterController(new LeaderboardController(socialManager));
    }
}
