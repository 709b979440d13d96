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

    /// <summary>The service has stopped telling what is said there. Payload: the channel's id.</summary>
    public readonly BusEvent<string> OnChannelDeactivated = new();

    /// <summary>The guild's channel can't be joined again for now.</summary>
    public readonly BusEvent OnGuildChannelLost = new();

    /// <summary>To any channel.</summary>
    public readonly BusEvent OnMessageAdded = new();
}
