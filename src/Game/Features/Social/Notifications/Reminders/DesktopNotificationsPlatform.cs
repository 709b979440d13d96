/*
 * Keeps scheduled notifications in a list and looks through it on a timer, which starts with the
 * first one scheduled and stops when all are cancelled. A tick moves repeating entries on, takes
 * out the others that are due, and then shows what is still worth telling. The player's permission
 * is kept in the preferences and looked up only at delivery, so scheduling works without it.
 */
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// A desktop keeps no notifications for a program, so the game keeps the clock itself for as long as its window is open. Nor does
/// a desktop ask for a permission: the game's own question is the only one.
/// </summary>
public sealed class DesktopNotificationsPlatform : IGameNotificationsPlatform
{
    private const string PermissionKey = "NotificationsAllowed";

    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    private readonly List<DesktopNotification> _scheduled = [];
    private RuntimeHook.TimedEvent? _clock;
    private int _lastId;

    public event Action<IGameNotification>? NotificationReceived;

    public IGameNotification CreateNotification() => new DesktopNotification();

    public void ScheduleNotification(IGameNotification notification)
    {
        // Accepts only what CreateNotification made here; another implementation fails the cast.
        // An Id that is already set is kept, otherwise the counter gives the next one.
        var own = (DesktopNotification)notification;
        (own.Id, own.Scheduled) = (own.Id ?? ++_lastId, true);
        _scheduled.Add(own);
        _clock ??= new RuntimeHook.TimedEvent(DeliverWhatIsDue, 1, firstInvoke: false);
    }

    public void CancelNotification(int id) => _scheduled.RemoveAll(notification => notification.Id == id);

    public void CancelAllScheduledNotifications()
    {
        _scheduled.Clear();
        _clock?.Dispose();
        _clock = null;
    }

    public bool NotificationDisabled() => EnginePreferences.GetInt(PermissionKey) == 0;

    public bool IsAndroid() => false;

    public void RegisterForNotification()
    {
        EnginePreferences.Set(PermissionKey, 1);
        EnginePreferences.Save();
    }

    public void Dispose() => CancelAllScheduledNotifications();

    private void DeliverWhatIsDue()
    {
        var now = FrameTime.Provider.GetUtcNow();
        var due = _scheduled.Where(notification => notification.DeliveryTime <= now).OrderBy(static notification => notification.DeliveryTime).ToList();
        // Without StaysTrue the sum is null and the comparison false, so such a notification never
        // goes stale. This has to be worked out before the loop below overwrites DeliveryTime.
        var news = due.FindAll(notification => !(notification.DeliveryTime + notification.StaysTrue < now));

        // Whoever wakes his machine wants to know how things stand, not all that has happened since he left.
        var latest = news.LastOrDefault();
        // At 12:00, with entries due at 11:50, 11:57 and 11:59, the first is dropped because 11:55
        // has passed, and the other two are shown.
        news.RemoveAll(notification => notification != latest && notification.DeliveryTime + Patience < now);
        foreach (var notification in due)
        {
            // Counts from now, not from the missed time, so a long sleep leaves no backlog of
            // repeats. Without an interval the sum is null and the entry leaves the list.
            notification.DeliveryTime = now + notification.RepeatInterval;
            if (notification.DeliveryTime == null)
            {
                _scheduled.Remove(notification);
            }
        }

        news.ForEach(Deliver);
    }

    private void Deliver(DesktopNotification notification)
    {
        if (!NotificationDisabled())
        {
            SystemNotice.Show(notification.Title ?? nameof(Kelvar), notification.Body ?? "");
            NotificationReceived?.Invoke(notification);
        }
    }

    private sealed class DesktopNotification : IGameNotification
    {
        public int? Id { get; set; }
        public string? Title { get; set; }
        public string? Body { get; set; }
        public DateTimeOffset? DeliveryTime { get; set; }
        public TimeSpan? RepeatInterval { get; set; }
        public TimeSpan? StaysTrue { get; set; }
        public bool Scheduled { get; set; }
        public NotificationFlag Flag { get; set; }
    }
}
