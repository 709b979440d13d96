/*
 * Draws chat messages in cells that redraw themselves while they are bound to a message. Init
 * stores the message, its subject and the chat model, subscribes to all three sources of change
 * and calls Refresh, which hands the message to the subclass's Show. ResetPanel undoes the
 * subscriptions and has to run before the next Init, or the former subject would go on redrawing
 * the cell. One subclass fits a ribbon around a line of text, the other fills a bubble according
 * to the message's state.
 */
using Kelvar.Engine;
using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>The cell of one message. It follows the message's state and the name of the player whom it is from or about.</summary>
public abstract partial class ChatMessagePanelBase : Component
{
    private const string AnimState = "Show";

    [Authored] private AnimationPlayer _animation;

    private PlayerInfo? _subject;

    public ChatMessage? ChatMessage { get; private set; }

    public Action<RectTransform, ChatMessage>? OnTooltipPressed { get; set; }

    protected ChatModel Chat { get; private set; } = null!;

    public virtual float HeightFor(ChatMessage message) => Transform.Size.Y;

    public void Init(ChatMessage data, bool playAnimation)
    {
        (ChatMessage, Chat, _subject) = (data, SocialManager.Instance.GetModel<ChatModel>(), ChatUtility.GetSubject(data));
        // The fields are set before this point because Refresh reads the message and Show reads
        // Chat, and either may be needed as soon as a handler is registered.
        Chat.OnChanges[data] = Refresh;
        _subject?.OnChanged += Refresh;
        _subject?.PresenceInfo.OnChanged += OnPresenceChanged;
        Refresh();
        if (playAnimation)
        {
            _animation.Play(AnimState);
        }
        else
        {
            _animation.SkipToEnd(AnimState);
        }
    }

    public void ResetPanel()
    {
        if (ChatMessage != null)
        {
            Chat.OnChanges.Remove(ChatMessage);
        }

        // Unsubscribing needs the old subject, so the fields are cleared only afterwards. The
        // tooltip handler goes with them and must be assigned again for the next message.
        _subject?.OnChanged -= Refresh;
        _subject?.PresenceInfo.OnChanged -= OnPresenceChanged;
        (ChatMessage, _subject, OnTooltipPressed) = (null, null, null);
    }

    public void TooltipPressed() => OnTooltipPressed?.Invoke(Transform, ChatMessage!);

    protected abstract void Show(ChatMessage message);

    /// <summary>
    /// The message is null after ResetPanel, so this relies on the handlers being removed there.
    /// </summary>
    private void Refresh() => Show(ChatMessage!);

    private void OnPresenceChanged(PresenceState state) => Refresh();
}

/// <summary>Tells who has come, gone or taken the lead.</summary>
public sealed partial class ChatSystemMessagePanel : ChatMessagePanelBase
{
    [Authored] private Label _systemMessageText;
    [Authored] private RectTransform _ribbon;
    [Authored] private float _ribbonEnds = 180;

    protected override void Show(ChatMessage message)
    {
        _systemMessageText.Text = ChatUtility.GetText(message);
        // The ribbon is as wide as the text plus its ends, but no wider than the cell: with ends
        // of 180, a text of 300 gives 480, or 400 in a cell that is 400 wide.
        _ribbon.Size = _ribbon.Size with { X = Math.Min(_systemMessageText.PreferredWidth + _ribbonEnds, Transform.Size.X) };
    }
}

/// <summary>What somebody has written, in a bubble whose colour tells how it has fared.</summary>
public sealed partial class ChatUserMessagePanel : ChatMessagePanelBase
{
    private const string VipBadge = "<sprite=26> ";

    [Authored] private Picture _background;
    [Authored] private Picture _pointingArrowImage;
    [Authored] private Picture _presence;
    [Authored] private Label _vip;
    [Authored] private Label _sender;
    [Authored] private Label _tag;
    [Authored] private Label _timestamp;
    [Authored] private Label _text;
    [Authored] private Sprite _online;
    [Authored] private Sprite _offline;

    /// <summary>By <see cref="MessageState"/>.</summary>
    [Authored] private List<Sprite> _bubbles = [];
    [Authored] private List<Sprite> _arrows = [];
    [Authored] private List<Color> _textColors = [];

    /// <summary>The height of a bubble without its text.</summary>
    [Authored] private float _frameHeight = 96;

    /// <summary>
    /// Measures by writing the text into the cell's own label, which replaces what the label
    /// showed. With a frame of 96 and a text 40 high the result is 136.
    /// </summary>
    public override float HeightFor(ChatMessage message)
    {
        _text.Text = ChatUtility.GetText(message);
        return _frameHeight + _text.PreferredHeight;
    }

    protected override void Show(ChatMessage message)
    {
        // A message that the model doesn't list gets the enum's default, 0. The state is the index
        // into the three lists below, so each needs an entry for every state that can occur.
        var (state, sender) = (Chat.Messages.GetValueOrDefault(message), ChatUtility.GetSender(message)!);
        (_background.Art, _pointingArrowImage.Art, _text.Color) = (_bubbles[(int)state], _arrows[(int)state], _textColors[(int)state]);
        _text.Text = state == MessageState.Refused ? Localization.Get("global_chat_message_moderated") : ChatUtility.GetText(message);
        _timestamp.Text = ChatUtility.ToElapsedText(message.DatePosted);
        _presence.Art = sender.PresenceInfo.State == PresenceState.Online ? _online : _offline;

        // A missing and an empty id both lead to the fallback name, from which alias and tag are
        // then taken.
        var name = sender.GamerInfo?.GamerId is { Length: > 0 } known ? known : Localization.Get("gamerid_fallback_name");
        (_sender.Text, _tag.Text) = (PublicGamerInfo.GetAliasFromGamerId(name), PublicGamerInfo.GetTagFromGamerId(name));
        (_vip.Text, _vip.GameObject.Active) = (VipBadge, sender.IsVip);
    }
}
