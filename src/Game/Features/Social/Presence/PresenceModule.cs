/*
 * Registers the model before the manager, whose constructor looks the model up.
 */
namespace Social.Presence;

public sealed class PresenceModule : IModule
{
    public void Create(SocialManager socialManager)
    {
        socialManager.RegisterModel(new PresenceModel());
        socialManager.RegisterManager(new PresenceManager(socialManager));
    }
}
