using Kelvar.Core;

namespace Kelvar;

/// <summary>The selection of one snapping scroll list, which owns this bus.</summary>
public sealed class UIScrollableEventBus : EventBus
{
    /// <summary>Payload: index.</summary>
    public readonly BusEvent<int> OnSelectedIndexChange = new();
}
