/*
 * Signals the start and the completion of an upgrade, without naming the building.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>Upgrades of buildings.</summary>
public sealed class UpgradeBuildingEventBus : EventBus
{
    public readonly BusEvent BuildingUpgraded = new();
    public readonly BusEvent BuildingStartedUpgrading = new();
}
