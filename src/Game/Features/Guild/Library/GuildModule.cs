/*
 * Sets up the guild feature: Create registers the event buses, the model, the manager, the
 * connectors and the controllers with the social manager, in that order. The navigation, icon,
 * purchase and command services from the constructor go only to the manager. The controllers get
 * nothing but the social manager.
 */
namespace Social;

/// <summary>Guilds: finding, founding and running them.</summary>
/// <param name="connectors">Join guilds with the other social features.</param>
public sealed class GuildModule(IGuildNavigation navigation, IGuildIcon icon, IGuildPurchase purchase, IGuildCommand command, List<IConnector> connectors) : IModule
{
    public void Create(SocialManager socialManager)
    {
        socialManager.RegisterEventBus(new GuildEventBus());
        socialManager.RegisterEventBus(new GuildViewEventBus());
        socialManager.RegisterModel(new GuildModel());
        socialManager.RegisterManager(new GuildManager(socialManager, navigation, icon, purchase, command));
        // A connector may ask for the others as it starts: GuildNotificationConnector fetches
        // GuildModel and GuildManager in its Initialize, so both must be registered before that
        // runs.
        socialManager.RegisterConnectors(connectors);
        socialManager.RegisterController(new GuildLockedController(socialManager));
        socialManager.RegisterController(new GuildBrowserController(socialManager));
        socialManager.RegisterController(new GuildProfileController(socialManager));
        socialManager.RegisterController(new EditGuildController(socialManager));
        socialManager.RegisterController(new ChangeGuildIconController(socialManager));
        socialManager.RegisterController(new FindGuildController(socialManager));
        socialManager.RegisterController(new RequestJoinGuildController(socialManager));
        socialManager.RegisterController(new InviteMemberController(socialManager));
        socialManager.RegisterController(new ReportGuildController(socialManager));
        socialManager.RegisterController(new GuildCreationConfirmationController(socialManager));
    }
}
