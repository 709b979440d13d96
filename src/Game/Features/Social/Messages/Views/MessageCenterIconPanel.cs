/*
 * Opens the message centre by an event, and shows two counts on the village button's badge. They
 * are fetched anew on creation and with each NotificationBadgesUpdated, until destruction drops
 * the connection.
 */
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The village's button for mail and news, which counts what waits.</summary>
public sealed partial class MessageCenterIconPanel : Component
{
    private readonly BusConnections _connections = new();

    [Authored] private CountBadge _badge;

    public void OpenMessageCenter() => SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().ShowMessageCenterView.Invoke();

    protected override void OnCreated()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated, UpdateNotification);
        // The event tells only of later changes, so the first counts have to be fetched here.
        UpdateNotification();
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private void UpdateNotification()
    {
        var counts = ApplicationFacade.GetModel<NotificationModel>();
        // The mail count becomes 0 when Calls says no for MailPlace; the second count is passed on
        // regardless.
        _badge.ShowCounts(
            counts.Calls(NotificationModel.MailPlace) ? counts.MailRedBadgeCount : 0,
            SocialManager.Instance.GetManager<MessageCenterManager>().GetNotificationsCount());
    }
}
