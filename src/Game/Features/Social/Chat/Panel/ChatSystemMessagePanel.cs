/*
 * Shows a system message as one line of text on a ribbon that is fitted to it again at each
 * change.
 */
using Kelvar.Engine;

namespace Social.Chat;

/// <summary>Tells who has come, gone or taken the lead.</summary>
public sealed partial class ChatSystemMessagePanel : ChatMessagePanelBase
{
    [Authored] private Label _systemMessageText;
    [Authored] private RectTransform _ribbon;
    [Authored] private float _ribbonEnds = 180;

    public override ChatListPanel.DisplayedMessageType Type => ChatListPanel.DisplayedMessageType.System;

    protected override void OnChanged()
    {
        _systemMessageText.Text = ChatUtility.GetText(ChatMessage!);
        // Measured after the text is set: with ends of 180, a text of 300 gives 480, unless the
        // cell is narrower.
        _ribbon.Size = _ribbon.Size with { X = Math.Min(_systemMessageText.PreferredWidth + _ribbonEnds, Transform.Size.X) };
    }
}
