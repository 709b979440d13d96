using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>A mail in the list. A short one that brings something is claimed right here.</summary>
public sealed partial class MailboxItemPanel : MessageCenterItemPanelBase
{
    [Authored] private Picture _background;
    [Authored] private Sprite _waitingArt;
    [Authored] private Sprite _endedArt;
    [Authored] private GameObject _claimButton;
    [Authored] private MailRewardSlot _reward;

    /// <summary>Keeps the text away from the button, where there is one.</summary>
    [Authored] private GameObject _beside;

    /// <summary>What stands for a mail without a picture.</summary>
    [Authored] private Picture _tile;

    [Authored] private Picture _emblem;
    [Authored] private Sprite _letterArt;
    [Authored] private Sprite _giftArt;
    [Authored] private Sprite _keptArt;
    [Authored] private Color _letterColor;
    [Authored] private Color _giftColor;
    [Authored] private Color _keptColor;

    private Action<MailboxItemModelBase, bool>? _onMailAction;

    public MailboxItemModelBase? Mail { get; private set; }

    public void InitializeView(MailboxItemModelBase mail, IMessageItemPanel hooks, Action<MailboxItemModelBase, bool> onMailAction)
    {
        (Mail, _onMailAction) = (mail, onMailAction);
        NoteEntry(mail.MailId);
        ShowMail(mail, hooks, mail.IsShort ? mail.Message : Shorten(mail.Message));
        _reward.Clear();
        hooks.DisplayRewards(_reward, mail);
        ShowState(mail);
        (_emblem.Art, _tile.Color) = mail.Type == MailboxItemType.PendingResources ? (_keptArt, _keptColor)
            : mail.CanBeClaimed() ? (_giftArt, _giftColor)
            : (_letterArt, _letterColor);
        _emblem.GameObject.Active = mail.DownloadedSprite == null && !_reward.ShowsIcon;
    }

    /// <summary>Whoever taps a letter wants to read it. Only the button takes what it brings, and with that the letter goes.</summary>
    public void OnOpen()
    {
        if (Mail is { } mail && _claimButton.Active)
        {
            mail.MarkMailAsSeen();
            ShowState(mail);
            SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().ShowMailPopup.Invoke(mail);
        }
        else
        {
            OnMailAction();
        }
    }

    public void OnMailAction()
    {
        if (Mail is { } mail)
        {
            mail.MarkMailAsSeen();
            ShowState(mail);
            _onMailAction?.Invoke(mail, false);
        }
    }

    /// <summary>It stays where it is, so that no other slips under the finger.</summary>
    protected override void OnEnded()
    {
        ShowState(Mail!);
        SocialManager.Instance.GetEventBus<MessageCenterEventBus>().RefreshNotifications.Invoke();
    }

    /// <summary>It ends with a whole word where there is one. The lines run on, as the list has room for two.</summary>
    private static string Shorten(string message)
    {
        var start = message[..MailboxItemModelBase.TrimMessage].Replace('\n', ' ');
        var end = start.LastIndexOf(' ');
        return end > 0 ? start[..end].TrimEnd() + " ..." : start[..^(char.IsHighSurrogate(start[^1]) ? 1 : 0)] + "...";
    }

    private void ShowState(MailboxItemModelBase mail)
    {
        var canBeClaimed = mail.CanBeClaimed() && mail.IsValid();
        _claimButton.Active = mail.IsShort && canBeClaimed;
        _beside.Active = _claimButton.Active;
        _background.Art = mail.IsValid() ? _waitingArt : _endedArt;
        ShowSigns(mail.Status, leadsOn: !_claimButton.Active, leadsToPage: mail.IsShort && mail.Type is MailboxItemType.Facebook or MailboxItemType.GoToUrl);
    }
}
