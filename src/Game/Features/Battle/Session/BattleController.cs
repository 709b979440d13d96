/*
 * Takes a battle from the wish to fight to the rewards. Events drive it: energy is spent, the
 * server is asked, InitializeBattle registers the buses and managers of the battle, and a routine
 * loads dragons, bundles and views. When a battle ends, OnTeamDefeated writes the end data, which
 * is reported at once or, if an AuthorityManager is registered, after the moves have been
 * validated; the answer then leads to the post-win sequence. BattleModel carries what the steps
 * share. Both a new battle and a teardown go through UnregisterBattle, which also stops the
 * delayed routines kept in fields here.
 */
using System.Collections;
using System.Globalization;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using Resources = System.Collections.Generic.IReadOnlyDictionary<Kelvar.Data.ResourceType, int>;
using Trust = System.Collections.Generic.IReadOnlyDictionary<string, int>;

namespace Kelvar.Battle;

/// <summary>
/// A battle's dealings with the server and the rest of the game: pays for it, sets it up, reports its end and hands out what it gave.
/// The engine plays it and the battle screen shows it.
/// </summary>
public sealed class BattleController : IController
{
    /// <summary>
    /// Seconds of real time between a refused end report and its repetition.
    /// </summary>
    private const float PauseBeforeResend = 1;

    /// <summary>Holds the place of the screens in the loading bar while the dragons load.</summary>
    private static readonly Promise<object?, string> DummyPromise = new();

    private readonly BusConnections _connections = new();
    private readonly BattleEventBus _battleEvents = ApplicationFacade.GetEventBus<BattleEventBus>();
    private readonly ArenaEventBus _arenaEvents = ApplicationFacade.GetEventBus<ArenaEventBus>();
    private readonly NavigationEventBus _navigationEvents = ApplicationFacade.GetEventBus<NavigationEventBus>();
    private readonly BattleModel _battleModel = ApplicationFacade.GetModel<BattleModel>();
    /// <summary>
    /// Waits for the server's word on the last moves. A further end of the same battle replaces it,
    /// and UnregisterBattle stops it, so that it can't report for a battle that is gone.
    /// </summary>
    private Routine? _validation;
    /// <summary>
    /// Must be stopped with the battle: a report is built from whatever BattleEndData holds at the
    /// moment of sending.
    /// </summary>
    private Routine? _resend;
    private RaidReport? _raidReport;

    /// <summary>Keeps the counters from telling what a victory has brought before its cards do.</summary>
    private IDisposable? _heldCounters;

