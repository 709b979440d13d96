/*
 * Defines the commands that start an upgrade: each sealed request passes its BuildingType to the
 * abstract base, which sends it as a number with a flag for an instant upgrade. The command name
 * comes from the attribute on the sealed class. Unlike the build and enter requests, these are not
 * IRepeatable.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Begins to upgrade a building. Each building has a command of its own.</summary>
public abstract class UpgradeBuildingRequest(BuildingType building) : BackendRequest<UpgradeBuildingResponse>
{
    /// <summary>The number of the <see cref="Data.BuildingType"/>.</summary>
    [SfcParameter("id")] public int BuildingType { get; set; } = (int)building;

    /// <summary>The player pays to have it at once.</summary>
    [SfcParameter("iu")] public bool InstantUpgrade { get; set; }
}

/// <summary>
/// Data.BuildingType is spelled out because the short name would mean the inherited int property;
/// the command name and the building must stay a matching pair.
/// </summary>
[SfcRequest("n.meadhall.upgrade.start")]
public sealed class UpgradeMeaderyRequest() : UpgradeBuildingRequest(Data.BuildingType.Meadery);

[SfcRequest("n.fishery.upgrade.start")]
public sealed class UpgradeFisheryRequest() : UpgradeBuildingRequest(Data.BuildingType.Fishery);

[SfcRequest("n.hatchery.upgrade.start")]
public sealed class UpgradeHatcheryRequest() : UpgradeBuildingRequest(Data.BuildingType.Hatchery);

[SfcRequest("n.breeding.upgrade.start")]
public sealed class UpgradeBreedingRequest() : UpgradeBuildingRequest(Data.BuildingType.Breedery);

[SfcRequest("n.missions.upgrade.start")]
public sealed class UpgradeMissionsRequest() : UpgradeBuildingRequest(Data.BuildingType.Missions);

/// <summary>
/// Shared by the upgrade commands; both parts start out empty rather than null.
/// </summary>
public sealed class UpgradeBuildingResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("bdb")] public BuildingsStateData Buildings { get; set; } = new();
}
