using Kelvar.Core;

namespace Kelvar;

/// <summary>The scene of the village map.</summary>
public sealed class WorldMapEventBus : EventBus
{
    public readonly BusEvent LoadThruskSkin = new();
}
