/*
 * Clears the mark of a newly opened building and answers with the village's buildings. The base
 * class does all the work; the sealed handlers only bind it to a request type. The building comes
 * from the request's BuildingType, not from the handler that received it.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Builds what the player's level has opened.</summary>
internal abstract class BuildBuildingHandler<TRequest> : PlayerCommandHandler<TRequest, BuildBuildingResponse>
    where TRequest : BuildBuildingRequest
{
    protected override BuildBuildingResponse Handle(TRequest request, Player player)
    {
        player.Village.Build((BuildingType)request.BuildingType);
        return new BuildBuildingResponse { Buildings = player.Village.Buildings };
    }
}

internal sealed class BuildMeaderyHandler : BuildBuildingHandler<BuildMeaderyRequest>;

internal sealed class BuildFisheryHandler : BuildBuildingHandler<BuildFisheryRequest>;

internal sealed class BuildHatcheryHandler : BuildBuildingHandler<BuildHatcheryRequest>;

internal sealed class BuildBreedingHandler : BuildBuildingHandler<BuildBreedingRequest>;

internal sealed class BuildMissionsHandler : BuildBuildingHandler<BuildMissionsRequest>;
