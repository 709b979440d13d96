namespace Social;

/// <summary>The game's screens of profiles. Each tells its controller what can be done to it, and is told what to show.</summary>
public interface IPlayerProfileNavigation
{
    void ShowPlayerProfile(Func<PlayerPrivateProfileBindings, PlayerPrivateProfileParameters> initializationCallback);

    void ShowPublicProfile(long accountId, Func<PublicProfileBindings, PublicProfileParameters> initializationCallback);
}
