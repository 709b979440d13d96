/*
 * Fills the popup for one message, with one InitializeView for mail and one for news. Both clear
 * the panel, let the base class show the common parts, then add the text and the buttons. Presses
 * go back through the callback with true, which marks them as made in the popup, while deleting a
 * mail is done here on the mail itself.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A whole mail or piece of news, with the buttons that its kind calls for.</summary>
public sealed partial class MessagePopupPanel : MessageItemPanelBase
{
    private const string Delete = "global_messagecenter_delete_message";
    private const string Redirect = "global_messagecenter_redirect";

    [Authored] private TextComponentBlock _descriptionText;
    [Authored] private GameObject _rewardObject;
    [Authored] private GameObject _imgGift;
    [Authored] private YesNoButtonBlock _sideButtons;
    [Authored] private ConfirmationButtonBlock _centerButton;

    /// <param name="close">Closes the popup around the panel.</param>
    public void InitializeView(MailboxItemModelBase mail, IMessageItemPanel hooks, Action<MailboxItemModelBase, bool>? onMailAction, Action close)
    {
        // Clearing comes first because the steps below only switch on what this message needs;
        // buttons of the previous one would otherwise stay.
        Clear();
        InitializeView(mail);
        _descriptionText.Show(mail.Message);
        // A downloaded picture takes the place of the reward: DisplayRewards is then not called at
        // all, and both objects stay hidden.
        _imgGift.Active = mail.DownloadedSprite == null && hooks.DisplayRewards(_rewardObject, mail);
        switch (mail.Type)
        {
            case MailboxItemType.GoToUrl or MailboxItemType.GoToStore or MailboxItemType.GoToSpecialOffer:
                _sideButtons.ShowButtons(new(OnMailAction, Redirect), new(OnDeleteMail, Delete, null, Swatches.Buttons.GetNo()));
                break;
            case MailboxItemType.NoAction:
                _centerButton.ShowButton(new(OnDeleteMail, Delete, null, Swatches.Buttons.GetNo()));
                break;
            case MailboxItemType.PendingAcknowledgement:
                // The button is labelled as deletion, but the press goes to the callback and not
                // to DeleteMessage.
                _centerButton.ShowButton(new(OnMailAction, Delete, null, Swatches.Buttons.GetNo()));
                break;
            case var _ when mail.MailGivesResources():
                var isClaiming = mail.Status == MessageStatus.Claiming;
                _centerButton.ShowButton(new(OnMailAction, isClaiming ? "global_messagecenter_claiming" : "global_messagecenter_claim"));
                // Set on both paths, so a button disabled for a mail being claimed works again for
                // the next claimable one.
                _centerButton.Interactable = !isClaiming;
                break;
        }

        void OnMailAction()
        {
            // The popup closes before the callback runs, so that whatever it opens comes after.
            // For a web page it isn't closed here.
            if (mail.MailGivesResources() || mail.Type is MailboxItemType.GoToStore or MailboxItemType.GoToSpecialOffer)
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

    public void InitializeView(NewsItemModel newsItem, Action<NewsItemModel, bool>? onNewsAction)
    {
        Clear();
        var news = newsItem.NewsEvent;
        InitializeView(news);
        _descriptionText.Show(news.News?.DescriptionLocalization, "");
        // Only actions above OpenNewsPopup (1) lead out of the popup, so GoToQuest (2) gets a
        // button and None (0) doesn't. Missing content compares as false.
        if (news.News?.PopupButtonAction > NewsButtonActionType.OpenNewsPopup)
        {
            _centerButton.ShowButton(new(() => onNewsAction?.Invoke(newsItem, true), Redirect));
        }
    }

    private void Clear()
    {
        _rewardObject.Active = _imgGift.Active = false;
        _sideButtons.HideAndReset();
        _centerButton.HideAndReset();
    }
}
