/*
 * Gives the developer tools one typed method for each cheat command, and turns the call into a
 * request for the server. The methods have their bodies here and all end in Send, the one step
 * that an implementing class such as CheatBackend has to supply besides the members of IManager.
 * Because the bodies belong to the interface, a caller needs a reference of type ICheatBackend;
 * through a variable of the class type they can't be reached. Nothing here looks at the answer or
 * the error: both come to the caller in the promise, and no model changes before he applies them.
 */
using Kelvar.Data;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The commands with which a developer changes his own account. Services that were not started for it refuse them all. The caller
/// takes the answer into the models.
/// </summary>
public interface ICheatBackend : IManager
{
    /// <summary>
    /// The compiler infers TResponse from the SfcRequest base of the request, so the request class
    /// decides the type of the answer. To add a command, declare a method of this form; the
    /// implementing class needs no change, and a response type that doesn't belong to the request
    /// fails to compile.
    /// </summary>
    Promise<CheatAddEggResponse, BackendError> AddEgg(CheatAddEggRequest request) => Send(request);

    Promise<CheatSetDragonsResponse, BackendError> SetDragons(CheatSetDragonsRequest request) => Send(request);

    Promise<CheatAddDragonResponse, BackendError> AddDragon(CheatAddDragonRequest request) => Send(request);

    Promise<CheatClearDragonsResponse, BackendError> ClearDragons(CheatClearDragonsRequest request) => Send(request);

    Promise<CheatSetBreedingBoostResponse, BackendError> SetBreedingBoost(CheatSetBreedingBoostRequest request) => Send(request);

    Promise<CheatGiveTrustResponse, BackendError> GiveTrust(CheatGiveTrustRequest request) => Send(request);

    Promise<CheatCompleteBuildingsResponse, BackendError> CompleteBuildingsUpgrades(CheatCompleteBuildingsRequest request) => Send(request);

    Promise<CheatResetBuildingsResponse, BackendError> ResetBuildings(CheatResetBuildingsRequest request) => Send(request);

    Promise<CheatSetPlayerDataResponse, BackendError> SetPlayerData(CheatSetPlayerDataRequest request) => Send(request);

    Promise<CheatSetTimeOffsetResponse, BackendError> SetTimeOffset(CheatSetTimeOffsetRequest request) => Send(request);

    Promise<CheatSetEnergyResponse, BackendError> SetEnergy(CheatSetEnergyRequest request) => Send(request);

    Promise<CheatGiveRewardsResponse, BackendError> GiveRewards(CheatGiveRewardsRequest request) => Send(request);

    /// <summary>
    /// The promise carries the general BackendResponse, so its type offers the caller no data
    /// peculiar to this command. The same goes for the other methods declared with it.
    /// </summary>
    Promise<BackendResponse, BackendError> UnreadMessage(CheatMsgcenterUnreadAllRequest request) => Send(request);

    Promise<ConsumeRewardVideoResourceResponse, BackendError> CheatConsumeRewardVideoResource(CheatConsumeRewardVideoResourceRequest request) =>
        Send(request);

    Promise<CheatSetExplorationResponse, BackendError> SetExploration(CheatSetExplorationRequest request) => Send(request);

    Promise<CheatSetTutorialResponse, BackendError> SetTutorial(CheatSetTutorialRequest request) => Send(request);

    Promise<CheatCompleteMissionsResponse, BackendError> CompleteMissions(CheatCompleteMissionsRequest request) => Send(request);

    Promise<CheatSetMissionResponse, BackendError> SetMission(CheatSetMissionRequest request) => Send(request);

    Promise<CheatRerollMissionResponse, BackendError> RerollMission(CheatRerollMissionRequest request) => Send(request);

    Promise<CheatAddEarlyAccessResponse, BackendError> AddEarlyAccess(CheatAddEarlyAccessRequest request) => Send(request);

    Promise<CheatAddDamageWorldAlphaResponse, BackendError> AddDamageWorldAlpha(CheatAddDamageWorldAlphaRequest request) => Send(request);

    Promise<CheatWorldAlphaLevelResponse, BackendError> SetAlphaLevel(CheatWorldAlphaLevelRequest request) => Send(request);

    Promise<CheatWorldAlphaEndTimeResponse, BackendError> SetWorldAlphaEndTime(CheatWorldAlphaEndTimeRequest request) => Send(request);

    Promise<CheatSetRunesCollectorResponse, BackendError> SetRunesCollector(CheatSetRunesCollectorRequest request) => Send(request);

    Promise<CheatRemoveVipDragonResponse, BackendError> RemoveVipDragon(CheatRemoveVipDragonRequest request) => Send(request);

    Promise<CheatRemoveVipExtraStorageResponse, BackendError> RemoveVipExtraStorage(CheatRemoveVipExtraStorageRequest request) => Send(request);

    Promise<CheatSetArenaDataResponse, BackendError> SetArenaData(CheatSetArenaDataRequest request) => Send(request);

    Promise<CheatRestockPvpShopResponse, BackendError> RestockPvpShop(CheatRestockPvpShopRequest request) => Send(request);

    Promise<BackendResponse, BackendError> GetArenaUnavailability(CheatGetArenaUnavailabilityRequest request) => Send(request);

    Promise<CheatArenaMatchmakingResponse, BackendError> Matchmaking(CheatArenaMatchmakingRequest request) => Send(request);

    Promise<CheatResetAlphaRulesResponse, BackendError> ResetAlphaRules(CheatResetAlphaRulesRequest request) => Send(request);

    Promise<BackendResponse, BackendError> SetBattleSettings(CheatBattleSettingsRequest request) => Send(request);

    /// <summary>
    /// Takes no argument and builds the request itself, with nothing set on it; nothing in the call
    /// names a battle or a wave. LoseBattle works the same way.
    /// </summary>
    Promise<BackendResponse, BackendError> WinWave() => Send(new CheatWinWaveRequest());

    Promise<BackendResponse, BackendError> LoseBattle() => Send(new CheatLoseBattleRequest());

    /// <summary>
    /// Wraps the number in a request, so that the caller needn't know its class. The value goes out
    /// as given, zero and negative numbers included: 5 is sent as a PityTimer of 5.
    /// </summary>
    Promise<BackendResponse, BackendError> CheatSetPityTimer(int newPityValue) => Send(new CheatPityTimerRequest { PityTimer = newPityValue });

    Promise<BackendResponse, BackendError> CheatSetRandomLootParams(CheatRandomLootRequest request) => Send(request);

    /// <summary>
    /// The caller hands over the recorded battle alone, and the request is built around it here.
    /// </summary>
    Promise<CheatReplayBattleResponse, BackendError> ReplayBattle(ReplayData replay) => Send(new CheatReplayBattleRequest(replay));

    Promise<CheatDraftBoxDepleteResponse, BackendError> DraftBoxDeplete(CheatDraftBoxDepleteRequest request) => Send(request);

    Promise<BuyDraftBoxResponse, BackendError> DraftBoxBuySpecificReward(CheatDraftBoxBuySpecificRewardRequest request) => Send(request);

    Promise<CheatDraftBoxOverrideRefreshAmountResponse, BackendError> DraftBoxOverrideRefreshAmount(CheatDraftBoxOverrideRefreshAmountRequest request) =>
        Send(request);

    /// <summary>
    /// Protected, so that outside callers are kept to the commands above and can't send a request
    /// of their own choice through this interface. An explicit implementation takes over the
    /// constraint on TResponse without repeating it.
    /// </summary>
    protected Promise<TResponse, BackendError> Send<TResponse>(SfcRequest<TResponse> request)
        where TResponse : SfcResponse;
}
