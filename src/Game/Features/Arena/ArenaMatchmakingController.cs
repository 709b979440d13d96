/*
 * Runs the opponent search as a state machine kept in ArenaModel, where entering a step sends a
 * request or makes a choice, and Update lets waiting steps time out. RefreshMatchmaking is the
 * hub: Decide looks at the stored records and either closes matchmaking, settles on
 * MatchmakingDone or goes on to ChooseRequest. Answers are first stored through UpdateArenaStorage
 * and then lead back to the hub, so the next choice rests on the new records. Game server answers
 * arrive through Send, the matchmaker's through MatchmakingReceived, and the two may come in
 * either order. OpponentMatchmaking carries the matchmaker's chosen account from one to the other,
 * with 0 meaning none.
 */
using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Matchmaking;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using static Kelvar.ArenaMatchmakingState;

namespace Kelvar;

/// <summary>
/// Finds the next opponent. The game server is asked to search, the matchmaker names somebody on a connection of its own, and the game
/// server is then asked for him. A step that hears nothing gives up and starts over, and without the game server all wait for the next login.
/// </summary>
public sealed class ArenaMatchmakingController : IController
{
    /// <summary>
    /// Only a matchmaking error that names this call restarts the search; others are ignored here.
    /// </summary>
    private const string PostRequestMatchmableProfile = "PostRequestMatchmableProfile";
    /// <summary>
    /// Serves both as the time limit of a waiting step and as the longest pause between two
    /// connection attempts.
    /// </summary>
    private const float PatienceSeconds = 10;
    private const float FirstPauseSeconds = 0.5f;

    private readonly BusConnections _connections = new();
    private readonly ArenaModel _arenaModel = ApplicationFacade.GetModel<ArenaModel>();
    private readonly PlayerModel _playerModel = ApplicationFacade.GetModel<PlayerModel>();
    private readonly ArenaEventBus _arenaEventBus = ApplicationFacade.GetEventBus<ArenaEventBus>();
    private readonly IGameServer? _gameServer = ApplicationFacade.GetService<IGameServer>();
    private readonly OfflineMatchmaking? _matchmaker = ApplicationFacade.GetService<OfflineMatchmaking>();
    /// <summary>
    /// Kept in a field because Dispose has to unregister the same object that the constructor
    /// registered.
    /// </summary>
    private readonly SfcServerEventCallback<MatchmakingAsynchronousOfflineAnswerReceived> _answerCallback;
    /// <summary>
    /// The running connection attempt, held so that DisconnectMatchmaking can stop it before it
    /// sets MatchmakerConnected again.
    /// </summary>
    private Routine? _connecting;

    /// <summary>Whom the team screen shows.</summary>
    private (long Id, string? BotId, long Since)? _found;

