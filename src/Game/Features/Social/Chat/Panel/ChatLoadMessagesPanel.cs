using Kelvar.Engine;

namespace Social.Chat;

/// <summary>Stands above the oldest message while there are older ones: a button that asks for them, or the sign that they are on their way.</summary>
public sealed partial class ChatLoadMessagesPanel : ScrollableItemPanelBase
{
    public event Action? OnPressedEvent;

    [Authored]
    public bool IsLoading { get; set; }

    public override ChatListPanel.DisplayedMessageType Type =>
        IsLoading ? ChatListPanel.DisplayedMessageType.LoadingMessages : ChatListPanel.DisplayedMessageType.LoadMoreMessages;

    public void OnPressed() => OnPressedEvent?.Invoke();
}
