using Kelvar.Core;

namespace Kelvar;

/// <summary>Which dragon cards are new, ready or busy.</summary>
public sealed class DragonCardStateEventBus : EventBus
{
    public readonly BusEvent RefreshCardsState = new();
    public readonly BusEvent ClearCardsState = new();
    public readonly BusEvent RefreshRosterNotification = new();
}
