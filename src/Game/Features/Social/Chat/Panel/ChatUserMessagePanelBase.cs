/*
 * Fills the parts that written messages have in common: sender, tag, badge, text, age and
 * presence. Presence has its own subscription beside those of the base class, so a change of it
 * redraws only the picture. The age is renewed by OnFrame as well as by OnChanged, since it grows
 * without any event.
 */
using Kelvar;
using Kelvar.Engine;
using OmbrelNet.Chat;
using Zodireru.Mvc;

namespace Social.Chat;

/// <summary>What somebody has written, under his name and whether he is there.</summary>
public abstract partial class ChatUserMessagePanelBase : ChatMessagePanelBase
{
    private const string VipBadge = "<sprite=26> ";
    private const double SecondsBetweenAges = 10;

    [Authored] private Picture _presence;
    [Authored] private Label _vip;
    [Authored] private Label _sender;
    [Authored] private Label _tag;
    [Authored] private Label _timestamp;
    [Authored] private Label _text;
    [Authored] private Sprite _online;
    [Authored] private Sprite _offline;

    /// <summary>The height of a bubble without its text.</summary>
    [Authored] private float _frameHeight = 96;

    private PresenceInfo? _presenceInfo;
    private double _agedAt;

    protected Label Text => _text;

    /// <summary>
    /// Looked up at each use; a message that the model doesn't list has the enum's default state.
    /// </summary>
    protected MessageState State => Chat.Messages.GetValueOrDefault(ChatMessage!);

    public override float HeightFor(ChatMessage message)
    {
        // Measuring overwrites the label's text. A text 40 high in a frame of 96 needs 136.
        _text.Text = ChatUtility.GetText(message);
        return _frameHeight + _text.PreferredHeight;
    }

    public override void Init(ChatMessage data, bool playAnimation)
    {
        // The base class calls OnChanged in here, before _presenceInfo is set, so the presence is
        // drawn separately at the end.
        base.Init(data, playAnimation);
        _presenceInfo = ChatUtility.GetSender(data)!.PresenceInfo;
        _presenceInfo.OnChanged += RefreshPresence;
        RefreshPresence(_presenceInfo.State);
    }

    public override void ResetPanel()
    {
        // The kept reference makes sure that the handler leaves the same object it was added to.
        _presenceInfo?.OnChanged -= RefreshPresence;
        _presenceInfo = null;
        base.ResetPanel();
    }

    protected override void OnChanged()
    {
        var sender = ChatUtility.GetSender(ChatMessage!)!;
        var name = sender.GamerInfo?.GamerId is { Length: > 0 } known ? known : Localization.Get("gamerid_fallback_name");
        (_sender.Text, _tag.Text) = (PublicGamerInfo.GetAliasFromGamerId(name), PublicGamerInfo.GetTagFromGamerId(name));
        (_vip.Text, _vip.GameObject.Active) = (VipBadge, sender.IsVip);
        _text.Text = State == MessageState.Refused ? Localization.Get(ChatLocalizationKey.ModeratedMessage) : ChatUtility.GetText(ChatMessage!);
        ShowAge();
    }

    protected override void OnFrame()
    {
        // An idle cell has no message to date. With the age last shown at second 100, it is
        // renewed in the first frame after 110.
        if (ChatMessage != null && FrameTime.RealtimeSinceStartup - _agedAt > SecondsBetweenAges)
        {
            ShowAge();
        }
    }

    private void ShowAge()
    {
        _agedAt = FrameTime.RealtimeSinceStartup;
        _timestamp.Text = ApplicationFacade.GetModel<TimeModel>().ToElapsedText(ChatMessage!.DatePosted);
    }

    private void RefreshPresence(PresenceState state) => _presence.Art = state == PresenceState.Online ? _online : _offline;
}
