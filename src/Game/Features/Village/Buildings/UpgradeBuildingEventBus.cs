using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Upgrades of buildings.</summary>
public sealed class UpgradeBuildingEventBus : EventBus
{
    /// <summary>Payload: buildingType, isUpgradable.</summary>
    public readonly BusEvent<BuildingType, bool> UpgradeAvailable = new();

    public readonly BusEvent<BuildingType> UpgradeBuilding = new();
    public readonly BusEvent<BuildingType> SpeedupUpgradeBuilding = new();
    public readonly BusEvent BuildingUpgraded = new();
    public readonly BusEvent BuildingStartedUpgrading = new();

    /// <summary>A worker is busy, as a new state of the village tells.</summary>
    public readonly BusEvent<BuildingsStateData.Assignment> RegisterUpgradeInProgress = new();
}