    /// <summary>
    /// Builds the table of steps first, then subscribes, since the handlers move the state machine
    /// and need it to exist. In each Step the first action runs on entry and the second on each
    /// update; a step without a second action is left only by an answer or an event.
    /// </summary>
    public ArenaMatchmakingController()
    {
        _arenaModel.MatchmakingStateMachine = new StateMachine(
        [
            Step(MatchmakingInvalid, null),
            Step(NotInMatchmaking, _arenaModel.ResetMatchmakingData),
            Step(ArenaGet, static () => ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.Arena), () => WaitFor(false, RefreshMatchmaking)),
            Step(RefreshMatchmaking, Decide),
            Step(RequestMatchmaking, () => AskMatchmaker(RequestSearch, WaitForMatchmaking), WaitForAnswer),
            Step(WaitForReconnectAndRefresh, null),
            Step(WaitForMatchmaking, ReconnectMatchmaker, () => WaitFor(_arenaModel.MatchmakerConnected, RefreshMatchmaking)),
            Step(ChooseRequest, Choose),
            Step(RequestBot, AskForBot),
            Step(RequestOpponent, AskForOpponent),
            Step(RerollMatchmaking, () => AskForAnother(RequestReroll, RerollWaitForMatchmaking, isNeeded: !IsInTutorialBattle), WaitForAnswer),
            Step(RerollWaitForMatchmaking, ReconnectMatchmaker, () => WaitFor(_arenaModel.MatchmakerConnected, RerollMatchmaking)),
            Step(RevengeMatchmaking, () => Send(
                Backend.ArenaMatchmakingRevengeRequest(new() { OpponentId = _arenaModel.OpponentRevengeMatchmaking }),
                answer => Take(answer.PrivateArenaData),
                quietly: error => IsTruce(error, _arenaModel.OpponentRevengeMatchmaking))),
            Step(CancelRevengeMatchmaking, () => Send(Backend.ArenaMatchmakingCancelRevengeRequest(new()), answer => Take(answer.PrivateArenaData))),
            Step(RetryMatchmaking, () => Send(
                Backend.ArenaMatchmakingRetryRequest(new() { OpponentId = _arenaModel.OpponentRetryMatchmaking, BotId = _arenaModel.BotRetryMatchmaking }),
                answer => Take(answer.PrivateArenaData),
                quietly: error => IsTruce(error, _arenaModel.OpponentRetryMatchmaking))),
            Step(CancelRetryMatchmaking, () => Send(Backend.ArenaMatchmakingCancelRetryRequest(new()), answer => Take(answer.PrivateArenaData))),
            Step(ExpiredOpponentMatchmaking, () => AskForAnother(ReportExpiry, ExpiredOpponentWaitForMatchmaking), WaitForAnswer),
            Step(ExpiredOpponentWaitForMatchmaking, ReconnectMatchmaker, () => WaitFor(_arenaModel.MatchmakerConnected, ExpiredOpponentMatchmaking)),
            Step(MatchmakingDone, OnDone, WatchOpponent),
        ]);
        // Idle until the player enters the arena or another event starts the search.
        GoTo(NotInMatchmaking);

