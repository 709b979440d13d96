/*
 * Shows one mail or one piece of news in full. Each InitializeView first clears the buttons and
 * the reward of the message before, then picks the buttons for the new one. The buttons run the
 * private handlers, which work on the item and callbacks kept in the fields and pass true to the
 * callback, where MailboxItemPanel passes false. Only the mail handlers close the popup.
 */
using Kelvar.Engine;
using static Kelvar.MessageCenterLocalizationKey;

namespace Kelvar;

/// <summary>A whole mail or piece of news, with the buttons that its kind calls for.</summary>
public sealed partial class MessagePopupPanel : MessageItemPanelBase
{
    /// <summary>Whoever has just collected another letter in the same place would throw this one away unread.</summary>
    private const double SecondsToLook = 0.75;

    [Authored] private MailRewardSlot _reward;
    [Authored] private GameObject _imgGift;

    /// <summary>For mail that brings neither a picture nor a gift.</summary>
    [Authored] private GameObject _imgLetter;

    [Authored] private YesNoButtonBlock _sideButtons;
    [Authored] private ConfirmationButtonBlock _centerButton;

    /// <summary>
    /// Set only by the overload for mail, as _newsItemModel is by the one for news. The handlers
    /// don't check for null, so each overload may show only buttons of its own kind.
    /// </summary>
    private MailboxItemModelBase? _mailboxItemModel;
    private NewsItemModel? _newsItemModel;
    private Action<MailboxItemModelBase, bool>? _onMailAction;
    private Action<NewsItemModel, bool>? _onNewsAction;
    private Action? _close;

    /// <param name="close">Closes the popup around the panel.</param>
    public void InitializeView(MailboxItemModelBase mail, IMessageItemPanel hooks, Action<MailboxItemModelBase, bool>? onMailAction, Action close)
    {
        _mailboxItemModel = mail;
        _onMailAction = onMailAction;
        _close = close;
        HideAllButtons();
        _reward.Clear();
        ShowMail(mail, hooks, mail.Message);
        // Rewards are asked for only when there is no picture. With one, the slot stays hidden as
        // Clear has left it, so Clear has to come first.
        _imgGift.Active = mail.DownloadedSprite == null && hooks.DisplayRewards(_reward, mail);
        // Reads the gift and the slot, so it has to follow the line that sets them.
        _imgLetter.Active = mail.DownloadedSprite == null && !_imgGift.Active && !_reward.GameObject.Active;
        // The order matters: the types named first get their buttons even if the mail could be
        // claimed, and only what is neither named nor claimable ends up with the redirect button.
        switch (mail.Type)
        {
            case MailboxItemType.GoToUrl or MailboxItemType.GoToStore or MailboxItemType.GoToSpecialOffer:
                _sideButtons.ShowButtons(new(OnMailAction, Redirect), new(OnDeleteMail, DeleteMessage, null, Swatches.Buttons.GetNo()));
                break;
            case MailboxItemType.NoAction:
                ShowDeleteButton(OnDeleteMail);
                break;
            case MailboxItemType.PendingAcknowledgement:
                ShowDeleteButton(OnMailAction);
                break;
            case var _ when mail.CanBeClaimed():
                ShowClaimButton(mail.Status == MessageStatus.Claiming);
                break;
            default:
                ShowRedirectButton(OnMailAction);
                break;
        }
    }

    public void InitializeView(NewsItemModel newsItem, IMessageItemPanel hooks, Action<NewsItemModel, bool>? onNewsAction)
    {
        (_newsItemModel, _onNewsAction) = (newsItem, onNewsAction);
        HideAllButtons();
        _reward.Clear();
        (_imgGift.Active, _imgLetter.Active) = (false, false);
        ShowNews(newsItem, hooks, newsItem.News.DescriptionLocalization);
        // Goes by the order of the enum: only actions after OpenNewsPopup get a button, as this
        // popup is already what that one would open. New values have to be placed with this in
        // mind.
        if (newsItem.News.PopupButtonAction > NewsButtonActionType.OpenNewsPopup)
        {
            ShowRedirectButton(OnNewsAction);
        }
    }

    private void HideAllButtons()
    {
        _sideButtons.HideAndReset();
        _centerButton.HideAndReset();
    }

    private void ShowDeleteButton(Action onPressed)
    {
        _centerButton.ShowButton(new(onPressed, DeleteMessage, null, Swatches.Buttons.GetNo()));
        // A press here puts the mail away, so this button gets the wait that the claim and
        // redirect buttons go without.
        Widget.RenewAll(_centerButton.GameObject, SecondsToLook, isUnasked: true);
    }

    private void ShowRedirectButton(Action onPressed) => _centerButton.ShowButton(new(onPressed, Redirect));

    private void ShowClaimButton(bool isClaiming)
    {
        _centerButton.ShowButton(new(OnMailAction, isClaiming ? Claiming : Claim));
        // During a claim the button stays in view with another label but can't be pressed. It is
        // set in both cases, as the same button serves the next mail.
        _centerButton.Interactable = !isClaiming;
    }

    private void OnMailAction()
    {
        // These two kinds leave the popup open here. For the others it closes before the callback
        // runs, which still gets the mail from the field.
        if (_mailboxItemModel!.Type is not (MailboxItemType.GoToUrl or MailboxItemType.PendingAcknowledgement))
        {
            _close!();
        }

        _onMailAction?.Invoke(_mailboxItemModel, true);
    }

    private void OnNewsAction() => _onNewsAction?.Invoke(_newsItemModel!, true);

    private void OnDeleteMail()
    {
        // Goes straight to the model, so _onMailAction doesn't hear of it. An acknowledgement has
        // the same delete button but runs OnMailAction instead.
        _mailboxItemModel!.DeleteMessage();
        _close!();
    }
}
