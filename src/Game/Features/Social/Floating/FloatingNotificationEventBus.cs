using Kelvar.Core;

namespace Kelvar;

/// <summary>Short messages that float over every screen.</summary>
public sealed class FloatingNotificationEventBus : EventBus
{
    public readonly BusEvent<FloatingNotification.Parameters> ShowNotification = new();
    public readonly BusEvent ClearNotifications = new();

    /// <summary>Shows a text in place of whatever floats now.</summary>
    public void Show(string text) => ShowNotification.Invoke(new FloatingNotification.Parameters { Text = text, InterruptOthers = true });
}
