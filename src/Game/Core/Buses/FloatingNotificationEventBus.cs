using Kelvar.Core;

namespace Kelvar;

/// <summary>Short messages that float over every screen.</summary>
public sealed class FloatingNotificationEventBus : EventBus
{
    public readonly BusEvent ClearNotifications = new();
}
