/*
 * Turns arena events into backend requests and writes the answers into the arena, player and
 * battle models. A duel goes from GoToBattle through SendGoToBattleRequest and GoToBattleSuccess
 * to EndBattle and SendEnd, while BattleState moves from NotInBattle over JoiningBattle, InBattle
 * and EndingBattle back to NotInBattle. Answers come later than their requests, so several
 * handlers look at that state again before they act. GiveUp is the other way out, for a battle
 * that the server refuses or has ended. Refreshes run through the sync entry that the constructor
 * installs.
 */
using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using Resources = System.Collections.Generic.IReadOnlyDictionary<Kelvar.Data.ResourceType, int>;
using Trust = System.Collections.Generic.IReadOnlyDictionary<string, int>;

namespace Kelvar;

/// <summary>Keeps the player's arena in step with the server, buys and claims there, and sees an attack through from joining to its report.</summary>
public sealed class ArenaController : IController
{
    private const float KeepAliveSeconds = 30;

    private readonly BusConnections _connections = new();
    private readonly ArenaModel _arenaModel = ApplicationFacade.GetModel<ArenaModel>();
    private readonly PlayerModel _playerModel = ApplicationFacade.GetModel<PlayerModel>();
    private readonly BattleModel _battleModel = ApplicationFacade.GetModel<BattleModel>();
    private readonly GameSyncData _sync = ApplicationFacade.GetModel<GameSyncModel>().GameSyncData[GameSyncType.Arena];
    private readonly ArenaEventBus _arenaEventBus = ApplicationFacade.GetEventBus<ArenaEventBus>();
    private readonly LeasedSwitch _buyingProtection = new();
    /// <summary>
    /// One switch for all steps of the road: while any claim is unanswered, a claim for another
    /// step is dropped too.
    /// </summary>
    private readonly LeasedSwitch _claiming = new();
    private Routine? _keepAliveRoutine;

