using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks whether an upgrade is done. Each building has a command of its own.</summary>
public abstract class ValidateUpgradeBuildingRequest(BuildingType building) : BackendRequest<ValidateUpgradeBuildingResponse>, IRepeatable
{
    /// <summary>The number of the <see cref="Data.BuildingType"/>.</summary>
    [SfcParameter("id")] public int BuildingType { get; set; } = (int)building;

    /// <summary>The level that the upgrade leads to.</summary>
    [SfcParameter("level")] public int ExpectedLevel { get; set; }
}

[SfcRequest("n.meadhall.upgrade.validate")]
public sealed class ValidateMeaderyRequest() : ValidateUpgradeBuildingRequest(Data.BuildingType.Meadery);

[SfcRequest("n.fishery.upgrade.validate")]
public sealed class ValidateFisheryRequest() : ValidateUpgradeBuildingRequest(Data.BuildingType.Fishery);

[SfcRequest("n.hatchery.upgrade.validate")]
public sealed class ValidateHatcheryRequest() : ValidateUpgradeBuildingRequest(Data.BuildingType.Hatchery);

[SfcRequest("n.breeding.upgrade.validate")]
public sealed class ValidateBreedingRequest() : ValidateUpgradeBuildingRequest(Data.BuildingType.Breedery);

[SfcRequest("n.missions.upgrade.validate")]
public sealed class ValidateMissionsRequest() : ValidateUpgradeBuildingRequest(Data.BuildingType.Missions);

public sealed class ValidateUpgradeBuildingResponse : BackendResponse
{
    [SfcParameter("val")] public bool Validated { get; set; }
    [SfcParameter("bdb")] public BuildingsStateData BuildingsState { get; set; } = new();

    /// <summary>How the building produces now, when it is one that does.</summary>
    [SfcParameter("bld", optional: true)] public ResourceBuildingServerData? BuildingParameters { get; set; }
}
