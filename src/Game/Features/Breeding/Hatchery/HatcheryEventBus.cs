using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>The hatching queue.</summary>
public sealed class HatcheryEventBus : EventBus
{
    public readonly BusEvent<SlotData, HatcheryController.HatchQueueOperation> Start = new();

    /// <summary>Payload: slotId.</summary>
    public readonly BusEvent<string> SpeedUp = new();

    public readonly BusEvent<IReadOnlyList<string>> Collect = new();

    /// <summary>Payload: slotId.</summary>
    public readonly BusEvent<string> SpeedUpHatchingVideo = new();

    public readonly BusEvent SpeedUpHatchingVideoCompleted = new();
    public readonly BusEvent DataChanged = new();

    /// <summary>Held while an answer is awaited. What is sent meanwhile is dropped.</summary>
    public readonly LeasedSwitch Sending = new();
}
