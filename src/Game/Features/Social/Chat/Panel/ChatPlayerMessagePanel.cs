using Kelvar.Engine;

namespace Social.Chat;

/// <summary>What the player has written himself, in a bubble that tells how it has fared.</summary>
public sealed partial class ChatPlayerMessagePanel : ChatUserMessagePanelBase
{
    [Authored] private Picture _background;
    [Authored] private Picture _pointingArrowImage;

    /// <summary>By <see cref="MessageState"/>, as are the next two.</summary>
    [Authored] private List<Sprite> _bubbles = [];
    [Authored] private List<Sprite> _arrows = [];
    [Authored] private List<Color> _textColors = [];

    public override ChatListPanel.DisplayedMessageType Type => ChatListPanel.DisplayedMessageType.Player;

    protected override void OnChanged()
    {
        base.OnChanged();
        _background.Art = _bubbles[(int)State];
        _pointingArrowImage.Art = _arrows[(int)State];
        Text.Color = _textColors[(int)State];
    }
}
