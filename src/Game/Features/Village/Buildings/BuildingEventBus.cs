using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Entering and building the buildings of the village.</summary>
public sealed class BuildingEventBus : EventBus
{
    /// <summary>Payload: building, callback.</summary>
    public readonly BusEvent<BuildingType, Action?> EnterBuilding = new();

    /// <summary>Payload: buildingType, callback.</summary>
    public readonly BusEvent<BuildingType, Action?> BuildBuilding = new();
}
