using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Amounts of resources and their collection in the village.</summary>
public sealed class ResourcesEventBus : EventBus
{
    public readonly BusEvent<ResourceType> OnResourceChanged = new();
    public readonly BusEvent<ResourceType> CollectResource = new();

    /// <summary>Payload: type, amountCollected.</summary>
    public readonly BusEvent<ResourceType, int> ResourceCollected = new();
}
