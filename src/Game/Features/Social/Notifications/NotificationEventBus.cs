using Kelvar.Core;

namespace Kelvar;

/// <summary>Push and local notifications, and the badges that count what is new.</summary>
public sealed class NotificationEventBus : EventBus
{
    public readonly BusEvent SchedulePushNotifications = new();

    public readonly BusEvent NotificationBadgesUpdated = new();
    public readonly BusEvent RefreshNotificationBadges = new();
    public readonly BusEvent InitializePushNotifications = new();
    public readonly BusEvent RegisterForNotification = new();
    public readonly BusEvent DisplaySoftPrompt = new();
    public readonly BusEvent ForceDisplaySoftPrompt = new();
}
