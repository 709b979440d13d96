namespace Social;

/// <summary>The player's own profile, and those of the others.</summary>
public sealed class PlayerProfileModule(IPlayerProfileNavigation navigation) : IModule
{
    public void Create(SocialManager socialManager)
    {
        socialManager.RegisterEventBus(new PlayerProfileEventBus());
        socialManager.RegisterManager(new PlayerProfileManager(navigation));
        socialManager.RegisterController(new PlayerProfileController(socialManager));
        socialManager.RegisterController(new PlayerPublicProfileController(socialManager));
    }
}

/// <summary>Keeps the game's screens for the controllers of profiles.</summary>
public sealed class PlayerProfileManager(IPlayerProfileNavigation navigation) : IDisposable
{
    public IPlayerProfileNavigation Navigation { get; } = navigation;

    public void Dispose()
    {
    }
}
