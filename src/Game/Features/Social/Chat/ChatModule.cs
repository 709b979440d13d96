using Kelvar.Core;

namespace Social.Chat;

public sealed class ChatModule : IModule
{
    public void Create(SocialManager socialManager)
    {
        socialManager.RegisterEventBus(new ChatEventBus());
        socialManager.RegisterModel(new ChatModel());
        socialManager.RegisterManager(new ChatManager(socialManager));
    }
}

public sealed class ChatEventBus : SocialEventBus
{
    public readonly BusEvent OnConnected = new();
    public readonly BusEvent OnChannelJoined = new();

    /// <summary>To any channel.</summary>
    public readonly BusEvent OnMessageAdded = new();
}
