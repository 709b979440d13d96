/*
 * Turns each operation of the game into one typed command and hands it to SendRequest, the single
 * place where an implementation does the sending. The operations are default interface methods: an
 * implementer such as MockBackend writes only SendRequest, Login, AddCredential and what IManager
 * asks for. They must therefore be called through an IBackend reference, because a class does not
 * take them over as members of its own. The request's type fixes the response's type, and showWait
 * stays false unless an operation sets it. Login comes first, since it brings about the session
 * that commands need.
 */
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The game's one way to its server: an operation for everything that a player can do. All are called on the main thread, where their
/// promises settle too.
/// </summary>
public interface IBackend : IManager
{
    /// <summary>Carries out any command.</summary>
    /// <param name="showWait">Whether the player is told when the answer takes long.</param>
    Promise<TResponse, BackendError> SendRequest<TResponse>(SfcRequest<TResponse> request, bool showWait = false)
        where TResponse : SfcResponse;

    /// <summary>
    /// Answers with the general BackendResponse, as SaveTeam, EndNurturing and UpdateSkanAnalytics
    /// do, so there is no response type of its own from which to read a result.
    /// </summary>
    Promise<BackendResponse, BackendError> SetNotificationStatus(SetNotificationStatusRequest request) => SendRequest(request);

    /// <summary>
    /// Neither the new name nor the payment is checked here; the request goes on as handed in, and
    /// a refusal reaches the caller as a BackendError.
    /// </summary>
    Promise<RenameGamerIdResponse, BackendError> PayRenameGamerId(RenameGamerIdRequest request) => SendRequest(request, showWait: true);

    Promise<NotificationUpdateResponse, BackendError> UpdateNotificationData(NotificationUpdateRequest request) => SendRequest(request);