    /// <summary>
    /// These connections last until Dispose. Those on the battle's own buses are made in
    /// InitializeBattle instead, because these buses are registered anew for each battle.
    /// </summary>
    public BattleController()
    {
        _connections.Connect(_battleEvents.GoToBattle, OnGoToBattle);
        _connections.Connect(_battleEvents.InitializeTestBattle, InitializeTestBattle);
        // The replay's state goes in where a server's state would, so a battle with one also gets
        // an AuthorityManager. Unlike StartBattle, this doesn't load any screen.
        _connections.Connect(_battleEvents.InitializeReplayBattle, state => InitializeBattle(state, null));
        _connections.Connect(_battleEvents.GoToTutorialBattle, LoadTutorialBattle);
        _connections.Connect(_battleEvents.BattleRequest, SendBattleRequest);
        _connections.Connect(_battleEvents.TeamDefeated, OnTeamDefeated);
        _connections.Connect(_battleEvents.PurchaseContinueAlpha, OnPurchaseContinueAlpha);
        _connections.Connect(_battleEvents.PurchaseContinue, OnPurchaseContinue);
        _connections.Connect(_battleEvents.TeardownBattle, TeardownBattle);
        _connections.Connect(_battleEvents.BattleFled, FleeBattle);
        _connections.Connect(_battleEvents.PlayAutoCompleteQuestWinSequence, PlayAutoCompleteQuestPostWinSequence);
        _connections.Connect(_arenaEvents.StartArenaBattle, StartArenaBattle);
        // A duel's post-win sequence starts here and not in EndBattleSuccess, which leaves PvP
        // out.
        _connections.Connect(_arenaEvents.ArenaBattleEnded, StartPostWinSequence);
        _connections.Connect(_arenaEvents.FleeArenaBattle, FleeArenaBattle);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static ExplorationModelV2 Map => ApplicationFacade.GetModel<ExplorationModelV2>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Read from the setup at each use, so it follows a change of setup. Code that waits and needs
    /// the type of its own battle has to copy it first, as PostWinSequence does.
    /// </summary>
    private BattleType Type => _battleModel.SetupInfo.Type;

    public void Update()
    {
    }

    public void Dispose()
    {
        _connections.Dispose();
        _raidReport?.Dispose();
    }

    /// <summary>Energy that has to be bought may come when the player has turned to something else.</summary>
    private void OnGoToBattle() => CheckEnergy(IfStillWanted(_battleEvents.BattleRequest.Invoke));

    /// <summary>Does it only as long as the team stands ready for the same battle.</summary>
    private Action IfStillWanted(Action action)
    {
        // Taken when the action is wrapped, not when it runs. If setup A is wrapped and B has been
        // chosen by the time the answer comes, the comparison fails and nothing happens.
        var setup = _battleModel.SetupInfo;
        return () =>
        {
            if (setup == _battleModel.SetupInfo && ComingBattle.IsBeingPrepared)
            {
                action();
            }
        };
    }

    /// <summary>
    /// Used for entering a battle and for continuing against an alpha, so both cost what the setup
    /// names. The answer may come late, which is why what is passed in checks again whether it
    /// still applies.
    /// </summary>
    private void CheckEnergy(Action onEnough)
    {
        var energy = _battleModel.SetupInfo.EnergyCost;
        Spend.Some(energy.EnergyType, energy.Cost).Then(onEnough);
    }

    /// <summary>A wish that had to wait for its energy may come when a later one has begun its battle already.</summary>
    private void SendBattleRequest()
    {
        // Ordered is shared with the continue requests: while either kind is unanswered, no battle
        // is requested. A registered BattleManager means that one is already set up.
        if (_battleModel.Ordered.IsHeld || ApplicationFacade.HasManager<BattleManager>())
        {
            return;
        }

        // Played without asking the server: no loot lists, and no state that would make it
        // authoritative.
        if (Type == BattleType.DefenseTest)
        {
            StartBattle(null, null);
            return;
        }

        // Empty places are sent as well, so that Position stays the index in the team: [A, null,
        // B] goes out as places 0, 1 and 2, with no dragon's Uid at 1.
        var members = GetTeam().Select((dragon, place) => new PlayerTeamData.Member { Uid = dragon?.Uid ?? "", Position = place });
        var promise = _battleModel.Ordered.HoldUntilAnswered(Backend.GetBattle(new GetBattleRequest
        {
            BattleType = (int)Type,
            Category = _battleModel.SetupInfo.Category,
            BattleId = _battleModel.SetupInfo.BattleId,
            CurrentTeamIndex = Player.CurrentlySelectedTeamIndex,
            RestrictedTeam = new PlayerTeamData { Dragons = [.. members] },
        }));
        promise.AddFulfilled(GetBattleSuccess);
        promise.AddFailed(error =>
        {
            // A retry begins at the top of SendBattleRequest, so the guards are asked again and
            // the team is read anew.
            NetworkUtil.HandleErrorWithRetry(error, IfStillWanted(SendBattleRequest), inBootstrap: false);
            // Only an error from the server itself counts as a refusal here. After any other error
            // the exploration isn't told anything, and only the retry handling remains.
            if (Type.IsExploration() && ErrorModel.IsServerError(error.ErrorType))
            {
                ApplicationFacade.GetEventBus<ExplorationEventBus>().BattleRefused.Invoke();
            }
        });
    }

    /// <summary>A battle that nobody has chosen a team for is fought by the player's first.</summary>
    private List<PlayerDragonData?> GetTeam() => _battleModel.PlayerTeam.Count > 0
        ? _battleModel.PlayerTeam
        : _battleModel.PlayerTeam = BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams())[0];

    private void GetBattleSuccess(GetBattleResponse response)
    {
        _battleModel.ServerSetupInfo = response.SetupInfo;
        ApplicationFacade.GetEventBus<RefillEventBus>().UpdateBattleEnergies.Invoke(response.UpdatedResources);
        // Needs both the flag and the text. An answer marked authoritative but without a GameState
        // gives null, and the battle is then played without an AuthorityManager.
        var state = response is { IsAuthoritative: true, GameState: { } text }
            ? SerializationUtils.DeserializeFromBinary<GameState>(Convert.FromBase64String(text))
            : null;
        StartBattle(state, response.DragonLoots);
    }

    /// <summary>The harness opens the battle's screen itself.</summary>
    private void InitializeTestBattle() => InitializeBattle(null, null);

