using Kelvar.Core;

namespace Kelvar;

/// <summary>The draft-box screen.</summary>
public sealed class DraftBoxEventBus : EventBus
{
    /// <summary>Payload: isLocked.</summary>
    public readonly LeasedSwitch SetUiLocked = new();
}
