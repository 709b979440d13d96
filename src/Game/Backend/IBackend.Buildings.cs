/*
 * Forwards building requests to SendRequest as default interface methods. Collecting, upgrading,
 * speeding up and building pass showWait: true; validating an upgrade and entering a building
 * leave it at its default.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<CollectResourceResponse, BackendError> CollectResource(CollectResourceRequest request) => SendRequest(request, showWait: true);

    Promise<UpgradeBuildingResponse, BackendError> UpgradeBuilding(UpgradeBuildingRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Validation is a call of its own; UpgradeBuilding does not make it first.
    /// </summary>
    Promise<ValidateUpgradeBuildingResponse, BackendError> ValidateUpgradeBuilding(ValidateUpgradeBuildingRequest request) => SendRequest(request);

    Promise<SpeedupBuildingResponse, BackendError> SpeedUpBuilding(SpeedupBuildingRequest request) => SendRequest(request, showWait: true);

    Promise<EnterBuildingResponse, BackendError> EnterBuilding(EnterBuildingRequest request) => SendRequest(request);

    Promise<BuildBuildingResponse, BackendError> BuildBuilding(BuildBuildingRequest request) => SendRequest(request, showWait: true);
}
