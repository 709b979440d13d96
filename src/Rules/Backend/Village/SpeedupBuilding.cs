using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays to end an upgrade now. Each building has a command of its own.</summary>
public abstract class SpeedupBuildingRequest(BuildingType building) : BackendRequest<SpeedupBuildingResponse>
{
    /// <summary>The number of the <see cref="Data.BuildingType"/>.</summary>
    [SfcParameter("id")] public int BuildingType { get; set; } = (int)building;
}

[SfcRequest("n.meadhall.upgrade.speedup")]
public sealed class SpeedupMeaderyRequest() : SpeedupBuildingRequest(Data.BuildingType.Meadery);

[SfcRequest("n.fishery.upgrade.speedup")]
public sealed class SpeedupFisheryRequest() : SpeedupBuildingRequest(Data.BuildingType.Fishery);

[SfcRequest("n.hatchery.upgrade.speedup")]
public sealed class SpeedupHatcheryRequest() : SpeedupBuildingRequest(Data.BuildingType.Hatchery);

[SfcRequest("n.breeding.upgrade.speedup")]
public sealed class SpeedupBreedingRequest() : SpeedupBuildingRequest(Data.BuildingType.Breedery);

[SfcRequest("n.missions.upgrade.speedup")]
public sealed class SpeedupMissionsRequest() : SpeedupBuildingRequest(Data.BuildingType.Missions);

public sealed class SpeedupBuildingResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("bdb")] public BuildingsStateData Buildings { get; set; } = new();

    /// <summary>How the building produces now, when it is one that does.</summary>
    [SfcParameter("bld", optional: true)] public ResourceBuildingServerData? BuildingParameters { get; set; }
}
