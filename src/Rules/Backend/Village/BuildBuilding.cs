/*
 * Defines the build commands: each sealed request passes its BuildingType to the abstract base,
 * which sends it as a number, while the attribute on the sealed class gives the command name. They
 * share one response type.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Builds a building that is unlocked. Each building has a command of its own.</summary>
public abstract class BuildBuildingRequest(BuildingType building) : BackendRequest<BuildBuildingResponse>, IRepeatable
{
    /// <summary>The number of the <see cref="Data.BuildingType"/>.</summary>
    [SfcParameter("id")] public int BuildingType { get; set; } = (int)building;
}

/// <summary>
/// The enum is written as Data.BuildingType because the inherited int property BuildingType hides
/// the short name here.
/// </summary>
[SfcRequest("n.meadhall.build")]
public sealed class BuildMeaderyRequest() : BuildBuildingRequest(Data.BuildingType.Meadery);

[SfcRequest("n.fishery.build")]
public sealed class BuildFisheryRequest() : BuildBuildingRequest(Data.BuildingType.Fishery);

[SfcRequest("n.hatchery.build")]
public sealed class BuildHatcheryRequest() : BuildBuildingRequest(Data.BuildingType.Hatchery);

[SfcRequest("n.breeding.build")]
public sealed class BuildBreedingRequest() : BuildBuildingRequest(Data.BuildingType.Breedery);

[SfcRequest("n.missions.build")]
public sealed class BuildMissionsRequest() : BuildBuildingRequest(Data.BuildingType.Missions);

/// <summary>
/// Answers each of the build commands above, so it bears no command name itself.
/// </summary>
public sealed class BuildBuildingResponse : BackendResponse
{
    [SfcParameter("bdb")] public BuildingsStateData Buildings { get; set; } = new();
}
