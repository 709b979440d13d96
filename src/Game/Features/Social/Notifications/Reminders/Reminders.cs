using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>For the listeners of <see cref="NotificationEventBus.SchedulePushNotifications"/>.</summary>
public static class Reminders
{
    /// <summary>Asks for a reminder. One that is due too soon, or whose kind the player has switched off, is dropped later.</summary>
    /// <param name="bodyKey">Its text. The analytics tell by it which reminder it was.</param>
    /// <param name="feature">What the analytics file it under.</param>
    /// <returns>The notification, for giving it a title or an interval.</returns>
    public static IGameNotification Add(string bodyKey, NotificationFlag flag, TimeSpan dueIn, TrackingFeature feature = TrackingFeature.Invalid)
    {
        var manager = ApplicationFacade.GetManager<GameNotificationsManager>();
        var notification = manager.CreateNotification();
        notification.Body = LocalizationManager.GetLocalizedValue(bodyKey);
        notification.DeliveryTime = FrameTime.Provider.GetUtcNow() + dueIn;
        notification.Flag = flag;
        manager.PendingNotifications.Add(new PendingNotification(notification));
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().NotificationsSend.Invoke(NotifType.local_notif, feature, bodyKey);
        return notification;
    }
}