    /// <summary>The server has no part in it, and everything it takes has been set up.</summary>
    private void LoadTutorialBattle() => StartBattle(null, null);

    private void StartArenaBattle(BattleData battle, GameState? serverGameState)
    {
        // Has to come first: StartBattle hands the model to the new BattleManager and loads the
        // dragons of the waves in it.
        _battleModel.SetPvpBattleData(battle);
        StartBattle(serverGameState, null);
    }

    private void StartBattle(GameState? serverGameState, List<DragonLootList>? allDragonLoots)
    {
        // Runs to its end before the loading starts, because the loading routine reads the model
        // that is prepared here.
        InitializeBattle(serverGameState, allDragonLoots);
        RuntimeHook.StartRoutine(DoLoadBattle());
    }

    /// <summary>
    /// A null serverGameState means that the battle is played without validation. The order
    /// matters: the old battle goes, the buses come, the model is filled, and only then is the
    /// BattleManager built from it.
    /// </summary>
    private void InitializeBattle(GameState? serverGameState, List<DragonLootList>? allDragonLoots)
    {
        // Clears away the former battle with its routines and held counters, so that the
        // registrations below find their places empty.
        UnregisterBattle();
        var eventBus = ApplicationFacade.RegisterEventBus<Battle4EventBus>();
        var authority = ApplicationFacade.RegisterEventBus<AuthorityEventBus>();
        authority.ServerRevalidateNoBattle.Connect(OnBattleUnknown);

        // A continue takes the defeat back, and with it all that would have followed.
        eventBus.ContinuePurchased.Connect(() =>
        {
            StopPostWinSequence();
            _battleModel.RewardsGained = null;
        });
        // Called for what it does to the model: an empty PlayerTeam is filled with the player's
        // first team. The result isn't needed here.
        GetTeam();
        // PostWinSequence plays what it finds here, so the rewards of an earlier battle must not
        // remain.
        _battleModel.RewardsGained = null;
        _battleModel.SetRandomLoot(allDragonLoots);
        _battleModel.IsServerAuthoritative = serverGameState != null;
        // The map knows the alpha's remaining health better than the setup does. This has to
        // precede the next step, which measures damage against AlphaHp.
        if (Type.IsExploration() && !TestHarness.IsRunning && Map.ExplorationState is { } place)
        {
            _battleModel.SetupInfo.AlphaHp = place.AlphaStoredHp;
        }

        // The others may have struck the alpha since the team screen was opened, or the player himself from elsewhere.
        if (Type.IsAlpha() && _battleModel.SetupInfo is { AlphaHp: > 0 } setup && serverGameState?.Enemies?.Dragons is [var alpha, ..])
        {
            // The difference between the known health and the server's first enemy counts as dealt
            // already: AlphaHp 1000 and a Stamina of 700 give 300.
            setup.AlphaDamageDealt = setup.AlphaHp - alpha.Stamina;
        }

        // The server's two generator states are passed along with the seed; without a server state
        // both are null and the seed alone is given.
        var battle = ApplicationFacade.RegisterManager(new BattleManager(
            _battleModel, ChooseSeed(), ToRandom(serverGameState?.M3Random), ToRandom(serverGameState?.BtlRandom), eventBus));
        // The board has to be filled before it can be compared with the server's below.
        _battleModel.GridSpawnData = battle.FillBoard();
        if (serverGameState != null)
        {
            // Its presence is what later makes OnTeamDefeated wait for validation instead of
            // reporting at once.
            ApplicationFacade.RegisterManager(new AuthorityManager(battle));
            if (!AuthorityManager.ValidateInitialGrid(battle.Board, serverGameState))
            {
                Log.Warning("The first board is not the server's. The first move will be taken back.");
            }
        }
    }

    private static Ombrel.Match3Engine.Random? ToRandom(RandomState? state) => state == null ? null : BattleSnapshot.ToRandom(state);

    /// <summary>The first tutorial points at tiles, so its steps name the seed of their board.</summary>
    private static int ChooseSeed()
    {
        // Outside the basic tutorial the seed is random. Inside it, a step whose parameter reads
        // "42" gives 42, while a missing step or a parameter that isn't a whole number gives 0.
        var tutorials = ApplicationFacade.GetModel<TutorialsModel>();
        var step = tutorials.LetsPlayerFindHisWay() ? tutorials.GetNextTutorialStep() : tutorials.GetCurrentTutorialStep();
        return !tutorials.IsInBasicTutorial() ? Chance.Dice.Next()
            : int.TryParse(step?.MiscParameter, CultureInfo.InvariantCulture, out var seed) ? seed
            : 0;
    }

