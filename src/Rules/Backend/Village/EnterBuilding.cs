/*
 * Defines the enter commands: each sealed request passes its BuildingType to the abstract base,
 * which sends it as a number, while the attribute on the sealed class gives the command name. They
 * share one response type.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player has entered a building. Each building has a command of its own.</summary>
public abstract class EnterBuildingRequest(BuildingType building) : BackendRequest<EnterBuildingResponse>, IRepeatable
{
    /// <summary>The number of the <see cref="Data.BuildingType"/>.</summary>
    [SfcParameter("id")] public int BuildingType { get; set; } = (int)building;
}

/// <summary>
/// Data.BuildingType is spelled out because the inherited int property BuildingType would otherwise
/// be found first.
/// </summary>
[SfcRequest("n.meadhall.enter")]
public sealed class EnterMeaderyRequest() : EnterBuildingRequest(Data.BuildingType.Meadery);

[SfcRequest("n.fishery.enter")]
public sealed class EnterFisheryRequest() : EnterBuildingRequest(Data.BuildingType.Fishery);

[SfcRequest("n.hatchery.enter")]
public sealed class EnterHatcheryRequest() : EnterBuildingRequest(Data.BuildingType.Hatchery);

[SfcRequest("n.breeding.enter")]
public sealed class EnterBreedingRequest() : EnterBuildingRequest(Data.BuildingType.Breedery);

[SfcRequest("n.missions.enter")]
public sealed class EnterMissionsRequest() : EnterBuildingRequest(Data.BuildingType.Missions);

/// <summary>
/// Brings the state of the buildings after any of the enter commands, hence no command name here.
/// </summary>
public sealed class EnterBuildingResponse : BackendResponse
{
    [SfcParameter("bdb")] public BuildingsStateData Buildings { get; set; } = new();
}
