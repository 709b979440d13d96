/*
 * Finishes a running upgrade against payment in runes and returns the changed buildings and
 * resources. The base class handles every request; the sealed handlers only bind a request type,
 * and the building is read from the request.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Ends an upgrade at once, for runes.</summary>
internal abstract class SpeedUpBuildingHandler<TRequest> : PlayerCommandHandler<TRequest, SpeedupBuildingResponse>
    where TRequest : SpeedupBuildingRequest
{
    protected override SpeedupBuildingResponse Handle(TRequest request, Player player)
    {
        var building = (BuildingType)request.BuildingType;
        player.Village.SpeedUp(building);
        // BuildingParameters is null for a building without a producer. For the others it holds
        // the timestamp and level that finishing the upgrade has set.
        return new SpeedupBuildingResponse
        {
            Buildings = player.Village.Buildings,
            UpdatedResources = player.Game.Resources,
            BuildingParameters = player.Village.FindProducer(building),
        };
    }
}

internal sealed class SpeedUpMeaderyHandler : SpeedUpBuildingHandler<SpeedupMeaderyRequest>;

internal sealed class SpeedUpFisheryHandler : SpeedUpBuildingHandler<SpeedupFisheryRequest>;

internal sealed class SpeedUpHatcheryHandler : SpeedUpBuildingHandler<SpeedupHatcheryRequest>;

internal sealed class SpeedUpBreedingHandler : SpeedUpBuildingHandler<SpeedupBreedingRequest>;

internal sealed class SpeedUpMissionsHandler : SpeedUpBuildingHandler<SpeedupMissionsRequest>;