    /// <summary>A dragon that can't be loaded doesn't stop the battle: a stand-in takes its place.</summary>
    private IEnumerator DoLoadBattle()
    {
        ApplicationFacade.GetEventBus<ExplorationEventBus>().UpdateLoadingScreen.Invoke();
        Navigation.ShowLoadingScreen(true);
        var dragons = StartLoadingBattleDragons();
        // Dragons at 0, screens at 1. DummyPromise is never fulfilled, so the whole can't count as
        // loaded when only the dragons are there; the views take its place below as soon as they
        // start loading.
        List<PromiseBase?> loads = [dragons, DummyPromise];
        var everything = new AggregatePromise(loads, canFail: false);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise.Invoke(everything);
        // Held for the length of the routine: the using declaration releases it when the last step
        // is done.
        using var banners = _navigationEvents.EnableTopBannerNotifications.Hold();
        yield return dragons.GetYieldInstruction();
        // The views are requested only after the bundles have been waited for, so these three
        // waits must keep their order.
        yield return LoadBattleBundles().GetYieldInstruction();

        var views = Navigation.LoadBattleViews();
        loads[1] = views;
        yield return views.GetYieldInstruction();

        yield return Navigation.Model.GetView<BattleView>()?.InitializeAndStartCovered();
    }

    /// <summary>What the server wants to be there before a battle. A bundle that can't be had doesn't stop it.</summary>
    private static AggregatePromise LoadBattleBundles() => new(
        [.. (DatabaseManager.Content.Options.AssetBundleConfig?.BattleBundles ?? []).Select(static name => BundleManager.GetBundle(name))], canFail: true);

    private AggregatePromise StartLoadingBattleDragons()
    {
        var loads = new List<PromiseBase?>();
        // Goes through the enemies of all waves, not just the first. A dragon that the asset
        // database doesn't know adds nulls to the list instead of breaking the loop.
        foreach (var enemy in _battleModel.GetAllWaveDatas().SelectMany(static wave => wave.Dragons))
        {
            var assets = AssetDatabase.GetDragon(enemy.DragonId);
            loads.Add(assets?.GetDragonTier(enemy.Data.GetForm(enemy.Tier)).Model3DLr.Load());
            loads.Add(assets?.BattleAnimController.Load());
        }

        return new AggregatePromise(loads, canFail: false);
    }

    /// <summary>The arena counts a flight as a defeat. Any other battle just ends, and the server forgets it with the next.</summary>
    private void FleeBattle(BattleType battleType) => (battleType.IsPvpBattleType() ? _arenaEvents.FleeArenaBattle : _battleEvents.TeardownBattle).Invoke();

    private void FleeArenaBattle() => OnTeamDefeated(isPlayerVictory: false, alphaDamageDealt: 0);

    private void TeardownBattle()
    {
        // PostWinSequence clears its field before it leaves the battle. Otherwise this call,
        // reached through LeaveBattle, would stop the very routine that still has the rewards to
        // play.
        StopPostWinSequence();
        // Must come before UnregisterBattle, because it only reports while the BattleManager is
        // registered.
        ReportAbandonedDuel();
        if (ApplicationFacade.TryGetManager<BattleManager>(out var battle) && !battle.InstanceData.IsOver)
        {
            // Without a move it has cost nothing.
            ApplicationFacade.GetEventBus<RefillEventBus>().ForceUpdateEnergies.Invoke();
        }

        UnregisterBattle();
        _battleModel.ServerSetupInfo = null;
    }

    /// <summary>Without its report, the arena would let the player into no other duel.</summary>
    private void ReportAbandonedDuel()
    {
        if (ApplicationFacade.GetModel<ArenaModel>().BattleState == ArenaBattleState.InBattle && ApplicationFacade.HasManager<BattleManager>() && Type == BattleType.PvP)
        {
            _battleModel.BattleInstanceData?.End(isVictory: false, alphaDamage: 0);
            // The end request is built from this data, so it has to be written before
            // FinalizeEndBattle.
            _battleModel.WriteBattleEndData(isPlayerVictory: false, alphaDamageDealt: 0, category: "", battleId: "");
            FinalizeEndBattle();
        }
    }