    /// <summary>
    /// Asks for the wait notice although it only reads, unlike GetArenaStorage or GetBookState, so
    /// the player is told when a profile is slow to arrive.
    /// </summary>
    Promise<GetPublicProfileResponse, BackendError> GetPublicProfile(GetPublicProfileRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Builds its request itself, so the caller passes only the flag. A false is sent just like a
    /// true, which means that declining to rate reaches the server too.
    /// </summary>
    Promise<NotifyRateGameResponse, BackendError> NotifyRateGame(bool rated) =>
        SendRequest(new NotifyRateGameRequest { Rated = rated });

    Promise<AlphaRuleSeenResponse, BackendError> AlphaRuleSeen(AlphaRuleSeenRequest request) => SendRequest(request);

    /// <summary>
    /// Shares its name with the overload below; the compiler picks one by the request's type, and
    /// each returns the response of its own command.
    /// </summary>
    Promise<SystemPromptTrackingResponse, BackendError> UpdateSystemTrackingStorage(SystemPromptTrackingRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// A bare null would fit both overloads and not compile, as neither request type derives from
    /// the other; the argument needs a definite type.
    /// </summary>
    Promise<SystemPromptSetReturningUserFlagResponse, BackendError> UpdateSystemTrackingStorage(SystemPromptSetReturningUserFlagRequest request) => SendRequest(request, showWait: true);

    Promise<BackendResponse, BackendError> UpdateSkanAnalytics(UpdateSkanFlagsRequest request) => SendRequest(request, showWait: true);

    Promise<GetArenaStorageResponse, BackendError> GetArenaStorage(GetArenaStorageRequest request) => SendRequest(request);

    Promise<ClaimArenaRewardResponse, BackendError> ClaimArenaReward(ClaimArenaRewardRequest request) => SendRequest(request, showWait: true);

    Promise<MatchmakingRequestBotResponse, BackendError> ArenaMatchmakingBotRequest(MatchmakingRequestBotRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingOpponentResponse, BackendError> ArenaMatchmakingOpponentRequest(ArenaMatchmakingOpponentRequest request) => SendRequest(request);

    /// <summary>
    /// The method and its request type have the same name. That compiles because C# looks up only
    /// types in a parameter's type position, but in an expression inside this interface the bare
    /// name means the method.
    /// </summary>
    Promise<ArenaMatchmakingResponse, BackendError> ArenaMatchmakingRequest(ArenaMatchmakingRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingRerollResponse, BackendError> ArenaMatchmakingRerollRequest(ArenaMatchmakingRerollRequest request) => SendRequest(request);

    /// <summary>
    /// Joining a loop asks for the wait notice, while the matchmaking calls around it do not, so a
    /// slow search for an opponent is not announced from here.
    /// </summary>
    Promise<JoinArenaLoopResponse, BackendError> ArenaJoinLoop(JoinArenaLoopRequest request) => SendRequest(request, showWait: true);

    Promise<ContinueWinStreakResponse, BackendError> ContinueWinStreak(ContinueWinStreakRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Its counterpart is ArenaMatchmakingCancelRetryRequest, a command with its own request and
    /// response. Nothing here ties the two together, so the caller keeps track of whether a retry
    /// is open.
    /// </summary>
    Promise<ArenaMatchmakingRetryResponse, BackendError> ArenaMatchmakingRetryRequest(ArenaMatchmakingRetryRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingRevengeResponse, BackendError> ArenaMatchmakingRevengeRequest(ArenaMatchmakingRevengeRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingCancelRetryResponse, BackendError> ArenaMatchmakingCancelRetryRequest(ArenaMatchmakingCancelRetryRequest request) => SendRequest(request);

    /// <summary>
    /// Cancels on the revenge side only. Confusing it with the cancelling of a retry does not
    /// compile, because the two request types differ.
    /// </summary>
    Promise<ArenaMatchmakingCancelRevengeResponse, BackendError> ArenaMatchmakingCancelRevengeRequest(ArenaMatchmakingCancelRevengeRequest request) => SendRequest(request);

    Promise<MatchmakingOpponentExpiredResponse, BackendError> MatchmakingOpponentExpiredRequest(MatchmakingOpponentExpiredRequest request) => SendRequest(request);

    Promise<ArenaRerollAutoRefillResponse, BackendError> ArenaRerollAutoRefillRequest(ArenaRerollAutoRefillRequest request) => SendRequest(request);

    Promise<ProtectionUpsellResponse, BackendError> ProtectionUpsellRequest(ProtectionUpsellRequest request) => SendRequest(request, showWait: true);

    Promise<LeaderboardGetSeasonalResponse, BackendError> LeaderboardGetSeason(LeaderboardGetSeasonalRequest request) => SendRequest(request);

    Promise<ArenaEndSeasonResponse, BackendError> ArenaEndSeason(ArenaEndSeasonRequest request) => SendRequest(request);

    /// <summary>
    /// The end of a season is spread over two commands, ArenaEndSeason and this one. Each has its
    /// own promise, so a caller that needs the first answer before it confirms must chain them.
    /// </summary>
    Promise<ArenaEndSeasonConfirmResponse, BackendError> ArenaEndSeasonConfirm(ArenaEndSeasonConfirmRequest request) => SendRequest(request);

    /// <summary>
    /// Goes without the wait notice, unlike ProtectionUpsellRequest, so merely noting that the
    /// upsell was seen never holds the player up with a message.
    /// </summary>
    Promise<ProtectionUpsellSeenResponse, BackendError> ProtectionUpsellSeenRequest(ProtectionUpsellSeenRequest request) => SendRequest(request);

    Promise<GetBattleResponse, BackendError> GetBattle(GetBattleRequest request) => SendRequest(request, showWait: true);

    Promise<ContinueBattleResponse, BackendError> ContinueBattle(ContinueBattleRequest request) => SendRequest(request, showWait: true);

    Promise<BattleEndResponse, BackendError> BattleEnd(BattleEndRequest request) => SendRequest(request, showWait: true);

    Promise<BattleEnergiesAutoRefillResponse, BackendError> AutoRefillBattleEnergies(BattleEnergiesAutoRefillRequest request) => SendRequest(request);

    /// <summary>
    /// Returns the same ValidateBattleResponse as ReValidateBattle, so one handler can take the
    /// results of both, though they are sent as different commands.
    /// </summary>
    Promise<ValidateBattleResponse, BackendError> ValidateBattleMove(ValidateBattleRequest request) => SendRequest(request);

    Promise<ValidateBattleResponse, BackendError> ReValidateBattle(ReValidateBattleRequest request) => SendRequest(request);

    /// <summary>
    /// The command behind this name is EndAlphaBattleRequest, so it closes a battle; look for that
    /// type when following how an alpha battle ends.
    /// </summary>
    Promise<EndAlphaBattleResponse, BackendError> UpdateAlphaLoop(EndAlphaBattleRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Has its own response type and asks for the wait notice, so it cannot simply take the place
    /// of ValidateBattleMove, which does neither.
    /// </summary>
    Promise<ValidateAlphaBattleResponse, BackendError> ValidateAlphaBattle(ValidateAlphaBattleRequest request) => SendRequest(request, showWait: true);

    Promise<LeaveAlphaBattleResponse, BackendError> LeaveAlphaBattle(LeaveAlphaBattleRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Sends EndArenaBattleLoopRequest with the wait notice, since the player is waiting for the
    /// outcome.
    /// </summary>
    Promise<EndArenaBattleLoopResponse, BackendError> ArenaEndBattle(EndArenaBattleLoopRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Goes without the wait notice, so a slow keep-alive does not break into a running battle with
    /// a message. It sends one command per call; repeating it is up to the caller.
    /// </summary>
    Promise<KeepAliveArenaBattleLoopResponse, BackendError> KeepAliveArenaBattle(KeepAliveArenaBattleLoopRequest request) => SendRequest(request);

    /// <summary>
    /// MockBackend refuses this and ClaimBookReward with a NotSupportedException. It is thrown by
    /// the call itself, before there is a promise, so a failure handler on the promise does not see
    /// it.
    /// </summary>
    Promise<GetBookStateResponse, BackendError> GetBookState(GetBookStateRequest request) => SendRequest(request);

    Promise<ClaimBookRewardResponse, BackendError> ClaimBookReward(ClaimBookRewardRequest request) => SendRequest(request, showWait: true);

    Promise<CollectResourceResponse, BackendError> CollectResource(CollectResourceRequest request) => SendRequest(request, showWait: true);

    Promise<UpgradeBuildingResponse, BackendError> UpgradeBuilding(UpgradeBuildingRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Sends only the validation; it neither starts an upgrade nor is called by UpgradeBuilding, so
    /// a caller that wants both must send both.
    /// </summary>
    Promise<ValidateUpgradeBuildingResponse, BackendError> ValidateUpgradeBuilding(ValidateUpgradeBuildingRequest request) => SendRequest(request);

    Promise<SpeedupBuildingResponse, BackendError> SpeedUpBuilding(SpeedupBuildingRequest request) => SendRequest(request, showWait: true);

    Promise<EnterBuildingResponse, BackendError> EnterBuilding(EnterBuildingRequest request) => SendRequest(request);

    Promise<BuildBuildingResponse, BackendError> BuildBuilding(BuildBuildingRequest request) => SendRequest(request, showWait: true);

    Promise<ClaimDraftMeterResponse, BackendError> ClaimDraftMeter(ClaimDraftMeterRequest request) => SendRequest(request);

    Promise<BuyDraftBoxResponse, BackendError> BuyDraftBox(BuyDraftBoxRequest request) => SendRequest(request, showWait: true);

    Promise<RefreshDraftBoxResponse, BackendError> RefreshDraftBox(RefreshDraftBoxRequest request) => SendRequest(request, showWait: true);

    Promise<BreedDragonsResponse, BackendError> BreedDragons(BreedDragonsRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Speeding up by video is a command of its own, SpeedUpBreedingVideo, with a different request
    /// and response; this method does not choose between the two ways.
    /// </summary>
    Promise<SpeedUpBreedingResponse, BackendError> SpeedUpBreeding(SpeedUpBreedingRequest request) => SendRequest(request, showWait: true);

    Promise<SpeedUpBreedingVideoResponse, BackendError> SpeedUpBreedingVideo(SpeedUpBreedingVideoRequest request) => SendRequest(request);

    Promise<CollectEggResponse, BackendError> CollectEgg(CollectEggRequest request) => SendRequest(request, showWait: true);

    Promise<SeeBoostResetInfoResponse, BackendError> SeeBoostResetInfo(SeeBoostResetInfoRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Hatching is spread over separate commands for starting, speeding up and collecting. The
    /// interface keeps no state between them, so their order is for the caller to keep.
    /// </summary>
    Promise<HatchStartResponse, BackendError> HatchStart(HatchStartRequest request) => SendRequest(request, showWait: true);

    Promise<HatchSpeedUpResponse, BackendError> HatchSpeedUp(HatchSpeedUpRequest request) => SendRequest(request, showWait: true);

    Promise<HatchCollectResponse, BackendError> HatchCollect(HatchCollectRequest request) => SendRequest(request, showWait: true);

    Promise<HatchSpeedUpVideoResponse, BackendError> SpeedUpHatchingVideo(HatchSpeedUpVideoRequest request) => SendRequest(request, showWait: true);

    Promise<ReleaseDragonsResponse, BackendError> ReleaseDragons(ReleaseDragonsRequest request) => SendRequest(request, showWait: true);

    Promise<LevelUpDragonResponse, BackendError> LevelUpDragon(LevelUpDragonRequest request) => SendRequest(request, showWait: true);

    Promise<RankUpDragonResponse, BackendError> RankUpDragon(RankUpDragonRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// MockBackend answers at once with Ok set to true and stores nothing, so offline a fulfilled
    /// promise does not mean that the team was kept.
    /// </summary>
    Promise<BackendResponse, BackendError> SaveTeam(SaveDragonTeamsRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// As with SaveTeam, MockBackend returns a promise that is already fulfilled, so a caller must
    /// not count on a delay between the call and the answer.
    /// </summary>
    Promise<BackendResponse, BackendError> EndNurturing(EndNurturingRequest request) => SendRequest(request);

    /// <summary>
    /// Has no answer in MockBackend, unlike SaveTeam: offline the call throws a
    /// NotImplementedException that carries the request's Id.
    /// </summary>
    Promise<SetDefenseTeamResponse, BackendError> SetDefenseTeam(SetDefenseTeamRequest request) => SendRequest(request);

    /// <summary>
    /// SendRequest infers TResponse from the request's SfcRequest base, which is what pairs the two
    /// V2 types; changing one of them means changing the other.
    /// </summary>
    Promise<GetExplorationDataResponseV2, BackendError> GetExplorationData(GetExplorationDataRequestV2 request) => SendRequest(request);

    Promise<NextExplorationNodeResponse, BackendError> NextExplorationNode(NextExplorationNodeRequest request) => SendRequest(request, showWait: true);

    Promise<CollectExplorationRewardResponse, BackendError> CollectExplorationReward(CollectExplorationRewardRequest request) => SendRequest(request, showWait: true);

    Promise<CreateGuildResponse, BackendError> PayCreateGuild(CreateGuildRequest request) => SendRequest(request);

    Promise<GetGuildSharedStorageResponse, BackendError> GetGuildSharedStorage(GetGuildSharedStorageRequest request) => SendRequest(request);

    Promise<PostGuildSharedStorageResponse, BackendError> PostGuildSharedStorage(PostGuildSharedStorageRequest request) => SendRequest(request);

    Promise<ClaimAlphaChestResponse, BackendError> OpenAlphaChest(ClaimAlphaChestRequest request) => SendRequest(request, showWait: true);

    Promise<CreateAlphaLoopResponse, BackendError> CreateAlphaLoop(CreateAlphaLoopRequest request) => SendRequest(request, showWait: true);

    Promise<ClaimAlphaEventResponse, BackendError> ClaimAlphaEvent(ClaimAlphaEventRequest request) => SendRequest(request, showWait: true);

    Promise<JoinedGuildResponse, BackendError> JoinedGuild(JoinedGuildRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Offline the choice is applied to the mission slots before the answer is built, so the
    /// required keys in it belong to the newly begun chest. The difficulty comes back as its
    /// number.
    /// </summary>
    Promise<ChooseMissionDifficultyResponse, BackendError> ChooseDifficulty(ChooseMissionDifficultyRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// More than a read when it runs offline: the slots are renewed by the level of the missions
    /// building before they are listed, so a call can change which missions there are.
    /// </summary>
    Promise<GetPlayerMissionsResponse, BackendError> GetPlayerMissions(GetPlayerMissionsRequest request) => SendRequest(request);

    Promise<RerollMissionResponse, BackendError> RerollMission(RerollMissionRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// The offline answer carries both gains, in Rewards, and totals that already include them, in
    /// UpdatedResources. Use one or the other; adding the gains to the totals counts them twice.
    /// </summary>
    Promise<ClaimMissionResponse, BackendError> ClaimMission(ClaimMissionRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Sends OpenMissionsChestRequest, the one mission command here that MockBackend does not
    /// answer; offline it throws a NotImplementedException instead of failing the promise.
    /// </summary>
    Promise<OpenMissionsChestResponse, BackendError> OpenHallrimChest(OpenMissionsChestRequest request) => SendRequest(request, showWait: true);

    Promise<GetTieredQuestStatesResponse, BackendError> GetTieredQuestStates(GetTieredQuestStatesRequest request) => SendRequest(request);

    Promise<AutoCompleteQuestResponse, BackendError> AutoCompleteQuest(AutoCompleteQuestRequest request) => SendRequest(request, showWait: true);

    Promise<ResetTieredQuestProgressResponse, BackendError> ResetTieredQuestProgress(ResetTieredQuestProgressRequest request) => SendRequest(request);

    Promise<StartTieredQuestResponse, BackendError> StartTieredQuest(StartTieredQuestRequest request) => SendRequest(request, showWait: true);

    Promise<MigrateQuestsResponse, BackendError> MigrateQuests(MigrateQuestsRequest request) => SendRequest(request);

    Promise<RepairTieredQuestsResponse, BackendError> RepairTieredQuests(RepairTieredQuestsRequest request) => SendRequest(request);

    Promise<GetVideoRewardsResponse, BackendError> GetVideoRewards(GetVideoRewardsRequest request) => SendRequest(request, showWait: true);

    Promise<ConsumeRewardVideoResourceResponse, BackendError> ConsumeRewardVideoResource(ConsumeRewardVideoResourceRequest request) => SendRequest(request, showWait: true);

    Promise<RewardVideoWatchedResponse, BackendError> RewardVideoWatched(RewardVideoWatchedRequest request) => SendRequest(request, showWait: true);

    Promise<SetVideoBeingWatchResponse, BackendError> SetVideoBeingWatch(SetVideoBeingWatchRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// A read of common storage under a narrower name: what is read depends on the request that the
    /// caller fills in, as nothing here limits it to accounts.
    /// </summary>
    Promise<CommonStorageReadResponse, BackendError> GetAccountsInfo(CommonStorageReadRequest request) => SendRequest(request);

    Promise<OnlineOptionsReadResponse, BackendError> OnlineOptionsRead(OnlineOptionsReadRequest request) => SendRequest(request);

    /// <summary>
    /// Takes a whole batch in one request and returns one response, so several options cost a
    /// single SendRequest call and succeed or fail through a single promise.
    /// </summary>
    Promise<OnlineOptionsReadBatchResponse, BackendError> OnlineOptionsRead(OnlineOptionsReadBatchRequest request) => SendRequest(request);

    Promise<GetDatabaseManifestResponse, BackendError> GetDatabaseManifest(GetDatabaseManifestRequest request) => SendRequest(request);

    /// <summary>
    /// Does not consult GetDatabaseManifest; deciding from the manifest whether the database has to
    /// be fetched is left to the caller.
    /// </summary>
    Promise<GetDatabaseResponse, BackendError> GetDatabase(GetDatabaseRequest request) => SendRequest(request);

    Promise<InitResponse, BackendError> InitSession(InitRequest request) => SendRequest(request);

    Promise<GetPlayerGameResponse, BackendError> GetPlayerGame(GetPlayerGameRequest request) => SendRequest(request);

    Promise<GetPlayerResourcesResponse, BackendError> GetPlayerResources(GetPlayerResourcesRequest request) => SendRequest(request);

    Promise<DeepLinkMessageCenterResponse, BackendError> ConsumeDeepLink(DeepLinkMessageCenterRequest request) => SendRequest(request);

    Promise<ShopBuyOfferResponse, BackendError> ShopBuyOffer(ShopBuyOfferRequest request) => SendRequest(request, showWait: true);

    Promise<ShopResetBuyCountResponse, BackendError> ShopResetBuyCount(ShopResetBuyCountRequest request) => SendRequest(request);

    Promise<ShopBuyGachaResponse, BackendError> ShopBuyGacha(ShopBuyGachaRequest request) => SendRequest(request, showWait: true);

    Promise<ShopVideoGachaResponse, BackendError> ShopVideoGacha(ShopVideoGachaRequest request) => SendRequest(request, showWait: true);

    Promise<ShopRegisterSeenOffersResponse, BackendError> SendSeenOffer(ShopRegisterSeenOffersRequest request) => SendRequest(request);

    Promise<ShopRefreshFeaturedResponse, BackendError> ShopRefreshPvpFeatures(ShopRefreshFeaturedRequest request) => SendRequest(request);

    Promise<ShopRefreshDirectChestsResponse, BackendError> ShopRefreshDirectChests(ShopRefreshDirectChestsRequest request) => SendRequest(request);

    Promise<VisitOfferWallResponse, BackendError> VisitOfferWall(VisitOfferWallRequest request) => SendRequest(request);

    Promise<ShopBuyChestResponse, BackendError> ShopBuyChest(ShopBuyChestRequest request) => SendRequest(request, showWait: true);

    Promise<ShopRegisterSeenChestsResponse, BackendError> SendSeenChests(ShopRegisterSeenChestsRequest request) => SendRequest(request);

    Promise<ShopBuyEarlyAccessResponse, BackendError> ShopBuyEarlyAccess(ShopBuyEarlyAccessRequest request) => SendRequest(request, showWait: true);

    Promise<UpsellBuyResourceResponse, BackendError> UpsellBuyResource(UpsellBuyResourceRequest request) => SendRequest(request, showWait: true);

    Promise<UpsellBuyExtraStorageResponse, BackendError> UpsellBuyExtraStorage(UpsellBuyExtraStorageRequest request) => SendRequest(request, showWait: true);

    Promise<UpsellBuyDragonScaleResponse, BackendError> UpsellBuyDragonScale(UpsellBuyDragonScaleRequest request) => SendRequest(request, showWait: true);

    /// <summary>Goes the whole way to a session that is ready for commands.</summary>
    Promise<LoginResponse, BackendError> Login();

    /// <summary>Links a sign-in to the account, or takes it off when it is linked.</summary>
    Promise<LoginService, BackendError> AddCredential(LoginService service);

    Promise<RefreshSubscriptionResponse, BackendError> RefreshSubscription(RefreshSubscriptionRequest request) => SendRequest(request);

    Promise<SubscriptionCollectRunesResponse, BackendError> SubscriptionCollectRunes(SubscriptionCollectRunesRequest request) => SendRequest(request, showWait: true);

    Promise<UpdateSubscriptionVisibilityResponse, BackendError> UpdateSubscriptionVisibility(UpdateSubscriptionVisibilityRequest request) => SendRequest(request);

    Promise<GetSubscribedGuildMembersResponse, BackendError> GetSubscribedGuildMembers(GetSubscribedGuildMembersRequest request) => SendRequest(request);

    Promise<SetFreeTrialSeenResponse, BackendError> SetFreeTrialSeen(SetFreeTrialSeenRequest request) => SendRequest(request);

    Promise<FreeTrialRewardsSeenResponse, BackendError> FreeTrialRewardsSeen(FreeTrialRewardsSeenRequest request) => SendRequest(request);

    Promise<SetLastTapRunesCollectorResponse, BackendError> SubscriptionTapRunesCollector(SetLastTapRunesCollectorRequest request) => SendRequest(request);

    Promise<GetTutorialStatesResponse, BackendError> GetTutorialStates(GetTutorialStatesRequest request) => SendRequest(request);

    /// <summary>
    /// Sends only the move to the next step. Activating a step is the command of
    /// ActivateCurrentTutorialStep, and neither method calls the other.
    /// </summary>
    Promise<GoToNextTutorialStepResponse, BackendError> GoToNextTutorialStep(GoToNextTutorialStepRequest request) => SendRequest(request);

    Promise<ActivateCurrentTutorialStepResponse, BackendError> ActivateCurrentTutorialStep(ActivateCurrentTutorialStepRequest request) => SendRequest(request);
}
