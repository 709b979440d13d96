using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>The checks before spending: the first callback goes on with it, the second cancels.</summary>
public sealed class UpsellEventBus : EventBus
{
    /// <summary>Payload: resource, amount, buyCallback, cancelCallback.</summary>
    public readonly BusEvent<ResourceType, int, Action?, Action?> CheckHasEnoughResources = new();

    /// <summary>Payload: resourceList, callback, cancelCallback.</summary>
    public readonly BusEvent<IReadOnlyDictionary<ResourceType, int>, Action?, Action?> CheckHasEnoughResourceList = new();

    /// <summary>Payload: storageType, amount, buyCallback, cancelCallback.</summary>
    public readonly BusEvent<string, int, Action?, Action?> CheckHasEnoughCapacity = new();

    /// <summary>Payload: dragonUid, copyRequirement, callback, cancelCallback.</summary>
    public readonly BusEvent<string, int, Action?, Action?> CheckHasEnoughDragonCopies = new();

    /// <summary>Payload: resourceType, amount, buyCallback, cancelCallback.</summary>
    public readonly BusEvent<ResourceType, int, Action?, Action?> CheckHasEnoughStorageCapacity = new();

    /// <summary>Payload: storageType, buyCallback, cancelCallback.</summary>
    public readonly BusEvent<string, Action?, Action?> ForceCapacityUpsell = new();
}
