/*
 * Answers whether a building has reached the level the client expects, finishing the upgrade on
 * the way if its time is up. The sealed handlers only bind the base class to a request type;
 * building and level come from the request.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Raises a building's level once the worker has had enough time.</summary>
internal abstract class ValidateUpgradeHandler<TRequest> : PlayerCommandHandler<TRequest, ValidateUpgradeBuildingResponse>
    where TRequest : ValidateUpgradeBuildingRequest
{
    protected override ValidateUpgradeBuildingResponse Handle(TRequest request, Player player)
    {
        var building = (BuildingType)request.BuildingType;
        // Initializers run from top to bottom, so ValidateUpgrade has to stay first: it may change
        // the buildings and the producer read after it.
        return new ValidateUpgradeBuildingResponse
        {
            Validated = player.Village.ValidateUpgrade(building, request.ExpectedLevel),
            BuildingsState = player.Village.Buildings,
            BuildingParameters = player.Village.FindProducer(building),
        };
    }
}

internal sealed class ValidateMeaderyHandler : ValidateUpgradeHandler<ValidateMeaderyRequest>;

internal sealed class ValidateFisheryHandler : ValidateUpgradeHandler<ValidateFisheryRequest>;

internal sealed class ValidateHatcheryHandler : ValidateUpgradeHandler<ValidateHatcheryRequest>;

internal sealed class ValidateBreedingHandler : ValidateUpgradeHandler<ValidateBreedingRequest>;

internal sealed class ValidateMissionsHandler : ValidateUpgradeHandler<ValidateMissionsRequest>;
