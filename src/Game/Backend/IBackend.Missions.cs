/*
 * Sends the mission commands through SendRequest. Reading the missions is the one call without the
 * wait notice; choosing a difficulty, rerolling, claiming and opening the chest ask for it, as the
 * player stands waiting for their outcome.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<ChooseMissionDifficultyResponse, BackendError> ChooseDifficulty(ChooseMissionDifficultyRequest request) => SendRequest(request, showWait: true);

    Promise<GetPlayerMissionsResponse, BackendError> GetPlayerMissions(GetPlayerMissionsRequest request) => SendRequest(request);

    Promise<RerollMissionResponse, BackendError> RerollMission(RerollMissionRequest request) => SendRequest(request, showWait: true);

    Promise<ClaimMissionResponse, BackendError> ClaimMission(ClaimMissionRequest request) => SendRequest(request, showWait: true);

    Promise<OpenMissionsChestResponse, BackendError> OpenHallrimChest(OpenMissionsChestRequest request) => SendRequest(request, showWait: true);
}
