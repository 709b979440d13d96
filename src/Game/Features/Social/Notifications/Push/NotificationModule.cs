using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Social.Notification;

/// <summary>Push messages. Whoever listens to them asks for this module with <see cref="SocialManager.AddModuleDependency"/>.</summary>
public sealed class NotificationModule : IModule
{
    public void Create(SocialManager socialManager)
    {
        var provider = new NotificationProvider(socialManager);
        socialManager.RegisterManager(provider);
        socialManager.RegisterManager(new FirebaseManager(ApplicationFacade.GetService<IGameServer>()!, provider.OnMessageReceived));
    }
}
