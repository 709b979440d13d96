/*
 * Registers the parts of the name feature with SocialManager. The order matters: buses and model
 * go in first, then the manager, then the controllers, because those for names and pictures fetch
 * the manager, the model and the view bus in their constructors.
 */
namespace Social.GamerId;

/// <summary>The names and pictures of players: looking them up, changing and reporting them.</summary>
public sealed class GamerIdModule(IGamerIdNavigation navigation, IGamerIdPurchase purchase, IGamerIcon icon, IGamerIdLocalization localization) : IModule
{
    public void Create(SocialManager socialManager)
    {
        socialManager.RegisterEventBus(new GamerIdEventBus());
        socialManager.RegisterEventBus(new GamerIdViewEventBus());
        socialManager.RegisterModel(new GamerIdModel());
        socialManager.RegisterManager(new GamerIdManager(socialManager, navigation, purchase, icon, localization));
        socialManager.RegisterController(new ChangeGamerIdController(socialManager));
        socialManager.RegisterController(new ChangeGamerIdCoppaController(socialManager));
        socialManager.RegisterController(new ReportGamerIdController(socialManager));
        socialManager.RegisterController(new ChangeGamerIconController(socialManager));
    }
}
