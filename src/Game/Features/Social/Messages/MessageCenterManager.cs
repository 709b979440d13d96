/*
 * Runs the message centre between the view's events, the models and the server. The constructor
 * connects the events, and Dispose lets them go. GetMessageCenter fetches everything in a routine,
 * reports the outcome to the game's sync and announces the new count, while missing pictures load
 * on their own. Opening the centre or the interstitials raises MessageCenterDisplayed, which holds
 * back the refresh rounds; OnInterstitialViewExit lowers it and sends the statuses.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Fetches mail, news and interstitials, opens their screens, and tells the server what the player has seen.</summary>
public sealed class MessageCenterManager : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly MailboxController _mailboxController;
    private readonly NewsController _newsController;
    private readonly InterstitialController _interstitialController;
    private readonly MessageCenterEventBus _events;
    private readonly MessageCenterViewEventBus _viewEvents;
    private readonly IMessageCenter _messageCenterImplementation;
    private readonly MessageCenterModel _messageCenterModel;
    private readonly IMessageItemPanel _messageItemPanelsImplementation;

    public MessageCenterManager(
        MailboxController mailbox,
        NewsController news,
        InterstitialController interstitials,
        MessageCenterEventBus events,
        MessageCenterViewEventBus viewEvents,
        IMessageCenter navigation,
        MessageCenterModel model,
        IMessageItemPanel panels)
    {
        _mailboxController = mailbox;
        _newsController = news;
        _interstitialController = interstitials;
        _events = events;
        _viewEvents = viewEvents;
        _messageCenterModel = model;
        (_messageCenterImplementation, _messageItemPanelsImplementation) = (navigation, panels);
        _connections.Connect(events.RefreshNotifications, RefreshNotifications);
        // The event's payload picks the overload: a mail here, a news item in the next line.
        _connections.Connect(viewEvents.ShowMailPopup, OpenMessagePopup);
        _connections.Connect(viewEvents.ShowNewsPopup, OpenMessagePopup);
        _connections.Connect(viewEvents.ShowMessageCenterView, OpenMessageCenter);
        // The lambda is needed because a method with an optional parameter can't be passed as a
        // handler that takes none.
        _connections.Connect(viewEvents.ShowInterstitials, () => OpenInterstitials());
        _connections.Connect(viewEvents.HideMessageCenter, OnMessageCenterDisplayed);
    }

    public void GetMessageCenter() => SocialManager.Services.StartRoutine(YieldGetMessageCenter());

    public int GetNotificationsCount() => _messageCenterModel.GetNotificationsCount();

    /// <summary>
    /// MarkMailAsSeen, for one, sets the status and then raises the event that leads here. The
    /// recount comes first, so that the number sent out is the new one.
    /// </summary>
    public void RefreshNotifications()
    {
        _messageCenterModel.RefreshNotifications();
        _events.NotificationsChanged.Invoke(GetNotificationsCount());
    }

    public void OpenMessageCenter()
    {
        // Raised before anything else, so that no refresh round changes the lists while they are
        // tidied and shown. What has become invalid is dropped before the view gets the model.
        _messageCenterModel.MessageCenterDisplayed = true;
        _messageCenterModel.NewsModel.RemoveInvalidNews();
        _mailboxController.RemoveInvalidMails(refreshNotifications: true);
        ShowMessageCenter();
    }

    public void OpenMessagePopup(NewsItemModel news) => _messageCenterImplementation.OpenMessagePopup(new()
    {
        MessageItemPanelImplementation = _messageItemPanelsImplementation,
        NewsItemModel = news,
        OnNewsItemPressed = _newsController.TriggerNewsItemAction,
    });

    public void OpenMessagePopup(MailboxItemModelBase mail) => _messageCenterImplementation.OpenMessagePopup(new()
    {
        MessageItemPanelImplementation = _messageItemPanelsImplementation,
        MailboxItemModel = mail,
        OnMailboxItemPressed = _mailboxController.TriggerMailboxItemAction,
    });

    public void OpenInterstitials(InterstitialItemModel? focusedItem = null)
    {
        _messageCenterModel.MessageCenterDisplayed = true;
        _messageCenterImplementation.ShowInterstitials(new(_messageCenterModel.InterstitialModel, OnInterstitialPressed, OnInterstitialViewExit, focusedItem));
    }

    /// <summary>Shows the interstitial of an offer, seen or not. False when it has none.</summary>
    public bool OpenInterstitialIfExist(string offerId)
    {
        var exists = _interstitialController.UnreadInterstitialWithId(offerId);
        if (exists)
        {
            OpenInterstitials();
        }

        return exists;
    }

    public void Dispose() => _connections.Dispose();

    private IEnumerator YieldGetMessageCenter()
    {
        // The flag starts as true, and the task's callback lowers it when the fetch fails. It can
        // be read only after the yield below, when the task has ended.
        var (sync, isFresh) = (ApplicationFacade.GetModel<GameSyncModel>(), true);
        yield return new GetMessageCenterTask(_messageCenterModel, () => isFresh = false).Run();
        if (isFresh)
        {
            sync.SyncReceived(GameSyncType.MessageCenter);
        }
        else
        {
            sync.SyncFailed(GameSyncType.MessageCenter, new(ErrorType.Mail, "The mail could not be fetched.") { IsFromMenus = true });
        }

        // Nothing waits for the pictures, so the two events below go out at once. This runs after
        // a failed fetch too, which gives pictures that are still missing another try.
        LoadPictures();
        _events.NotificationsChanged.Invoke(GetNotificationsCount());
        _events.MessageCenterUpdated.Invoke();
    }

    private void ShowMessageCenter() => _messageCenterImplementation.ShowMessageCenter(new(
        _messageItemPanelsImplementation, _messageCenterModel, _mailboxController.TriggerMailboxItemAction, _newsController.TriggerNewsItemAction, LoadPictures));

    /// <summary>
    /// Answers HideMessageCenter, so it runs when the centre closes. It shares the exit of the
    /// interstitials, which lowers the flag and sends the statuses.
    /// </summary>
    private void OnMessageCenterDisplayed()
    {
        RefreshNotifications();
        OnInterstitialViewExit();
    }

    /// <summary>
    /// The item is marked as read and given its next date whether or not its action follows. An
    /// offer shown in its own popup comes here with triggerAction false.
    /// </summary>
    private void OnInterstitialPressed(InterstitialItemModel item, bool triggerAction)
    {
        (item.Status, item.RepeatTimestamp) = (MessageStatus.Read, SocialUtil.GetNextDisplayTimestamp(item.InterstitialEvent.RepeatFrequency));
        if (triggerAction)
        {
            _interstitialController.TriggerInterstitialAction(item);
        }
    }

    private void OnInterstitialViewExit()
    {
        // Every way out has to come through here, or the refresh rounds stay held back.
        _messageCenterModel.MessageCenterDisplayed = false;
        SocialManager.Instance.StartTask(new UpdateMessageStatusTask(_messageCenterModel));
    }

    /// <summary>The messages are shown without their pictures meanwhile, and once more when all have come.</summary>
    private async void LoadPictures()
    {
        // Messages that have their picture, or no path to one, are left out. When none remain, the
        // view isn't refreshed.
        var missing = _messageCenterModel.Illustrated.Where(static message => message is { DownloadedSprite: null, ImagePath.Length: > 0 }).ToList();
        if (missing.Count > 0)
        {
            // The downloads run side by side, and the view is refreshed once for all of them
            // rather than once for each.
            await Task.WhenAll(missing.Select(LoadPicture));
            _viewEvents.RefreshMessageCenter.Invoke(false);
        }
    }

    /// <summary>
    /// Only a mail's path is passed on as partial; other messages have theirs loaded as it stands.
    /// A null result leaves the message among the missing, so the next round tries it again.
    /// </summary>
    private async Task LoadPicture(IIllustrated message) =>
        message.DownloadedSprite = await _messageCenterImplementation.LoadPicture(message.ImagePath, isPartialPath: message is MailboxItemModelBase);
}
