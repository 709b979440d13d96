using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>The checks before spending. Each answers the question that it is given; features ask through <see cref="Spend"/>.</summary>
public sealed class UpsellEventBus : EventBus
{
    /// <summary>Payload: resource, amount, spending.</summary>
    public readonly BusEvent<ResourceType, int, Question> CheckHasEnoughResources = new();

    /// <summary>Payload: the price in runes, which falls with the time, and spending.</summary>
    public readonly BusEvent<Func<int>, Question> CheckHasEnoughRunes = new();

    /// <summary>Payload: resourceList, spending.</summary>
    public readonly BusEvent<IReadOnlyDictionary<ResourceType, int>, Question> CheckHasEnoughResourceList = new();

    /// <summary>Payload: storageType, amount, filling.</summary>
    public readonly BusEvent<string, int, Question> CheckHasEnoughCapacity = new();

    /// <summary>Payload: dragonUid, copyRequirement, spending.</summary>
    public readonly BusEvent<string, int, Question> CheckHasEnoughDragonCopies = new();

    /// <summary>Payload: resourceType, amount, upgrade. The question is whether the player buys an upgrade of the store.</summary>
    public readonly BusEvent<ResourceType, int, Question> CheckHasEnoughStorageCapacity = new();

    /// <summary>Payload: storageType, extension.</summary>
    public readonly BusEvent<string, Question> ForceCapacityUpsell = new();

    /// <summary>Held while something that was missing is being bought. Whoever asks for the same again meanwhile would pay for it twice.</summary>
    public readonly LeasedSwitch Buying = new();
}
