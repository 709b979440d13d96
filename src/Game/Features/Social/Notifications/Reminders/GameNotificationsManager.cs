/*
 * Switches between two states as the window loses and regains the focus. On leaving, it gathers
 * reminders in a list shared with the model, sorts out the unwanted ones, hands the rest to the
 * platform and saves those marked Reschedule. On return it empties the list and the platform, then
 * loads and schedules the saved ones again. None of this happens before Initialize has made the
 * platform; until then the methods that need one throw, and the others do nothing or give a
 * default.
 */
using Kelvar.Core;
using Kelvar.Engine;
using Ombrel.Pirro.Serialization;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Reminds the player of what gets done while they are elsewhere. Each time the window loses the focus, the features are asked for
/// their reminders (see <see cref="Reminders"/>); when it is back, all are called off.
/// </summary>
public sealed class GameNotificationsManager : IManager
{
    private const string DefaultFilename = "notifications.bin";

    private static readonly TimeSpan MinimumNotificationTime = TimeSpan.FromSeconds(2);

    private readonly BusConnections _connections = new();
    private readonly NotificationEventBus _eventBus = ApplicationFacade.GetEventBus<NotificationEventBus>();
    private bool _inForeground = true;

    public GameNotificationsManager()
    {
        _connections.Connect(_eventBus.InitializePushNotifications, Initialize);
        RuntimeHook.OnApplicationFocused += OnApplicationFocus;
    }

    public event Action<PendingNotification>? LocalNotificationDelivered;

    public event Action<PendingNotification>? LocalNotificationExpired;

    /// <summary>None until the boot has got so far.</summary>
    public IGameNotificationsPlatform? Platform { get; private set; }

    public IPendingNotificationsSerializer Serializer { get; } = new PendingNotificationsSerializer(Path.Combine(Device.PersistentDataPath, DefaultFilename));

    public bool Initialized => Platform != null;

    /// <summary>
    /// The model's own list, not a copy. Reminders.Add puts its entries straight into it, and they
    /// reach the platform only in OnBackgrounding.
    /// </summary>
    public List<PendingNotification> PendingNotifications { get; } = ApplicationFacade.GetModel<MobileNotificationModel>().PendingNotifications;

    private IGameNotificationsPlatform ReadyPlatform => Platform ?? throw new InvalidOperationException("Must call Initialize() first.");

    /// <summary>A second call only tells again whether notifications are allowed.</summary>
    public void Initialize()
    {
        if (Platform == null)
        {
            Platform = new DesktopNotificationsPlatform();
            Platform.NotificationReceived += OnNotificationReceived;
            // Brings back the saved notifications right at the start, since changes of focus are
            // ignored as long as there is no platform.
            OnForegrounding();
        }

        var isAllowed = !PlatformNotificationDisabled();
        ApplicationFacade.GetModel<ApplicationModel>().NotificationsStatus = isAllowed ? LocalNotificationStatus.Authorized : LocalNotificationStatus.NotDetermined;
    }

    public IGameNotification CreateNotification() => ReadyPlatform.CreateNotification();

    public PendingNotification ScheduleNotification(IGameNotification notification)
    {
        // Goes first because the platform gives the Id, by which CancelNotification and
        // OnNotificationReceived find the entry.
        ReadyPlatform.ScheduleNotification(notification);
        PendingNotifications.Add(new PendingNotification(notification));
        return PendingNotifications[^1];
    }

    public void CancelNotification(int id)
    {
        ReadyPlatform.CancelNotification(id);
        PendingNotifications.RemoveAll(pending => pending.Notification.Id == id);
    }

    /// <summary>
    /// Leaves PendingNotifications as it is; OnForegrounding clears that list itself.
    /// </summary>
    public void CancelAllNotifications() => Platform?.CancelAllScheduledNotifications();

    public void RegisterForNotification() => Platform?.RegisterForNotification();

    public bool PlatformNotificationDisabled() => Platform?.NotificationDisabled() ?? true;

    public bool IsAndroid() => Platform?.IsAndroid() ?? false;

