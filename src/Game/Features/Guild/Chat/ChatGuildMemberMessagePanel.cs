namespace Social.Chat;

/// <summary>What another member has written. A tap on it tells what can be done about it.</summary>
public sealed partial class ChatGuildMemberMessagePanel : ChatUserMessagePanelBase
{
    public event Action<ChatGuildMemberMessagePanel>? OnTooltipPressed;

    public override ChatListPanel.DisplayedMessageType Type => ChatListPanel.DisplayedMessageType.GuildMember;

    public void TooltipPressed() => OnTooltipPressed?.Invoke(this);

    public List<int> GetTooltipOptions() =>
        [(int)ChatTooltipOption.Report, (int)(ChatUtility.GetSender(ChatMessage!)!.ChatInfo.IsMuted ? ChatTooltipOption.Unmute : ChatTooltipOption.Mute)];
}
