namespace Kelvar;

/// <summary>The system's side of notifications.</summary>
public interface IGameNotificationsPlatform : IDisposable
{
    event Action<IGameNotification>? NotificationReceived;

    IGameNotification CreateNotification();

    void ScheduleNotification(IGameNotification notification);

    void CancelNotification(int id);

    void CancelAllScheduledNotifications();

    /// <summary>True until the player has allowed them.</summary>
    bool NotificationDisabled();

    bool IsAndroid();

    /// <summary>Asks for the permission.</summary>
    void RegisterForNotification();
}