    /// <summary>
    /// Can be called at any time, even twice in a row or before the first battle, since each step
    /// copes with nothing being there. Routines are stopped first, so that none of them wakes among
    /// half-removed managers.
    /// </summary>
    private void UnregisterBattle()
    {
        RuntimeHook.StopRoutine(_validation);
        RuntimeHook.StopRoutine(_resend);
        _raidReport?.Dispose();
        ReleaseCounters();
        Unregister<BattleLogManager>();
        Unregister<AuthorityManager>();
        Unregister<BattleManager>();
        // InitializeBattle registers the two buses together, so asking for one answers for both.
        if (ApplicationFacade.HasEventBus<Battle4EventBus>())
        {
            ApplicationFacade.UnregisterEventBus<Battle4EventBus>();
            ApplicationFacade.UnregisterEventBus<AuthorityEventBus>();
        }

        static void Unregister<TManager>()
            where TManager : class, IManager
        {
            // Not every battle has each manager: one without a server state has no
            // AuthorityManager.
            if (ApplicationFacade.HasManager<TManager>())
            {
                ApplicationFacade.UnregisterManager<TManager>();
            }
        }
    }

    /// <summary>The player has begun another battle elsewhere, or the server has lost this one.</summary>
    private void OnBattleUnknown() => GiveBattleUp("popup_battle_unknown_content");

