using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>The scene of the village map.</summary>
public sealed class WorldMapEventBus : EventBus
{
    public readonly BusEvent<BuildingType> ShowUnlock = new();
}
