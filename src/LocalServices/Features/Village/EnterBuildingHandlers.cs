/*
 * Clears the mark that a finished upgrade leaves on a building, and answers with the village's
 * buildings. The sealed handlers only bind the base class to a request type; the request's
 * BuildingType names the building. One that isn't open is refused by an exception from
 * Village.Enter.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Notes that the player has looked into a building.</summary>
internal abstract class EnterBuildingHandler<TRequest> : PlayerCommandHandler<TRequest, EnterBuildingResponse>
    where TRequest : EnterBuildingRequest
{
    protected override EnterBuildingResponse Handle(TRequest request, Player player)
    {
        player.Village.Enter((BuildingType)request.BuildingType);
        return new EnterBuildingResponse { Buildings = player.Village.Buildings };
    }
}

internal sealed class EnterMeaderyHandler : EnterBuildingHandler<EnterMeaderyRequest>;

internal sealed class EnterFisheryHandler : EnterBuildingHandler<EnterFisheryRequest>;

internal sealed class EnterHatcheryHandler : EnterBuildingHandler<EnterHatcheryRequest>;

internal sealed class EnterBreedingHandler : EnterBuildingHandler<EnterBreedingRequest>;

internal sealed class EnterMissionsHandler : EnterBuildingHandler<EnterMissionsRequest>;
