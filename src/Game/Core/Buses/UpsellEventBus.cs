using Kelvar.Core;

namespace Kelvar;

/// <summary>The checks before spending: the first callback goes on with it, the second cancels.</summary>
public sealed class UpsellEventBus : EventBus
{
    /// <summary>Payload: storageType, amount, buyCallback, cancelCallback.</summary>
    public readonly BusEvent<string, int, Action?, Action?> CheckHasEnoughCapacity = new();

    /// <summary>Payload: dragonUid, copyRequirement, callback, cancelCallback.</summary>
    public readonly BusEvent<string, int, Action?, Action?> CheckHasEnoughDragonCopies = new();

    /// <summary>Payload: storageType, buyCallback, cancelCallback.</summary>
    public readonly BusEvent<string, Action?, Action?> ForceCapacityUpsell = new();
}