    /// <summary>Leaves a battle that has no outcome on the server, whatever the player has seen.</summary>
    private void GiveBattleUp(string reasonKey)
    {
        // Comes before the exit, so that the battle is already marked when BreakOff begins to
        // leave it.
        _battleModel.BattleInstanceData?.Invalidate();
        BattleExit.BreakOff(loadHome: false, () =>
        {
            Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
            (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("popup_battle_unknown_title", reasonKey);
            (popup.Illustration, popup.ButtonLocalizationKey) = ("icons/alert", "popup_continue_btn");
        });
    }

    /// <summary>
    /// Called for victories and flights too, in spite of its name; the flag tells which. It records
    /// the end and then picks the way to report it: none for test battles, delayed with an
    /// AuthorityManager, otherwise at once.
    /// </summary>
    private void OnTeamDefeated(bool isPlayerVictory, int alphaDamageDealt)
    {
        // After a flight the engine doesn't know yet.
        _battleModel.BattleInstanceData?.End(isPlayerVictory, alphaDamageDealt);
        if (isPlayerVictory)
        {
            // Holds only if nothing is held yet. A second hold would overwrite the handle of the
            // first, which could then never be released.
            _heldCounters ??= _navigationEvents.SetTopBarResourcesLocked.Hold();
        }

        _navigationEvents.TopBarUpdate.Invoke(true);
        _battleModel.WriteBattleEndData(isPlayerVictory, alphaDamageDealt, _battleModel.SetupInfo.Category, _battleModel.SetupInfo.BattleId);
        if (Type.IsTestBattleType())
        {
            // There is no server answer, so null is passed: EndBattleSuccess skips the rewards and
            // goes on to the end sequence.
            EndBattleSuccess(null, Player.CaptureResources(), Player.CaptureTrust());
        }
        else if (ApplicationFacade.TryGetManager<AuthorityManager>(out var authority))
        {
            RuntimeHook.StopRoutine(_validation);
            _validation = RuntimeHook.StartRoutine(DoFinalizeOnValidation(authority));
        }
        else
        {
            FinalizeEndBattle();
        }
    }

    /// <summary>The end is reported when the server has agreed to every move. If it doesn't, the battle goes on from its state.</summary>
    private IEnumerator DoFinalizeOnValidation(AuthorityManager authority)
    {
        // Remembering the number also catches a rollback that has begun and finished between two
        // frames: if it was 2 and is now 3, the loop ends although IsRollingBack is false again.
        var rollBacks = authority.RollBacks;
        // The loop below looks at moves only. Abilities still in the queue therefore get a move
        // without a swap to go with, or the end could be reported without them.
        if (authority is { HasQueuedAbilities: true, IsRollingBack: false })
        {
            authority.EnqueueClientMove(swap: null);
        }

        while (!authority.IsRollingBack && authority.RollBacks == rollBacks)
        {
            // Nothing pending and nothing queued means that the server has answered for
            // everything. Asked before IsRefused, and both before more is sent.
            if (!authority.HasPendingValidation && !authority.HasQueuedMoves)
            {
                FinalizeEndBattle();
                yield break;
            }

            if (authority.IsRefused)
            {
                GiveBattleUp("popup_battle_refused_content");
                yield break;
            }

            authority.SendQueuedMoves();
            yield return null;
        }

        // Reached only after a rollback. The end no longer stands, so nothing is reported and the
        // counters may move again; the next end starts a new validation.
        ReleaseCounters();
    }

    private void FinalizeEndBattle()
    {
        if (TestHarness.IsRunning)
        {
            // Set before EndBattleSuccess, which would otherwise treat a duel or a world alpha
            // battle by its own rules and not start the sequence directly.
            _battleModel.SetupInfo.Type = BattleType.Test;
            EndBattleSuccess(null, Player.CaptureResources(), Player.CaptureTrust());
            return;
        }

        // A duel sends this report and also raises the arena's own event below. Its screens wait
        // for the arena's answer, not for this one.
        SendBattleEndRequest();
        if (Type == BattleType.PvP)
        {
            _arenaEvents.EndArenaBattle.Invoke(Player.CaptureResources(), Player.CaptureTrust());
        }
    }

    /// <summary>A report that is sent again is measured against what the player had before the first: a new login brings the rewards along.</summary>
    private void SendBattleEndRequest() => SendBattleEndRequest(Player.CaptureResources(), Player.CaptureTrust());

    /// <summary>
    /// The two snapshots are handed on from try to try, while the request is built anew each time.
    /// wasRefused tells whether the server has turned the report down before.
    /// </summary>
    private void SendBattleEndRequest(Resources oldResources, Trust oldTrust, bool wasRefused = false)
    {
        var promise = Backend.BattleEnd(new BattleEndRequest(_battleModel.BattleEndData) { AnalyticsBattleId = AnalyticsUtil.GenerateBattleId() });
        promise.AddFulfilled(response => EndBattleSuccess(response, oldResources, oldTrust));
        promise.AddFailed(error => EndBattleFailed(error, oldResources, oldTrust, wasRefused));
    }

    private void EndBattleSuccess(BattleEndResponse? response, Resources oldResources, Trust oldTrust)
    {
        var isVictory = _battleModel.BattleEndData.IsPlayerVictory;
        if (response != null)
        {
            TakeAnswer(response, oldResources, oldTrust, isVictory);
        }

        // A victory and a defeat with an exhausted team are counted. A loss with dragons still
        // standing, such as a flight, raises neither event.
        var analytics = ApplicationFacade.GetEventBus<AnalyticsEventBus>();
        (isVictory ? analytics.BattleWon : BattleDetails.IsTeamExhausted() ? analytics.BattleLost : null)?.Invoke();

        // Who has had to leave a raid meanwhile isn't taken back into its loop to report the rest.
        if (Type == BattleType.WorldAlpha && ApplicationFacade.HasManager<BattleManager>())
        {
            _raidReport = new RaidReport(() => StartPostWinSequence(oldResources, oldTrust), OnBattleUnknown);
        }
        else if (Type != BattleType.PvP)
        {
            // A world alpha battle that has been torn down also gets here, but
            // StartPostWinSequence then finds no event bus and does nothing.
            StartPostWinSequence(oldResources, oldTrust);
        }
    }

    /// <summary>A duel also has a report of its own, which decides.</summary>
    private void EndBattleFailed(BackendError error, Resources oldResources, Trust oldTrust, bool wasRefused)
    {
        // The retry keeps wasRefused. Refused, sent again, lost on the way, retried and refused
        // once more, the report still counts as refused twice and the battle is given up.
        if (Type == BattleType.PvP || !ErrorModel.IsServerError(error.ErrorType))
        {
            NetworkUtil.HandleErrorWithRetry(error, () => SendBattleEndRequest(oldResources, oldTrust, wasRefused), inBootstrap: false);
        }
        else if (wasRefused)
        {
            GiveBattleUp("popup_battle_refused_content");
        }
        else
        {
            // The server may have been unable to for a moment. Refused again, the report will never be taken.
            _resend = RuntimeHook.StartRoutine(ResendAfterPause());
        }

        IEnumerator ResendAfterPause()
        {
            yield return new WaitForSecondsRealtime(PauseBeforeResend);
            SendBattleEndRequest(oldResources, oldTrust, wasRefused: true);
        }
    }

    private void TakeAnswer(BattleEndResponse response, Resources oldResources, Trust oldTrust, bool isVictory)
    {
        // The answer holds totals, not gains, so they replace what the player had. What was earned
        // is worked out below from the snapshot.
        Player.SetResources(response.UpdatedResources);
        Player.ShopState = response.ShopState;
        _battleModel.NewDragonIds.Clear();
        _battleModel.NewDragonIds.AddRange(Player.UpdateDragons(response.Rewards.PlayerDragonsGiven, updateCache: true));
        Player.SetTrusts(response.TrustState);
        if (response.TieredQuestStateData is { } quests)
        {
            ApplicationFacade.GetModel<TieredQuestsModel>().SetTieredQuestState(quests, updateSync: true, triggersBus: true);
        }

        if (isVictory && Type == BattleType.TieredQuest && ApplicationFacade.GetModel<TieredQuestsModel>().CurrentQuestSetup is { } won)
        {
            QuestTalk.PlanEndAfter(won);
        }

        foreach (var resource in response.UpdatedResources)
        {
            // Only increases are tracked: 120 now against 100 before reports 20, while an equal or
            // smaller amount reports nothing. A resource missing from the snapshot counts as 0
            // before.
            if (resource.Amount - oldResources.GetValueOrDefault(resource.Type) is > 0 and var earned)
            {
                ApplicationFacade.GetEventBus<TrackingEventBus>().BattleResourceEarned.Invoke(Type, resource.Type, earned);
            }
        }

        (_battleModel.RewardsGained, _battleModel.TrustBefore) = (response.Rewards, oldTrust);
        // Once true it stays true. The region is read before the answer's exploration state is
        // stored below, so it is the one the battle was fought in; region 1 or no region doesn't
        // count.
        ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp |= isVictory && Type.IsAlpha() && Map.ExplorationState?.CurrentRegionNumber > 1;
        if (Type.IsExploration() && response.ExplorationState is { } place)
        {
            Map.SetCurrentExplorationState(place);
        }

        // Raised last, when the models already hold the whole answer.
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
    }

    private void StartPostWinSequence(Resources oldResources, Trust oldTrust)
    {
        // Ensures that no earlier sequence of this battle runs beside the new one. If the battle
        // has been left already, its bus is gone and none is started.
        StopPostWinSequence();
        if (ApplicationFacade.TryGetEventBus<Battle4EventBus>(out var eventBus))
        {
            _battleModel.PostWinSequence = RuntimeHook.StartRoutine(PostWinSequence(eventBus, oldResources, oldTrust).ToRecursive());
        }
    }

    private void StopPostWinSequence()
    {
        RuntimeHook.StopRoutine(_battleModel.PostWinSequence);
        _battleModel.PostWinSequence = null;
    }

    /// <summary>A defeat screen never lets this go on: it leaves the battle by itself, or takes the defeat back.</summary>
    private IEnumerator PostWinSequence(Battle4EventBus eventBus, Resources oldResources, Trust oldTrust)
    {
        // Copied now, because the model may describe another battle after the wait.
        var (type, isVictory) = (Type, _battleModel.BattleEndData.IsPlayerVictory);
        // Taken before the end screen is told to appear, so that a MoveEndSequence raised during
        // that very call isn't missed.
        var playerMovesOn = eventBus.MoveEndSequence.GetYieldInstruction();
        eventBus.GameOverSequenceReady.Invoke(isVictory);
        if (isVictory)
        {
            ApplicationFacade.GetEventBus<TrackingEventBus>().BattleWon.Invoke();
        }

        yield return playerMovesOn;

        // From here on it outlives the battle.
        _battleModel.PostWinSequence = null;
        var sequence = new PostBattleSequence(oldResources, oldTrust);
        // A won exploration battle shows its rewards here; a defeat, a duel, a world alpha battle
        // or a test doesn't.
        var showsRewards = isVictory && type is not (BattleType.PvP or BattleType.WorldAlpha) && !type.IsTestBattleType();

        // The next screen may be there at once. No lesson begins on it before the rewards have been seen.
        ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay = showsRewards;

        // The battle lets the counters go, and its cards hold them from the next frame on.
        RuntimeHook.ExecuteNextFrame(_navigationEvents.SetTopBarResourcesLocked.Hold().Dispose);
        // Hold() runs at once and only the Dispose of its result waits for the next frame.
        RuntimeHook.ExecuteNextFrame(_navigationEvents.EnableTopBannerNotifications.Hold().Dispose);
        // Tears the battle down before the rewards are played, so they appear over the next
        // screen.
        LeaveBattle(sequence.NeedsToGoHome);
        if (showsRewards)
        {
            yield return sequence.Play(_battleModel.RewardsGained ?? new RewardPayload(), _battleModel.NewDragonIds, wereListed: true);
        }
    }

    private void ReleaseCounters()
    {
        _heldCounters?.Dispose();
        // Cleared so that the next victory can hold the counters again.
        _heldCounters = null;
    }

    private void LeaveBattle(bool needsToLoadHome)
    {
        if (ApplicationFacade.TryGetEventBus<Battle4EventBus>(out var eventBus))
        {
            // Has to be told before the teardown, which unregisters this bus.
            eventBus.OnLeaveBattle.Invoke(needsToLoadHome);
        }

        TeardownBattle();
    }

    /// <summary>
    /// Belongs to no battle: the routine isn't stored in the model, so a teardown doesn't stop it.
    /// </summary>
    private static void PlayAutoCompleteQuestPostWinSequence(RewardPayload newRewards, Resources oldResources, Trust oldTrust) =>
        RuntimeHook.StartRoutine(AutoCompleteQuestPostWinSequence(newRewards, new PostBattleSequence(oldResources, oldTrust)).ToRecursive());

    private static IEnumerator AutoCompleteQuestPostWinSequence(RewardPayload newRewards, PostBattleSequence sequence)
    {
        yield return sequence.Play(newRewards, [], wereListed: false);
        if (sequence.NeedsToGoHome)
        {
            Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        }
        else
        {
            ApplicationFacade.GetEventBus<TieredQuestsEventBus>().AutoCompleteQuestCompleted.Invoke();
        }
    }

    /// <summary>
    /// Unlike the alpha's continue, this spends no energy here. ContinuePurchased reaches the
    /// handler made in InitializeBattle, which stops the end sequence.
    /// </summary>
    private void OnPurchaseContinue() => SendContinueRequest(isAlphaBattle: false, () =>
    {
        ApplicationFacade.GetEventBus<Battle4EventBus>().ContinuePurchased.Invoke();
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().BattleContinueUsed.Invoke();
    });

    private void OnPurchaseContinueAlpha()
    {
        // Asked before energy is spent. SendContinueRequest asks again, since another request may
        // have gone out while the energy was being settled.
        if (!_battleModel.Ordered.IsHeld)
        {
            CheckEnergy(() => SendContinueRequest(isAlphaBattle: true, _battleEvents.ContinueAlphaPurchased.Invoke));
        }
    }

    private void SendContinueRequest(bool isAlphaBattle, Action onBought)
    {
        if (_battleModel.Ordered.IsHeld)
        {
            return;
        }

        // One question covers all tries. Ordered is held by it and not by a single request, so it
        // stays held while a failed request is repeated.
        var purchase = new Question();
        _battleModel.Ordered.HoldUntilAnswered(purchase);
        purchase.Then(() =>
        {
            // There may be no battle any more that could go on.
            if (ApplicationFacade.HasManager<BattleManager>())
            {
                onBought();
            }
        });
        SendContinueRequest(isAlphaBattle, purchase);
    }

    private void SendContinueRequest(bool isAlphaBattle, Question purchase)
    {
        // Checked at every try. If the battle has gone meanwhile, the question must still be
        // ended, or Ordered would stay held and block further requests.
        if (!ApplicationFacade.HasManager<BattleManager>())
        {
            purchase.End(Hindrance.Lost);
            return;
        }

        var setup = _battleModel.SetupInfo;
        var promise = Backend.ContinueBattle(new ContinueBattleRequest { IsAlphaBattle = isAlphaBattle, BattleType = (int)Type, Category = setup.Category, BattleId = setup.BattleId });
        promise.AddFulfilled(response =>
        {
            // The new state is stored before Agree, so that what runs on the purchase already
            // finds it.
            Player.SetResources(response.UpdatedResources);
            if (response.TieredQuestStateData is { } quests)
            {
                ApplicationFacade.GetModel<TieredQuestsModel>().SetTieredQuestState(quests, updateSync: true, triggersBus: true);
            }

            purchase.Agree();
        });
        promise.AddFailed(error =>
        {
            NetworkUtil.HandleErrorWithRetry(error, () => SendContinueRequest(isAlphaBattle, purchase), inBootstrap: false, whenDone: purchase.Agree);
            if (ErrorModel.IsServerError(error.ErrorType))
            {
                // A server error settles the question. After any other error it stays open for the
                // retry, which answers the same one.
                purchase.End(Hindrance.Refused);
            }
        });
    }
}
