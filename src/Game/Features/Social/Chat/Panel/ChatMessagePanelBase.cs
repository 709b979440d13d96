/*
 * Ties a list cell to one chat message while it is shown. Init registers OnChanged with the chat
 * model and with the message's subject, draws once, then plays or skips the entry animation.
 * ResetPanel takes both registrations back, so it has to run before the cell gets another message.
 */
using Kelvar.Engine;
using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>The cell of one message. It follows the message's state and the name of the player whom it is from or about.</summary>
public abstract partial class ChatMessagePanelBase : ScrollableItemPanelBase
{
    private const string AnimState = "Show";

    [Authored] private AnimationPlayer _animation;

    private PlayerInfo? _subject;

    public ChatMessage? ChatMessage { get; private set; }

    protected ChatModel Chat { get; private set; } = null!;

    public override void Init(ChatMessage data, bool playAnimation)
    {
        ChatMessage = data;
        Chat = SocialManager.Instance.GetModel<ChatModel>();
        _subject = ChatUtility.GetSubject(data);
        // The assignment replaces a handler already stored for this message, so one cell at a time
        // can follow it.
        Chat.OnChanges[data] = OnChanged;
        _subject?.OnChanged += OnChanged;
        OnChanged();
        if (playAnimation)
        {
            _animation.Play(AnimState);
        }
        else
        {
            _animation.SkipToEnd(AnimState);
        }
    }

    public override void ResetPanel()
    {
        if (ChatMessage != null)
        {
            Chat.OnChanges.Remove(ChatMessage);
        }

        _subject?.OnChanged -= OnChanged;
        (ChatMessage, _subject) = (null, null);
    }

    protected abstract void OnChanged();
}
