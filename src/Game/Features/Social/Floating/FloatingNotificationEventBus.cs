using Kelvar.Core;

namespace Kelvar;

/// <summary>Short messages that float over every screen.</summary>
public sealed class FloatingNotificationEventBus : EventBus
{
    public readonly BusEvent<FloatingNotification.Parameters> ShowNotification = new();
    public readonly BusEvent ClearNotifications = new();

    /// <summary>Shows a text in place of whatever floats now.</summary>
    public void Show(string text) => ShowNotification.Invoke(new FloatingNotification.Parameters { Text = text, InterruptOthers = true });

    /// <summary>The same in a battle, where it hides neither the enemies nor how they are.</summary>
    public void ShowOverBoard(string text) =>
        ShowNotification.Invoke(new FloatingNotification.Parameters { Text = text, InterruptOthers = true, IsOverBoard = true });
}
