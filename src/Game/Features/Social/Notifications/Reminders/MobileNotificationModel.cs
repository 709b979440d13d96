using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A notification that waits for its time.</summary>
public sealed class PendingNotification(IGameNotification notification)
{
    public IGameNotification Notification { get; } = notification ?? throw new ArgumentNullException(nameof(notification));

    /// <summary>Whether it outlasts the player's return. The others are made anew at every leaving.</summary>
    public bool Reschedule { get; set; }
}

/// <summary>The notifications that the features have asked for since the player left.</summary>
public sealed class MobileNotificationModel : IModel
{
    public List<PendingNotification> PendingNotifications { get; } = [];

    public void Clear() => PendingNotifications.Clear();
}
