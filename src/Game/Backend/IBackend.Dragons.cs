/*
 * Forwards requests for breeding, hatching, raising and teams to SendRequest, as default interface
 * methods that hold no state. Starting, speeding up and collecting are separate calls, and nothing
 * here enforces their order, so the caller sequences them. Most pass showWait: true; the video
 * speed-up of breeding, the end of nurturing and the defense team do not.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<BreedDragonsResponse, BackendError> BreedDragons(BreedDragonsRequest request) => SendRequest(request, showWait: true);

    Promise<SpeedUpBreedingResponse, BackendError> SpeedUpBreeding(SpeedUpBreedingRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Takes a different request from SpeedUpBreeding and returns a different response, so the two
    /// ways to speed up stay apart for callers.
    /// </summary>
    Promise<SpeedUpBreedingVideoResponse, BackendError> SpeedUpBreedingVideo(SpeedUpBreedingVideoRequest request) => SendRequest(request);

    Promise<CollectEggResponse, BackendError> CollectEgg(CollectEggRequest request) => SendRequest(request, showWait: true);

    Promise<SeeBoostResetInfoResponse, BackendError> SeeBoostResetInfo(SeeBoostResetInfoRequest request) => SendRequest(request, showWait: true);

    Promise<HatchStartResponse, BackendError> HatchStart(HatchStartRequest request) => SendRequest(request, showWait: true);

    Promise<HatchSpeedUpResponse, BackendError> HatchSpeedUp(HatchSpeedUpRequest request) => SendRequest(request, showWait: true);

    Promise<HatchCollectResponse, BackendError> HatchCollect(HatchCollectRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Passes showWait: true, where its breeding counterpart does not.
    /// </summary>
    Promise<HatchSpeedUpVideoResponse, BackendError> SpeedUpHatchingVideo(HatchSpeedUpVideoRequest request) => SendRequest(request, showWait: true);

    Promise<ReleaseDragonsResponse, BackendError> ReleaseDragons(ReleaseDragonsRequest request) => SendRequest(request, showWait: true);

    Promise<LevelUpDragonResponse, BackendError> LevelUpDragon(LevelUpDragonRequest request) => SendRequest(request, showWait: true);

    Promise<RankUpDragonResponse, BackendError> RankUpDragon(RankUpDragonRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Promises only the general BackendResponse, so callers get no response type specific to
    /// teams, unlike SetDefenseTeam below.
    /// </summary>
    Promise<BackendResponse, BackendError> SaveTeam(SaveDragonTeamsRequest request) => SendRequest(request, showWait: true);

    Promise<BackendResponse, BackendError> EndNurturing(EndNurturingRequest request) => SendRequest(request);

    Promise<SetDefenseTeamResponse, BackendError> SetDefenseTeam(SetDefenseTeamRequest request) => SendRequest(request);
}
