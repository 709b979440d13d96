using Kelvar.Core;

namespace Kelvar;

/// <summary>The tabs of the settings screen.</summary>
public sealed class SettingsEventBus : EventBus
{
    public readonly BusEvent ShowSettingsTab = new();
    public readonly BusEvent ShowPlayerProfileTab = new();
}
