/*
 * Starts an upgrade by putting a free worker on the building named in the request, and returns the
 * buildings with the resources left after paying. The sealed handlers only bind the base class to
 * a request type. A refusal leaves StartUpgrade as an exception, so a response always means that
 * work has begun.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Sets the worker to a building, for coins.</summary>
internal abstract class UpgradeBuildingHandler<TRequest> : PlayerCommandHandler<TRequest, UpgradeBuildingResponse>
    where TRequest : UpgradeBuildingRequest
{
    protected override UpgradeBuildingResponse Handle(TRequest request, Player player)
    {
        player.Village.StartUpgrade((BuildingType)request.BuildingType);
        return new UpgradeBuildingResponse { Buildings = player.Village.Buildings, UpdatedResources = player.Game.Resources };
    }
}

internal sealed class UpgradeMeaderyHandler : UpgradeBuildingHandler<UpgradeMeaderyRequest>;

internal sealed class UpgradeFisheryHandler : UpgradeBuildingHandler<UpgradeFisheryRequest>;

internal sealed class UpgradeHatcheryHandler : UpgradeBuildingHandler<UpgradeHatcheryRequest>;

internal sealed class UpgradeBreedingHandler : UpgradeBuildingHandler<UpgradeBreedingRequest>;

internal sealed class UpgradeMissionsHandler : UpgradeBuildingHandler<UpgradeMissionsRequest>;