    public ArenaController()
    {
        _connections.Connect(_arenaEventBus.GoToArenaBattle, GoToBattle);
        _connections.Connect(_arenaEventBus.GoToTestArenaBattle, GoToTestBattle);
        _connections.Connect(_arenaEventBus.SaveDefenseTeam, SaveDefenseTeam);
        _connections.Connect(_arenaEventBus.EndArenaBattle, EndBattle);
        _connections.Connect(_arenaEventBus.KeepWinStreak, OnKeepWinStreak);
        _connections.Connect(_arenaEventBus.ClaimReward, ClaimReward);
        _connections.Connect(_arenaEventBus.UpdateArenaStorage, UpdateArenaStorage);
        _connections.Connect(_arenaEventBus.UpsellProtection, UpsellProtection);
        _connections.Connect(_arenaEventBus.UpsellProtectionSeen, UpsellProtectionSeen);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, ValidateBattle);
        _connections.Connect(LoseArenaBattleCommmand.LoseArenaBattleEvent, OnBattleLostOnServer);
        // Hands the sync entry the request that fetches the arena and the condition under which it
        // may be sent.
        _sync.Install(GetArenaStorage, CanRefreshArena);
    }

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static bool IsOnRoad => ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView is PathOfGloryView;

    public void Update()
    {
    }

    public void Dispose()
    {
        // The routine runs on RuntimeHook, not on this object, so it has to be stopped here or it
        // would go on sending.
        RuntimeHook.StopRoutine(_keepAliveRoutine);
        _connections.Dispose();
    }

    private bool CanRefreshArena() => PostLoginHandler.PlayerConnectedToGame && _playerModel.IsFeatureOpen(Feature.Arena);

    private static void SaveDefenseTeam()
    {
        // The list is copied once, so a retry sends the same selection, and the same one is stored
        // at the end, even if the player has put other dragons in meanwhile.
        List<PlayerTeamData.Member> team = [.. ArenaModel.Own.DefensiveTeam];
        Save();

        void Save()
        {
            var promise = Backend.SetDefenseTeam(new SetDefenseTeamRequest { Team = team });
            promise.AddFulfilled(_ =>
            {
                // A refresh that was under way, or a new login, has brought the old team back.
                ArenaModel.Own.DefensiveTeam = team;
                ApplicationFacade.GetEventBus<AnalyticsEventBus>().DefenseTeamSet.Invoke(team);
            });
            promise.AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, Save, inBootstrap: false));
        }
    }

    private static void OnBattleLostReturnHome()
    {
        // Runs as the callback of the popup that GiveUp shows. Without a battle manager there is
        // no battle to break off, and nothing happens.
        if (ApplicationFacade.HasManager<BattleManager>())
        {
            ApplicationFacade.GetEventBus<AnalyticsEventBus>().BattleLost.Invoke();
            BattleExit.BreakOff(loadHome: true);
        }
    }

    private void GetArenaStorage()
    {
        var promise = Backend.GetArenaStorage(new GetArenaStorageRequest());
        promise.AddFulfilled(answer => UpdateArenaStorage(answer.UpdatedResources, answer.Private, answer.Remote));
        promise.AddFailed(static error => ApplicationFacade.GetModel<GameSyncModel>().SyncFailed(GameSyncType.Arena, error));
    }

    /// <summary>
    /// Takes in refreshes, bought protection and battles lost on the server. Only remote data
    /// completes the sync; private data or resources alone are just stored. ArenaStorageUpdated is
    /// raised in each case, after the models are up to date.
    /// </summary>
    private void UpdateArenaStorage(IReadOnlyList<ResourceData>? resources, ArenaData.PrivateData? privateData, ArenaData.RemoteData? remoteData)
    {
        Store(resources, privateData, remoteData);
        // The earlier high score survives while a result is unseen: with 1200 kept and 1300
        // arriving it stays 1200, and without an unseen result, or with none kept, it becomes
        // 1300.
        if (remoteData != null)
        {
            _sync.OnSyncCompleted(ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp);
            _sync.IsActive = true;

            // A refresh is always due after a battle, and would swallow a new step of the road.
            _arenaModel.PreviousHighscore = (_arenaModel.HasUnseenResult ? _arenaModel.PreviousHighscore : null) ?? remoteData.HighScoreSeason;
        }

        if (privateData != null || remoteData != null)
        {
            ArenaUtil.RequestMissingNames();
        }

        _arenaEventBus.ArenaStorageUpdated.Invoke();
    }

    /// <summary>
    /// A null argument leaves what is stored as it is, so each answer passes only the parts that it
    /// carries. Callers raise the fitting event themselves.
    /// </summary>
    private void Store(IEnumerable<ResourceData>? resources, ArenaData.PrivateData? privateData, ArenaData.RemoteData? remoteData)
    {
        var arena = _playerModel.ArenaData;
        (arena.Private, arena.Remote) = (privateData ?? arena.Private, remoteData ?? arena.Remote);
        if (resources != null)
        {
            _playerModel.SetResources(resources);
        }
    }

    private void UpsellProtection()
    {
        if (_buyingProtection.IsHeld)
        {
            return;
        }

        var promise = _buyingProtection.HoldUntilAnswered(Backend.ProtectionUpsellRequest(new ProtectionUpsellRequest()));
        promise.AddFulfilled(answer =>
        {
            // This event leads back to UpdateArenaStorage, so the answer takes the same way as a
            // refresh before the shop is told.
            _arenaEventBus.UpdateArenaStorage.Invoke(answer.UpdatedResources, answer.Private, answer.Remote);
            ApplicationFacade.GetEventBus<ShopEventBus>().ShopUpdated.Invoke();
        });
        // A retry enters by UpsellProtection again and has to pass its check, so the switch must
        // be free by then.
        promise.AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, UpsellProtection, inBootstrap: false, whenDone: ApplicationFacade.GetEventBus<ShopEventBus>().ShopUpdated.Invoke));
    }

    private void UpsellProtectionSeen()
    {
        var promise = Backend.ProtectionUpsellSeenRequest(new ProtectionUpsellSeenRequest());
        // Stores the private part quietly: no ArenaStorageUpdated follows, so views that wait for
        // that event aren't refreshed by this.
        promise.AddFulfilled(answer => Store(null, answer.Private, null));
        promise.AddFailed(static error => NetworkUtil.HandleOnlyIfServerError(error, null));
    }

    /// <summary>No streak outlasts its season. A question about the price that is still open then goes by itself.</summary>
    private void OnKeepWinStreak(Question keeping)
    {
        // The price is passed as a function, so that it can be worked out anew while the question
        // is open; it falls to 0 as soon as the season isn't active.
        Spend.Runes(() => IsSeasonOn() ? OrvaneConfig.GetRuneCostForWinStreakUpsell(ArenaModel.Own.WinStreakUpsellCount) : 0, LocalizationManager.GetLocalizedValue("arena_win_streak"))
            .Then(() =>
            {
                // The season may have ended between the price and the answer. No request is sent
                // then, and the waiting question ends as lost instead of staying open.
                if (IsSeasonOn())
                {
                    BuyWinStreak(keeping);
                }
                else
                {
                    keeping.End(Hindrance.Lost);
                }
            })
            .Otherwise(keeping.End);

        bool IsSeasonOn() => _arenaModel.GetSeasonState() == ArenaSeasonState.Active;
    }

    private void BuyWinStreak(Question keeping)
    {
        var promise = Backend.ContinueWinStreak(new ContinueWinStreakRequest());
        promise.AddFulfilled(answer =>
        {
            Store(answer.UpdateResources, answer.PrivateArenaData, null);
            _arenaEventBus.WinStreakUpdated.Invoke();
            // Agreed to last, so whoever waits for the question finds the new streak already
            // stored. A failure goes to Settle with the same question, and a retry carries it
            // along, so it is still this one that gets its end.
            keeping.Agree();
        });
        promise.AddFailed(error => NetworkUtil.Settle(error, keeping, () => BuyWinStreak(keeping)));
    }

    private void ClaimReward(int trophyCount)
    {
        if (_claiming.IsHeld)
        {
            return;
        }

        var promise = _claiming.HoldUntilAnswered(Backend.ClaimArenaReward(new ClaimArenaRewardRequest { TrophyCount = trophyCount }));
        promise.AddFulfilled(answer =>
        {
            // Each counter waits for its card. What the road shows itself has none.
            var playsSequence = PlaysSequence(trophyCount, answer.Rewards);
            // Has to be taken before SetResources, which would otherwise move the counters at
            // once. The hold lasts until this callback returns, which is after Play has been
            // invoked; when nothing is played it is null, which using accepts.
            using var counters = playsSequence ? ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.Hold() : null;
            _playerModel.SetResources(answer.UpdatedResource);
            ArenaModel.Own.ClaimedSeasonRewards.Add(trophyCount);
            // Arguments are evaluated from left to right, so the dragons given are taken in before
            // the trust is captured. Swapping the two would change what the payload holds.
            var gain = new RewardSequencePayload(
                answer.Rewards, _playerModel.UpdateDragons(answer.Rewards.PlayerDragonsGiven, updateCache: true), _playerModel.CaptureTrust())
            {
                ComesFromChest = true,
                ChestId = FindStep(trophyCount) is { } step ? ArenaUtil.GetChest(step)?.AdditionalData : null,
            };
            _arenaEventBus.OnRewardClaimed.Invoke(trophyCount, answer.Rewards, answer.UpdatedResource);
            ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();
            // On the road without a sequence neither branch runs: the road has heard of the claim
            // through OnRewardClaimed. Elsewhere the player is told of the rewards.
            if (playsSequence)
            {
                ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(gain, RewardSequenceStep.PlayAllSteps);
            }
            else if (!IsOnRoad)
            {
                RewardSequenceEventBus.Tell(gain.Rewards);
            }
        });
        // The event for a claim that came to nothing carries an empty payload and no resources, so
        // listeners must cope with both.
        promise.AddFailed(error => NetworkUtil.HandleErrorWithRetry(
            error, () => ClaimReward(trophyCount), inBootstrap: false, whenDone: () => _arenaEventBus.OnRewardClaimed.Invoke(trophyCount, new RewardPayload(), [])));
    }

    /// <summary>Whoever has left the road meanwhile isn't called back to it, but told.</summary>
    private static bool PlaysSequence(int trophyCount, RewardPayload rewards) =>
        IsOnRoad && FindStep(trophyCount) is { } step && !ArenaUtil.IsShownOnRoad(step, rewards);

    /// <summary>
    /// Only an exact count matches: with steps at 400 and 500, a count of 450 gives null, as do
    /// standings that aren't there.
    /// </summary>
    private static ArenaStandingData? FindStep(int trophyCount) => ArenaDatabase.Get().GetStandings()?.Find(step => step.TrophyCount == trophyCount);

    private void GoToTestBattle(IReadOnlyList<string> dragonUids)
    {
        // The player's own dragons stand in as opponents. An id that he doesn't own gives null,
        // which OfType drops, so three ids with one unknown make two defenders.
        var defenders = dragonUids.Select(_playerModel.Dragons.PlayerDragons.GetValueOrDefault).OfType<PlayerDragonData>();
        ArenaModel.SetupBattle(BattleType.DefenseTest, energyCost: 0, [.. defenders.Select(ArenaRules.Describe)], botId: null);
        ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<BattleInfoView>();
    }

    /// <summary>Energy that has to be bought may come when the player has turned to something else, or to another opponent.</summary>
    private void GoToBattle()
    {
        var ((energy, cost), wanted) = (_battleModel.SetupInfo.EnergyCost, ArenaModel.Own.GetActiveMatchmakingData());
        Spend.Some(energy, cost).Then(() =>
        {
            // All of this must still hold when the energy is there: no duel begun, a player duel
            // still being prepared, and the same opponent by both of his ids. If A was wanted and
            // B is active by now, nothing is sent; the same goes for an opponent who has turned up
            // where there was none.
            if (_arenaModel.BattleState == ArenaBattleState.NotInBattle && IsAtDuel()
                && ArenaModel.Own.GetActiveMatchmakingData() is { } opponent && (opponent.OpponentId, opponent.BotId) == (wanted?.OpponentId, wanted?.BotId))
            {
                _arenaModel.ArenaBattleType = ArenaModel.Own.GetActiveBattleType();
                SendGoToBattleRequest(opponent);
            }
        });

        bool IsAtDuel() => _battleModel.SetupInfo.Type == BattleType.PvP && ComingBattle.IsBeingPrepared;
    }

    /// <summary>A new try keeps the opponent: the server has used him up if only its answer was lost.</summary>
    private void SendGoToBattleRequest(ArenaMatchmakingData opponent)
    {
        // Set before the request goes out, so that another GoToBattle fails its check for
        // NotInBattle while this one is unanswered.
        _arenaModel.BattleState = ArenaBattleState.JoiningBattle;
        var promise = _battleModel.Ordered.HoldUntilAnswered(Join(loopId: ""));
        promise.AddFulfilled(answer => GoToBattleSuccess(answer, opponent));
        promise.AddFailed(error =>
        {
            // Only a server error is a clear refusal that frees the state. After a lost connection
            // it stays at JoiningBattle, since the server may have begun the duel; the retry calls
            // this method directly and so doesn't need NotInBattle.
            if (ErrorModel.IsServerError(error.ErrorType))
            {
                _arenaModel.BattleState = ArenaBattleState.NotInBattle;
            }

            NetworkUtil.HandleErrorWithRetry(error, () => SendGoToBattleRequest(opponent), inBootstrap: false);
        });
    }

    /// <summary>
    /// An empty loopId is sent for a new duel, while ValidateBattle passes the id of the running
    /// one to come back into it.
    /// </summary>
    private Promise<JoinArenaLoopResponse, BackendError> Join(string loopId) => Backend.ArenaJoinLoop(
        new JoinArenaLoopRequest { TeamIndex = _playerModel.CurrentlySelectedTeamIndex, ArenaBattleType = (int)_arenaModel.ArenaBattleType, LoopId = loopId });

    private void GoToBattleSuccess(JoinArenaLoopResponse answer, ArenaMatchmakingData opponent)
    {
        Store(null, null, answer.Remote);
        (_arenaModel.LoopId, _arenaModel.BattleState) = (answer.Remote.LastOffensiveBattle()?.LoopUuid ?? "", ArenaBattleState.InBattle);
        ArenaModel.OweResult(_arenaModel.LoopId);
        (_arenaModel.CurrentEnemyTrophies, _arenaModel.CurrentEnemyHighScore) = (opponent.OpponentTrophies, opponent.OpponentHighScore);
        ApplicationFacade.GetEventBus<RefillEventBus>().UpdateBattleEnergies.Invoke(answer.UpdatedResources);
        _battleModel.ServerSetupInfo = answer.SetupInfo;
        // An answer without a setup leaves the team as it was chosen before.
        _battleModel.PlayerTeam = answer.SetupInfo is { } setup ? FindTeam(setup) : _battleModel.PlayerTeam;
        // The game state is read only when the server is authoritative and has sent one; otherwise
        // listeners of StartArenaBattle get null and must start without it.
        var state = answer is { IsAuthoritative: true, GameState: { } text } ? SerializationUtils.DeserializeFromBinary<GameState>(Convert.FromBase64String(text)) : null;
        _arenaEventBus.StartArenaBattle.Invoke(_battleModel.Data.RawData!, state);
        // Starts only now that LoopId is set, because each round sends it.
        _keepAliveRoutine = RuntimeHook.StartRoutine(KeepAlive());
    }

    /// <summary>The team that the server sends into the duel: its last one, when it couldn't save the player's latest changes.</summary>
    private List<PlayerDragonData?> FindTeam(string setup)
    {
        // The setup is Base64 text around a binary BattleSetupInfo. Members are found by their
        // Index, not by their position in the list, and a place without a member, or with a dragon
        // that the player doesn't have, becomes null. With three places and members at 0 and 2,
        // the result is first, null, third, so its length is the same for any setup.
        var members = SerializationUtils.DeserializeFromBinary<BattleSetupInfo>(Convert.FromBase64String(setup)).Team ?? [];
        return
        [
            .. Enumerable.Range(0, PlayerModel.NumberDragonsInTeam)
                .Select(place => _playerModel.Dragons.PlayerDragons.GetValueOrDefault(members.Find(member => member.Index == place)?.Uid ?? "")),
        ];
    }

    private IEnumerator KeepAlive()
    {
        // Has no end of its own: EndBattle, LeaveLoop or Dispose stops it through the stored
        // routine. The first message goes out after 30 seconds, not at once, and no answer is
        // looked at here.
        while (true)
        {
            yield return new WaitForSecondsRealtime(KeepAliveSeconds);
            Backend.KeepAliveArenaBattle(new KeepAliveArenaBattleLoopRequest { LoopUuid = _arenaModel.LoopId });
        }
    }

    private void EndBattle(Resources oldResources, Trust oldTrust)
    {
        // A second end event, or one that comes after GiveUp, stops here, so a battle is reported
        // from this method once.
        if (_arenaModel.BattleState != ArenaBattleState.InBattle)
        {
            return;
        }

        // Only the routine is stopped here. LeaveLoop has to wait for the answer, because it
        // empties the LoopId that the request below still needs.
        RuntimeHook.StopRoutine(_keepAliveRoutine);
        _arenaModel.BattleState = ArenaBattleState.EndingBattle;
        // The report is made now and kept in the request, so a retry doesn't need the battle to be
        // there any more.
        var report = ArenaReport.Of(ApplicationFacade.GetManager<BattleManager>(), _battleModel.BattleEndData.IsPlayerVictory);
        if (!_battleModel.IsServerAuthoritative)
        {
            report.BattleTrackedData = _battleModel.GetBattleTrackedData();
        }

        SendEnd(new EndArenaBattleLoopRequest(report) { LoopUuid = _arenaModel.LoopId }, oldResources, oldTrust);
    }

    private void SendEnd(EndArenaBattleLoopRequest request, Resources oldResources, Trust oldTrust)
    {
        var promise = Backend.ArenaEndBattle(request);
        promise.AddFulfilled(answer =>
        {
            // The server may have ended it meanwhile, and the player is being told so.
            if (_arenaModel.BattleState == ArenaBattleState.EndingBattle)
            {
                // Left and stored before the event, so that listeners of ArenaBattleEnded find no
                // battle running and the new data in place. They get the old resources and trust
                // to compare with.
                LeaveLoop();
                _arenaModel.PreviousHighscore = answer.PreviousHighscore;
                Store(answer.UpdatedResources, answer.Private, answer.Remote);
                _arenaEventBus.ArenaBattleEnded.Invoke(oldResources, oldTrust);
            }
        });
        promise.AddFailed(error =>
        {
            // Without a server error it is unknown whether the report arrived, so the same data
            // and loop id go out again in a new request. A server error is an answer, and ends the
            // battle unless something else has done so already.
            if (!ErrorModel.IsServerError(error.ErrorType))
            {
                // The battle stays in its ending, so that a new login doesn't try to come back into it.
                NetworkUtil.HandleErrorWithRetry(
                    error, () => SendEnd(new EndArenaBattleLoopRequest { Data = request.Data, LoopUuid = request.LoopUuid }, oldResources, oldTrust), inBootstrap: false);
            }
            else if (_arenaModel.BattleState == ArenaBattleState.EndingBattle)
            {
                GiveUp(error.ErrorType);
            }
        });
    }

    private void OnBattleLostOnServer(ArenaData.PrivateData privateData, ArenaData.RemoteData remoteData, List<ResourceData> resources, bool fromInactivity)
    {
        // The data is stored whatever the state, but only a battle that is running or ending is
        // given up; a message that comes when none is left just refreshes the arena.
        UpdateArenaStorage(resources, privateData, remoteData);
        if (_arenaModel.BattleState is ArenaBattleState.InBattle or ArenaBattleState.EndingBattle)
        {
            GiveUp(fromInactivity ? ErrorType.ArenaServerBattleLostInactivity : ErrorType.ArenaServerBattleLostSeasonOver);
        }
    }

    /// <summary>Comes back into the running battle after a new login. Where that is cut off too, the next login tries again.</summary>
    private void ValidateBattle()
    {
        if (_arenaModel is not { BattleState: ArenaBattleState.InBattle, LoopId.Length: > 0 })
        {
            return;
        }

        // Success needs no handler: the state is still InBattle, and the battle goes on as it
        // stands.
        Join(_arenaModel.LoopId).AddFailed(error =>
        {
            // Looks at the state again, because the battle may have ended or been given up while
            // the request was out.
            if (ErrorModel.IsServerError(error.ErrorType) && _arenaModel.BattleState == ArenaBattleState.InBattle)
            {
                // Three errors are shown as one reason: ArenaJoinBattleOver, for example, becomes
                // ArenaJoinBattleOverLoop. Any other server error is shown as itself.
                var isUnknown = error.ErrorType is ErrorType.ArenaMatchmakingWrongBattleType or ErrorType.ArenaJoinBattleNotMatched or ErrorType.ArenaJoinBattleOver;
                GiveUp(isUnknown ? ErrorType.ArenaJoinBattleOverLoop : error.ErrorType);
            }
        });
    }

    /// <summary>Tells why the battle cannot go on, and leaves it.</summary>
    private void GiveUp(ErrorType reason)
    {
        // Comes first, so that a late answer to SendEnd or ValidateBattle finds NotInBattle and
        // doesn't give up a second time with another popup.
        LeaveLoop();
        _arenaModel.ResetMatchmakingData();
        _battleModel.IsServerAuthoritative = false;
        // Not every battle has an authority manager, so it is looked for before it is
        // unregistered.
        if (ApplicationFacade.HasManager<AuthorityManager>())
        {
            ApplicationFacade.UnregisterManager<AuthorityManager>();
        }

        // Asks for the arena anew, since what the player holds may no longer match the server
        // after a battle that was cut off.
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.Arena);
        // The way home is handed to the popup as its callback and not taken here, so the reason is
        // shown first.
        ApplicationFacade.GetResource<ErrorPopupPool>().Show(reason, OnBattleLostReturnHome);
    }

    private void LeaveLoop()
    {
        // The routine is stopped before LoopId is emptied, so that no message goes out with an
        // empty id. After EndBattle it has been stopped already, and this call comes on top of
        // that.
        RuntimeHook.StopRoutine(_keepAliveRoutine);
        (_arenaModel.LoopId, _arenaModel.BattleState) = ("", ArenaBattleState.NotInBattle);
    }
}