        _connections.Connect(_arenaEventBus.OnArenaEntered, OnArenaEntered);
        _connections.Connect(_arenaEventBus.OnMatchmakingReroll, OnRerollRequested);
        _connections.Connect(_arenaEventBus.SetupMatchmaking, SetupMatchmaking);
        // Going idle resets the matchmaking data, so the opponent of the finished battle is not
        // offered again from the old records.
        _connections.Connect(_arenaEventBus.ArenaBattleEnded, (_, _) => GoTo(NotInMatchmaking));
        _connections.Connect(_arenaEventBus.RevengePlayer, () => GoFrom(MatchmakingDone, RevengeMatchmaking));
        _connections.Connect(_arenaEventBus.RetryPlayer, () => GoFrom(MatchmakingDone, RetryMatchmaking));
        _connections.Connect(_arenaEventBus.NewSeasonStarted, _ => NewSeasonStarted());
        // MatchmakingInvalid has no update action, so a season change is one of the events that
        // get matchmaking out of it.
        _connections.Connect(_arenaEventBus.SeasonUpdated, () => GoFrom(MatchmakingInvalid, RefreshMatchmaking));
        _connections.Connect(_arenaEventBus.ArenaStorageUpdated, () => GoFrom(ArenaGet, RefreshMatchmaking));
        _connections.Connect(_arenaEventBus.ReconnectMatchmaking, ReconnectMatchmaker);
        _connections.Connect(_arenaEventBus.DisconnectMatchmaking, DisconnectMatchmaking);
        _connections.Connect(ArenaMatchmakingErrorCommand.MatchmakingError, MatchmakingErrorReceived);
        // The way out of WaitForReconnectAndRefresh after a login; the step itself watches
        // nothing.
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, () => GoFrom(WaitForReconnectAndRefresh, RefreshMatchmaking));
        _connections.Connect(ApplicationFacade.GetEventBus<BattleEventBus>().BattleRequest, DisconnectMatchmakingIfNotInArena);
        _answerCallback = new(MatchmakingReceived);
        _gameServer?.RegisterEventCallback(_answerCallback);
        _gameServer?.Disconnected += OnGameServerLost;
        _matchmaker?.AnswerReceived += MatchmakingReceived;
        _matchmaker?.Disconnected += OnMatchmakerLost;

        static State Step(ArenaMatchmakingState id, Action? onEnter, Action? onUpdate = null) => new((int)id, onUpdate, onEnter);
    }

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    /// <summary>
    /// True from the start of the arena tutorial until its battle-end step. During that time bots
    /// are used, rerolls need no matchmaker and opponents don't expire.
    /// </summary>
    private static bool IsInTutorialBattle =>
        ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && tutorials.IsInArenaTutorial() && !tutorials.IsAtStepOrAfter(TutorialsModel.ArenaTutorialId, TutorialsModel.TutorialStepArenaBattleEnd);

    /// <summary>
    /// Missing data and an empty team both count as no opponent.
    /// </summary>
    private static bool HasOpponent => ArenaModel.Own.GetActiveMatchmakingData() is { OpponentTeam.Count: > 0 };

    private ArenaMatchmakingState Current => _arenaModel.MatchmakingState;

    /// <summary>
    /// False also when no game server service exists, in which case requests through AskMatchmaker
    /// are not sent and waiting steps don't time out.
    /// </summary>
    private bool IsServerThere => _gameServer is { IsConnected: true };

    /// <summary>The battle model belongs to a battle then, and must not be touched.</summary>
    private bool IsFighting => _arenaModel.BattleState != ArenaBattleState.NotInBattle || ApplicationFacade.HasManager<BattleManager>();

    /// <summary>
    /// Drives the timeouts and WatchOpponent; without it a step whose answer never comes would stay
    /// forever.
    /// </summary>
    public void Update() => _arenaModel.MatchmakingStateMachine.Update();

    /// <summary>
    /// Goes idle and stops the connection routine before the subscriptions are removed, so no
    /// further attempt can mark the matchmaker as connected.
    /// </summary>
    public void Dispose()
    {
        GoTo(NotInMatchmaking);
        DisconnectMatchmaking();
        _connections.Dispose();
        _gameServer?.UnregisterEventCallback(_answerCallback);
        _gameServer?.Disconnected -= OnGameServerLost;
        _matchmaker?.AnswerReceived -= MatchmakingReceived;
        _matchmaker?.Disconnected -= OnMatchmakerLost;
    }

    /// <summary>
    /// Without an opponent the battle is set up with an empty team and no bot; OnDone sets it up
    /// again once somebody is found.
    /// </summary>
    private static void SetupPvpBattle()
    {
        var opponent = ArenaModel.Own.GetActiveMatchmakingData();
        ArenaModel.SetupBattle(BattleType.PvP, OrvaneConfig.GetArenaBattleCost(), opponent?.OpponentTeam ?? [], opponent?.BotId);
    }

    private static void TellTutorial(string step) => ApplicationFacade.GetEventBus<TutorialsEventBus>().HardCodedTrigger.Invoke(step);

    /// <summary>
    /// Does nothing if the step is already current, unless anew is set, which enters it again and
    /// so sends its request again. The clock is cleared before the step is entered, so each entry
    /// gets the full patience.
    /// </summary>
    private void GoTo(ArenaMatchmakingState state, bool anew = false)
    {
        if (anew || state != Current)
        {
            _arenaModel.MatchmakingElapsed = 0;
            _arenaModel.MatchmakingStateMachine.SetState((int)state, anew);
        }
    }

    /// <summary>
    /// For events and late callbacks that make sense only in one step: if matchmaking has moved on,
    /// they are dropped.
    /// </summary>
    private void GoFrom(ArenaMatchmakingState from, ArenaMatchmakingState to)
    {
        if (Current == from)
        {
            GoTo(to);
        }
    }

    /// <summary>
    /// The entry action of RefreshMatchmaking. An arena that is closed wins over an opponent
    /// already on record; the tutorial battle replaces the need for an active season, but not for
    /// the open feature.
    /// </summary>
    private void Decide()
    {
        var isOpen = _playerModel.IsFeatureOpen(Feature.Arena) && (_arenaModel.GetSeasonState() == ArenaSeasonState.Active || IsInTutorialBattle);
        GoTo(!isOpen ? MatchmakingInvalid : HasOpponent ? MatchmakingDone : ChooseRequest);
    }

    /// <summary>
    /// The order matters: an account named by the matchmaker is fetched before a new search is
    /// considered. Otherwise a bot is asked for if that is the attempt's kind or the tutorial runs,
    /// and a search starts if not.
    /// </summary>
    private void Choose() => GoTo(
        _arenaModel.OpponentMatchmaking != 0 ? RequestOpponent
        : ArenaModel.Own.GetAttempt() == ArenaMatchmakingAttempt.Bot || IsInTutorialBattle ? RequestBot
        : RequestMatchmaking);

    /// <summary>Sends a request whose result the matchmaker will tell, once both connections stand.</summary>
    private void AskMatchmaker(Action send, ArenaMatchmakingState whileConnecting, bool isNeeded = true)
    {
        if (!IsServerThere)
        {
            GoTo(WaitForReconnectAndRefresh);
        }
        else if (isNeeded && !_arenaModel.MatchmakerConnected)
        {
            GoTo(whileConnecting);
        }
        else
        {
            send();
        }
    }

    /// <summary>The player sees at once that his opponent leaves, however long the answer takes.</summary>
    private void AskForAnother(Action send, ArenaMatchmakingState whileConnecting, bool isNeeded = true)
    {
        _arenaEventBus.OnMatchmakingUpdated.Invoke();
        AskMatchmaker(send, whileConnecting, isNeeded);
    }

    /// <summary>
    /// Silence puts the matchmaker connection in doubt, so it is marked as lost. A new search then
    /// passes through the waiting step, which connects afresh, instead of asking over the same
    /// connection.
    /// </summary>
    private void WaitForAnswer()
    {
        if (HasWaitedTooLong())
        {
            _arenaModel.MatchmakerConnected = false;
            GoTo(RefreshMatchmaking);
        }
    }

    /// <summary>
    /// Moves on as soon as the condition holds, and starts over through the hub when patience runs
    /// out. ArenaGet passes false because its success comes as the ArenaStorageUpdated event, so
    /// here only the timeout counts.
    /// </summary>
    private void WaitFor(bool hasHappened, ArenaMatchmakingState then)
    {
        if (hasHappened || HasWaitedTooLong())
        {
            GoTo(hasHappened ? then : RefreshMatchmaking);
        }
    }

    /// <summary>
    /// Time is added only while the game server is connected, so an outage doesn't use up patience:
    /// 6 seconds waited before a loss leave 4 after the return. Each call adds a frame's time, so
    /// it must run at most once per update.
    /// </summary>
    private bool HasWaitedTooLong() => IsServerThere && (_arenaModel.MatchmakingElapsed += FrameTime.UnscaledDeltaTime) >= PatienceSeconds;

    /// <summary>
    /// The answer only stores the records and doesn't change the step; the opponent comes later
    /// through MatchmakingReceived, or WaitForAnswer gives up. If an opponent is already set, the
    /// records are fetched instead of showing an error.
    /// </summary>
    private void RequestSearch() => Send(
        Backend.ArenaMatchmakingRequest(new()),
        answer => Store(null, answer.Private),
        quietly: static error => error == ErrorType.ArenaMatchmakingOpponentAlreadySet);

    /// <summary>
    /// The account is cleared before the request goes out. If it is refused, the next pass through
    /// Choose then doesn't ask for the same account again.
    /// </summary>
    private void AskForOpponent()
    {
        var accountId = _arenaModel.OpponentMatchmaking;
        _arenaModel.OpponentMatchmaking = 0;
        Send(Backend.ArenaMatchmakingOpponentRequest(new() { AccountId = accountId }), answer => Take(answer.Private), quietly: static _ => true);
    }

    /// <summary>
    /// The tutorial is told before the bot is stored and the step changes.
    /// </summary>
    private void AskForBot() => Send(Backend.ArenaMatchmakingBotRequest(new()), answer =>
    {
        TellTutorial(TutorialsModel.TutorialStepWaitForMatchmaking);
        Take(answer.Private);
    }, quietly: static _ => true);

    /// <summary>
    /// If neither an opponent nor an account is known after the answer, the step stays and waits
    /// for MatchmakingReceived or the timeout.
    /// </summary>
    private void RequestReroll() => Send(Backend.ArenaMatchmakingRerollRequest(new()), answer =>
    {
        Store(answer.UpdatedResources, answer.PrivateArenaData);
        _arenaEventBus.OnMatchmakingUpdated.Invoke();
        if (IsInTutorialBattle)
        {
            TellTutorial(TutorialsModel.TutorialStepWaitForReroll);
        }

        // Only a lesson's bot is there at once. The matchmaker's answer may have overtaken this one.
        if (HasOpponent || _arenaModel.OpponentMatchmaking != 0)
        {
            GoTo(RefreshMatchmaking);
        }
    });

    /// <summary>
    /// Unlike a reroll this returns to the hub at once. An account that the matchmaker names during
    /// this step is only noted, and Choose picks it up from there.
    /// </summary>
    private void ReportExpiry() => Send(Backend.MatchmakingOpponentExpiredRequest(new()), answer =>
    {
        Store(null, answer.Private);
        _arenaEventBus.OnMatchmakingUpdated.Invoke();
        GoTo(RefreshMatchmaking);
    }, quietly: static _ => true);

    /// <summary>A refusal means that the game's records are not the server's, so they are fetched. Any other failure repeats the step.</summary>
    /// <param name="quietly">The refusals that the player needn't hear of.</param>
    private void Send<TResponse>(Promise<TResponse, BackendError> promise, Action<TResponse> onAnswer, Func<ErrorType, bool>? quietly = null)
    {
        // Remembered so that a retry chosen later does nothing if matchmaking has meanwhile moved
        // to another step.
        var step = Current;
        promise.AddFulfilled(onAnswer);
        promise.AddFailed(error =>
        {
            if (!ErrorModel.IsServerError(error.ErrorType))
            {
                NetworkUtil.HandleErrorWithRetry(error, Repeat, inBootstrap: false, whenDone: () => GoTo(RefreshMatchmaking));
            }
            else if (quietly?.Invoke(error.ErrorType) == true)
            {
                GoTo(ArenaGet);
            }
            else
            {
                GoTo(NotInMatchmaking);
                NetworkUtil.ShowError(error, () => GoTo(ArenaGet));
            }
        });

        void Repeat()
        {
            if (Current == step)
            {
                // Forced with anew, as the step is still current and GoTo would otherwise ignore
                // it. An opponent request can't simply be repeated because its account was already
                // cleared, so it syncs instead, and so does a bot request.
                GoTo(step is RequestOpponent or RequestBot ? ArenaGet : step, anew: true);
            }
        }
    }

    /// <summary>A truce is no fault: a short message tells of it, and the log's button while it is remembered.</summary>
    private bool IsTruce(ErrorType error, long opponentId)
    {
        if (error != ErrorType.ArenaOpponentProtected)
        {
            return false;
        }

        _arenaModel.NoteTruce(opponentId);
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get("global_arena_error_opponent_protected"));
        return true;
    }

    private void Store(IReadOnlyList<ResourceData>? resources, ArenaData.PrivateData own) => _arenaEventBus.UpdateArenaStorage.Invoke(resources, own, null);

    /// <summary>
    /// Storing comes first, because the hub decides by the stored records whether an opponent is
    /// there.
    /// </summary>
    private void Take(ArenaData.PrivateData own)
    {
        Store(null, own);
        GoTo(RefreshMatchmaking);
    }

    /// <summary>
    /// Drops an account that is no longer needed, so a later search can't pick up an old name. The
    /// opponent is remembered in _found for WatchOpponent to compare. The battle is prepared only
    /// outside a fight, and only if a PvP battle is set up already or a revenge or retry is active
    /// with no other battle in preparation.
    /// </summary>
    private void OnDone()
    {
        _arenaModel.OpponentMatchmaking = 0;
        _found = Identify(ArenaModel.Own.GetActiveMatchmakingData());
        if (!IsFighting && (Battle.SetupInfo.Type == BattleType.PvP || IsSecondChanceWanted()))
        {
            SetupPvpBattle();
        }

        _arenaEventBus.OnMatchmakingUpdated.Invoke();

        // It may come when the player already chooses a team for something else.
        static bool IsSecondChanceWanted() =>
            ArenaModel.Own.GetActiveBattleType() != ArenaBattleType.Offensive && !ComingBattle.IsBeingPrepared;
    }

    /// <summary>
    /// Compares by values, so records that are replaced by equal ones don't count as a new
    /// opponent. The timestamp tells apart two meetings with the same account.
    /// </summary>
    private static (long Id, string? BotId, long Since)? Identify(ArenaMatchmakingData? opponent) =>
        opponent is null ? null : (opponent.OpponentId, opponent.BotId, opponent.Timestamp);

    /// <summary>
    /// An opponent goes when he has waited too long, or when the server has used him up. It may know of another one by then, if the player
    /// has fought on elsewhere. The lesson's waits for ever.
    /// </summary>
    private void WatchOpponent()
    {
        if (IsFighting)
        {
            return;
        }

        // Without a loaded config the lifetime is 0, and an opponent expires as soon as the
        // server's time passes his timestamp.
        var lifetime = (OrvaneConfig.LoadedConfig?.ArenaMatchmakingConfig?.NewOpponentInHours ?? 0) * TimeModel.HoursToMsLong;
        // A changed opponent goes through the hub, which comes back to MatchmakingDone and so
        // prepares the battle for the new one.
        if (!HasOpponent || _found != Identify(ArenaModel.Own.GetActiveMatchmakingData()))
        {
            GoTo(RefreshMatchmaking);
        }
        else if (!IsInTutorialBattle && ArenaModel.Own.MatchmakingData?.Timestamp + lifetime < ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp)
        {
            GoTo(ExpiredOpponentMatchmaking);
        }
    }

    /// <summary>
    /// A missing or invalid account is stored as 0, which makes Choose search again or ask for a
    /// bot. Outside the two requesting steps the account is noted without a change of step.
    /// </summary>
    private void MatchmakingReceived(MatchmakingAsynchronousOfflineAnswerReceived answer)
    {
        _arenaModel.OpponentMatchmaking = answer.MatchableProfileAccountId is { } id && ArenaModel.MatchmakingOpponentValid(id) ? id : 0;
        if (Current is RequestMatchmaking or RerollMatchmaking)
        {
            // Before the reroll's own answer the old opponent is still in the records.
            ArenaModel.Own.MatchmakingData = null;
            GoTo(RefreshMatchmaking);
        }
    }

    /// <summary>
    /// Restarts from whatever step is current, as the check is on the failed call and not on the
    /// step.
    /// </summary>
    private void MatchmakingErrorReceived(string failureReason, string failureCall)
    {
        if (failureCall == PostRequestMatchmableProfile)
        {
            GoTo(RefreshMatchmaking);
        }
    }

    /// <summary>A revenge or retry that the player has walked away from is given up.</summary>
    private void OnArenaEntered()
    {
        if (Current is MatchmakingInvalid or NotInMatchmaking)
        {
            GoTo(RefreshMatchmaking);
        }

        // A type other than Offensive means a second chance is pending; revenge has its own cancel
        // request, and the rest go to the retry's.
        if (Current == MatchmakingDone && ArenaModel.Own.GetActiveBattleType() is not ArenaBattleType.Offensive and var type)
        {
            GoTo(type == ArenaBattleType.OffensiveRevenge ? CancelRevengeMatchmaking : CancelRetryMatchmaking);
        }
    }

    /// <summary>
    /// Accepted only with a settled opponent, so repeated taps during a reroll do nothing.
    /// </summary>
    private void OnRerollRequested()
    {
        if (Current != MatchmakingDone)
        {
            return;
        }

        if (IsFree() || IsInTutorialBattle)
        {
            GoTo(RerollMatchmaking);
            return;
        }

        // The price is a function, so a free reroll gained before it is evaluated makes it 0.
        // Spending may finish later, hence GoFrom: if the opponent has left by then, no reroll is
        // started.
        Spend.Runes(() => IsFree() ? 0 : OrvaneConfig.LoadedConfig?.ArenaConfig?.RerollRunesCost ?? 0).Then(() => GoFrom(MatchmakingDone, RerollMatchmaking));

        bool IsFree() => _playerModel.GetResourceAmount(ResourceType.ArenaReroll) > 0;
    }

    /// <summary>
    /// Prepares the battle with whatever opponent is known now, and restarts the search only if it
    /// was closed; a running search is left alone.
    /// </summary>
    private void SetupMatchmaking()
    {
        SetupPvpBattle();
        GoFrom(MatchmakingInvalid, RefreshMatchmaking);
    }

    /// <summary>
    /// The reset comes first, or the hub could settle on last season's opponent.
    /// </summary>
    private void NewSeasonStarted()
    {
        _arenaModel.ResetMatchmakingData();
        GoTo(RefreshMatchmaking);
    }

    /// <summary>
    /// Only steps with a request under way are moved to wait for the login. The others stay where
    /// they are, with their patience standing still until the server returns.
    /// </summary>
    private void OnGameServerLost(object sender, DisconnectionException? cause)
    {
        DisconnectMatchmaking();
        if (Current is RequestMatchmaking or RerollMatchmaking or ExpiredOpponentMatchmaking)
        {
            GoTo(WaitForReconnectAndRefresh);
        }
    }

    private void OnMatchmakerLost(object sender, DisconnectionException? cause) => _arenaModel.MatchmakerConnected = false;

    /// <summary>
    /// A PvP battle keeps the matchmaker connection; the request for any other kind of battle
    /// closes it.
    /// </summary>
    private void DisconnectMatchmakingIfNotInArena()
    {
        if (!Battle.SetupInfo.Type.IsPvpBattleType())
        {
            DisconnectMatchmaking();
        }
    }

    /// <summary>
    /// Stops a running attempt as well as the connection, since the routine would otherwise go on
    /// trying after the disconnect.
    /// </summary>
    private void DisconnectMatchmaking()
    {
        _arenaModel.MatchmakerConnected = false;
        RuntimeHook.StopRoutine(_connecting);
        _matchmaker?.Disconnect();
    }

    /// <summary>
    /// Disconnects first, so two connection routines never run side by side. If the arena is closed
    /// or the matchmaker is missing or disabled, nothing is started, and a step that waits for the
    /// connection times out.
    /// </summary>
    private void ReconnectMatchmaker()
    {
        DisconnectMatchmaking();
        if (_playerModel.IsFeatureOpen(Feature.Arena) && _matchmaker is { IsDisabled: false })
        {
            _connecting = RuntimeHook.StartRoutine(ConnectMatchmaker(_matchmaker));
        }
    }

    /// <summary>Tries for as long as the game server is there, with longer and longer pauses.</summary>
    private IEnumerator ConnectMatchmaker(OfflineMatchmaking matchmaker)
    {
        // The pauses are 0.5, 1, 2, 4, 8 and then 10 seconds, where the limit holds. The server is
        // checked again before each attempt, so its loss ends the loop with MatchmakerConnected
        // still false.
        for (var pause = FirstPauseSeconds; IsServerThere; pause = Math.Min(pause * 2, PatienceSeconds))
        {
            var result = new TaskResult();
            yield return matchmaker.Connect(result);
            if (result.Error == null)
            {
                // This flag is what the waiting steps check on their next update to go back to
                // their request.
                _arenaModel.MatchmakerConnected = true;
                yield break;
            }

            // Waits in real time, so a paused or slowed game doesn't stretch the pause.
            yield return new WaitForSecondsRealtime(pause);
        }
    }
}
