using Kelvar.Engine;
using static Kelvar.MessageCenterLocalizationKey;

namespace Kelvar;

/// <summary>A whole mail or piece of news, with the buttons that its kind calls for.</summary>
public sealed partial class MessagePopupPanel : MessageItemPanelBase
{
    [Authored] private MailRewardSlot _reward;
    [Authored] private GameObject _imgGift;
    [Authored] private YesNoButtonBlock _sideButtons;
    [Authored] private ConfirmationButtonBlock _centerButton;

    /// <param name="close">Closes the popup around the panel.</param>
    public void InitializeView(MailboxItemModelBase mail, IMessageItemPanel hooks, Action<MailboxItemModelBase, bool>? onMailAction, Action close)
    {
        Clear();
        ShowMail(mail, hooks, mail.Message);
        _imgGift.Active = mail.DownloadedSprite == null && hooks.DisplayRewards(_reward, mail);
        switch (mail.Type)
        {
            case MailboxItemType.GoToUrl or MailboxItemType.GoToStore or MailboxItemType.GoToSpecialOffer:
                _sideButtons.ShowButtons(new(OnMailAction, Redirect), new(OnDeleteMail, DeleteMessage, null, Swatches.Buttons.GetNo()));
                break;
            case MailboxItemType.NoAction:
                _centerButton.ShowButton(new(OnDeleteMail, DeleteMessage, null, Swatches.Buttons.GetNo()));
                break;
            case MailboxItemType.PendingAcknowledgement:
                _centerButton.ShowButton(new(OnMailAction, DeleteMessage, null, Swatches.Buttons.GetNo()));
                break;
            default:
                var isClaiming = mail.Status == MessageStatus.Claiming;
                _centerButton.ShowButton(new(OnMailAction, !mail.CanBeClaimed() ? Redirect : isClaiming ? Claiming : Claim));
                _centerButton.Interactable = !isClaiming;
                break;
        }

        void OnMailAction()
        {
            if (mail.Type is not (MailboxItemType.GoToUrl or MailboxItemType.PendingAcknowledgement))
            {
                close();
            }

            onMailAction?.Invoke(mail, true);
        }

        void OnDeleteMail()
        {
            mail.DeleteMessage();
            close();
        }
    }

    public void InitializeView(NewsItemModel newsItem, IMessageItemPanel hooks, Action<NewsItemModel, bool>? onNewsAction)
    {
        Clear();
        ShowNews(newsItem, hooks, newsItem.News.DescriptionLocalization);
        if (newsItem.News.PopupButtonAction > NewsButtonActionType.OpenNewsPopup)
        {
            _centerButton.ShowButton(new(() => onNewsAction?.Invoke(newsItem, true), Redirect));
        }
    }

    private void Clear()
    {
        _reward.Clear();
        _imgGift.Active = false;
        _sideButtons.HideAndReset();
        _centerButton.HideAndReset();
    }
}