    public void Update()
    {
        // Runs backwards so that RemoveAt doesn't shift entries that are still to be visited.
        for (var i = PendingNotifications.Count - 1; i >= 0; i--)
        {
            if (PendingNotifications[i] is var pending && !WillTriggerInTheFuture(pending.Notification))
            {
                PendingNotifications.RemoveAt(i);
                LocalNotificationExpired?.Invoke(pending);
            }
        }
    }

    public void Dispose()
    {
        _connections.Dispose();
        RuntimeHook.OnApplicationFocused -= OnApplicationFocus;
        Platform?.Dispose();
    }

    /// <summary>
    /// Whatever repeats counts, regardless of its time. A single one must be more than two seconds
    /// off: at 12:00:00, one for 12:00:02 fails and one for 12:00:03 passes. A missing time
    /// compares as false.
    /// </summary>
    private static bool WillTriggerInTheFuture(IGameNotification notification) =>
        notification.RepeatInterval > TimeSpan.Zero || notification.DeliveryTime > FrameTime.Provider.GetUtcNow() + MinimumNotificationTime;

    private static bool IsFilteredInSettings(IGameNotification notification) => notification.Flag switch
    {
        NotificationFlag.General => !GameSettings.Settings.GeneralNotificationsEnabled,
        NotificationFlag.Promotional => !GameSettings.Settings.PromotionsNotificationsEnabled,
        NotificationFlag.Progress => !GameSettings.Settings.ProgressNotificationsEnabled,
        _ => false,
    };

    private void OnApplicationFocus(bool hasFocus)
    {
        // Before Initialize no change is tracked, so _inForeground stays true. A repeated report
        // of the same state must not gather or load the reminders a second time.
        if (!Initialized || hasFocus == _inForeground)
        {
            return;
        }

        _inForeground = hasFocus;
        if (hasFocus)
        {
            OnForegrounding();
        }
        else
        {
            OnBackgrounding();
        }
    }

    private void OnBackgrounding()
    {
        RemindOfAbsence();
        _eventBus.SchedulePushNotifications.Invoke();
        // Comes after the features have answered, as Reminders.Add itself turns nothing away.
        // Entries already scheduled, such as those loaded from the file, are left alone.
        PendingNotifications.RemoveAll(static pending =>
            pending.Notification is { Scheduled: false } wished && (!WillTriggerInTheFuture(wished) || IsFilteredInSettings(wished)));
        foreach (var pending in PendingNotifications.Where(static pending => !pending.Notification.Scheduled))
        {
            // Calls the platform directly: this class's own ScheduleNotification would add to the
            // list while it is being enumerated, and list the entry twice.
            ReadyPlatform.ScheduleNotification(pending.Notification);
        }

        // DesktopNotificationsPlatform sets DeliveryTime to null on a one-time notification that
        // has come due, so there is nothing left to save of it.
        Serializer.Serialize(PendingNotifications.Where(static pending => pending is { Reschedule: true, Notification.DeliveryTime: not null }));
    }

    private static void RemindOfAbsence()
    {
        var week = TimeSpan.FromDays(7);
        Reminders.Add("global_notif_general_inactive_one_day", NotificationFlag.General, TimeSpan.FromDays(1));
        Reminders.Add("global_notif_general_inactive_seven_day_repeat", NotificationFlag.General, week).RepeatInterval = week;
    }

    private void OnForegrounding()
    {
        PendingNotifications.Clear();
        CancelAllNotifications();
        foreach (var saved in Serializer.Deserialize(ReadyPlatform).Where(WillTriggerInTheFuture))
        {
            // The mark makes the next OnBackgrounding save the entry again; without it the file
            // would lose it after one return.
            ScheduleNotification(saved).Reschedule = true;
        }
    }

    private void OnNotificationReceived(IGameNotification notification)
    {
        if (_inForeground && PendingNotifications.Find(pending => pending.Notification.Id == notification.Id) is { } delivered)
        {
            LocalNotificationDelivered?.Invoke(delivered);
            PendingNotifications.Remove(delivered);
        }
    }
}
