using Kelvar.Core;
using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>What the guild's screen and its chat tell each other.</summary>
public sealed class GuildChatViewEventBus : SocialEventBus
{
    /// <summary>Is answered with the connected view or with the disabled one.</summary>
    public readonly BusEvent ShowChatView = new();
    public readonly BusEvent<ChannelModel> ShowConnectedView = new();
    public readonly BusEvent HideConnectedView = new();
    public readonly BusEvent ShowDisabledView = new();
    public readonly BusEvent HideDisabledView = new();
    public readonly BusEvent<ChannelModel, ChatMessage> ShowReportView = new();

    /// <summary>True to mute, false to hear again.</summary>
    public readonly BusEvent<PlayerInfo, bool> ShowMuteView = new();
}
