using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Tasks;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using static Kelvar.WorldAlphaLoopState;
using LoadingSteps = Kelvar.WorldAlphaModel.LoadingSteps;
using TokenFailure = OmbrelNet.WebServices.GetGuildLoopTokenResponse.FailureReasonCode;

namespace Kelvar;

/// <summary>Where the player is on the way into a raid's loop.</summary>
public enum WorldAlphaLoopState
{
    Inactive,

    /// <summary>Waits for the player to close the error, or for the next login.</summary>
    ErrorState,
    ValidateEvent,
    GetLoopToken,
    GoToServerLoop,
    InitSession,
    JoinLoop,
    InLoop,
}

/// <summary>
/// Moves the session into the loop of the guild's raid: has the raid confirmed, fetches the guild's tokens, logs in anew at the server
/// that they name, and joins. Each failure ends in a popup, after which the player can go again.
/// </summary>
public sealed class WorldAlphaLoopHandler : IDisposable
{
    public const float TimeoutInSec = 12;

    /// <summary>Milliseconds for which a token is used again.</summary>
    private const int LoopTokenFetchDelay = 20_000;
    private const int GuildLoopTokenMaxRetryAttempts = 3;

    private readonly BusConnections _connections = new();
    private readonly WorldAlphaModel _model = ApplicationFacade.GetModel<WorldAlphaModel>();
    private readonly GuildModel _guildModel = WorldAlphaModel.Guild;
    private readonly LoginModel _loginModel = ApplicationFacade.GetModel<LoginModel>();
    private readonly IGameServer? _gameServer = ApplicationFacade.GetService<IGameServer>();
    private readonly StateMachine _machine;
    private readonly Action _onLoopStart;
    private readonly Action _onLoopFailure;
    private Routine? _timeout;
    private bool _isReconnecting;
    private ServerResponseSteps _serverResponseFlags;
    private long _lastFetchTimestamp;
    private Action? _completeCallback;
    private string _eventId = "";

    /// <summary>The player has turned back between two sessions, and wants neither.</summary>
    private bool _isNextSessionUnwanted;

    /// <summary>Counts the entries into states, so that an answer to an earlier one is known for what it is.</summary>
    private int _stay;

    public WorldAlphaLoopHandler(Action onLoopStart, Action onLoopFailure, Action onLoopEnd)
    {
        (_onLoopStart, _onLoopFailure) = (onLoopStart, onLoopFailure);
        _gameServer?.Disconnected += OnDisconnected;
        _connections.Connect(ApplicationFacade.GetEventBus<WorldAlphaEventBus>().KillLoopForRebootstrap, HandleLoopFailure);
        _connections.Connect(ValidateAlphaBattleCommand.AlphaBattleValidated, OnBattleValidated);
        _connections.Connect(SessionReadyCommand.SessionReady, () => Receive(ServerResponseSteps.ServerEvent, InitSession));
        _connections.Connect(CreateAlphaLoopCommand.AlphaLoopCreated, OnLoopCreated);
        _connections.Connect(JoinAlphaLoopCommand.AlphaLoopJoined, OnLoopJoined);
        _connections.Connect(JoinAlphaLoopTokenExpiredCommand.LoopTokenExpired, OnTokenExpired);
        _machine = _model.LoopStateMachine = new StateMachine(
        [
            Step(Inactive, onLoopEnd),
            Step(ErrorState, null),
            Step(ValidateEvent, ValidateEventEnter),
            Step(GetLoopToken, GetLoopTokenEnter),
            Step(GoToServerLoop, GoToServerLoopEnter),
            Step(InitSession, InitSessionEnter),
            Step(JoinLoop, JoinLoopEnter),
            Step(InLoop, InLoopEnter),
        ]);
        GoTo(Inactive);

        State Step(WorldAlphaLoopState state, Action? enter) => new((int)state, OnEnter: enter, OnExit: EndStay);
    }

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private bool IsConnected => _gameServer is { IsConnected: true };

    /// <param name="eventId">The raid. It stays the same when the loop is joined again, even if another has followed it by then.</param>
    /// <param name="completeCallback">Runs once, when the loop is reached.</param>
    public void StartLoop(string eventId, Action? completeCallback = null)
    {
        (_eventId, _completeCallback) = (eventId, completeCallback);
        GoTo(ValidateEvent);
    }

    /// <summary>Who turns back between two sessions is logged in the usual way.</summary>
    public void OnLoopDone()
    {
        var isBetweenSessions = _model.LoopState is GoToServerLoop or InitSession;
        GoTo(Inactive);
        if (isBetweenSessions)
        {
            Reconnect();
        }
    }

    public void HandleLoopFailure()
    {
        GoTo(Inactive);
        _onLoopFailure();
    }

    public void HandleLoopFailureWithReconnect()
    {
        HandleLoopFailure();
        Reconnect();
    }

    public void Dispose()
    {
        _gameServer?.Disconnected -= OnDisconnected;
        _connections.Dispose();
        EndStay();
    }

    private void GoTo(WorldAlphaLoopState state, bool force = false) => _machine.SetState((int)state, force);

    private void EndStay()
    {
        _stay++;
        _serverResponseFlags = 0;
        RuntimeHook.StopRoutine(_timeout);
    }

    /// <summary>What comes when the machine has moved on is dropped.</summary>
    private Action<T> InThisStay<T>(Action<T> handle)
    {
        var stay = _stay;
        return value =>
        {
            if (stay == _stay)
            {
                handle(value);
            }
        };
    }

    /// <summary>In real time: the game's stands still in a paused battle.</summary>
    private void ArmTimeout(ErrorType error)
    {
        _timeout = RuntimeHook.StartRoutine(Wait());

        IEnumerator Wait()
        {
            yield return new WaitForSecondsRealtime(TimeoutInSec);
            Fail(error);
        }
    }

    /// <summary>Without a session nothing is shown: the next login takes the way again.</summary>
    private void Fail(ErrorType error)
    {
        var isBetweenSessions = _model.LoopState is GoToServerLoop or InitSession;
        GoTo(ErrorState);
        if (IsConnected)
        {
            NetworkUtil.ShowError(new BackendError(error, ""), isBetweenSessions ? HandleLoopFailureWithReconnect : HandleLoopFailure);
        }
    }

    /// <summary>
    /// The login doesn't answer the end of a session that was left on purpose, so it has to be asked. It would trip over another one that
    /// is under way: the session that comes of that is ended first.
    /// </summary>
    private void Reconnect()
    {
        if (_isReconnecting)
        {
            _isNextSessionUnwanted = true;
        }
        else if (IsConnected)
        {
            _gameServer!.Disconnect(new DisconnectionException());
        }
        else
        {
            ApplicationFacade.GetEventBus<LoginEventBus>().Login.Invoke();
        }
    }

    private void ValidateEventEnter()
    {
        _model.CurrentBattleLoadingStep = LoadingSteps.ValidateEventStep;
        ArmTimeout(ErrorType.GuildAlphaEventValidationTimeout);
        Backend.ValidateAlphaBattle(new ValidateAlphaBattleRequest { UUID = _eventId }).AddFailed(InThisStay<BackendError>(error =>
        {
            if (ErrorModel.IsFromServer(error.ErrorType))
            {
                Fail(error.ErrorType);
            }
        }));
    }

    private void OnBattleValidated(WorldAlphaData.GuildWorldAlphaData? storage, BackendError? error)
    {
        if (_model.LoopState != ValidateEvent)
        {
            return;
        }

        if (error == null)
        {
            GoTo(GetLoopToken);
            return;
        }

        if (storage == null)
        {
            // Who is in no guild any more reads so on the screen that he is led to.
            HandleLoopFailure();
        }
        else
        {
            Fail(error.ErrorType);
        }

        _model.GuildWorldAlphaStorage = storage;
        ApplicationFacade.GetEventBus<WorldAlphaEventBus>().GuildStorageUpdated.Invoke();
    }

    private void GetLoopTokenEnter()
    {
        _model.CurrentBattleLoadingStep = LoadingSteps.GetLoopTokenStep;
        if (_guildModel.GuildLoopToken != null && _lastFetchTimestamp + LoopTokenFetchDelay >= WorldAlphaModel.Now)
        {
            GoTo(GoToServerLoop);
        }
        else
        {
            FetchLoopToken(attempt: 1);
        }
    }

    private void FetchLoopToken(int attempt)
    {
        var answer = InThisStay<TokenFailure?>(failure =>
        {
            if (failure == null)
            {
                _lastFetchTimestamp = WorldAlphaModel.Now;
                GoTo(GoToServerLoop);
            }
            else if (failure is TokenFailure.NoServerAvailable or TokenFailure.InternalError && attempt < GuildLoopTokenMaxRetryAttempts)
            {
                FetchLoopToken(attempt + 1);
            }
            else
            {
                Fail(ErrorType.GuildAlphaEventGetLoopTokenFailed);
            }
        });
        SocialManager.Instance.GetManager<GuildManager>().GetGuildLoopToken((error, reason) => answer(error == null ? null : reason));
    }

    private void GoToServerLoopEnter()
    {
        _model.CurrentBattleLoadingStep = LoadingSteps.GoToServerLoopStep;
        RuntimeHook.StartRoutine(ReconnectWithToken(InThisStay<Exception?>(OnReconnected)).ToRecursive());
    }

    private IEnumerator ReconnectWithToken(Action<Exception?> done)
    {
        var result = new TaskResult();
        (_isReconnecting, _isNextSessionUnwanted) = (true, false);
        yield return ApplicationFacade.GetService<Bootstrap>()!.ReconnectWithToken(_guildModel.GuildStatusToken ?? "", result);
        _isReconnecting = false;
        if (_isNextSessionUnwanted)
        {
            Reconnect();
        }
        else
        {
            done(result.Error);
        }
    }

    /// <summary>The old session is gone and no new one has come, so this is told even without a connection.</summary>
    private void OnReconnected(Exception? error)
    {
        GoTo(error == null ? InitSession : ErrorState);
        if (error != null)
        {
            NetworkUtil.ShowError(new BackendError(ErrorType.GuildAlphaEventGoToServerFailed, error.Message), HandleLoopFailureWithReconnect);
        }
    }

    private void InitSessionEnter()
    {
        _model.CurrentBattleLoadingStep = LoadingSteps.InitSessionStep;
        ArmTimeout(ErrorType.GuildAlphaEventInitSessionTimeout);
        Backend.InitSession(PostLoginHandler.CreateInitRequest())
            .AddFulfilled(InThisStay<InitResponse>(OnSessionInitialized))
            .AddFailed(InThisStay<BackendError>(_ => Fail(ErrorType.GuildAlphaEventInitSessionFailed)));
    }

    private void OnSessionInitialized(InitResponse response)
    {
        if (_loginModel.OnlineOptionsVersion != 0 && _loginModel.OnlineOptionsVersion != response.OnlineOptionsVersion)
        {
            _gameServer!.Disconnect(new DisconnectOnlineOptionsException("Online Options Changed, rebootstrap required"));
            return;
        }

        _loginModel.OnlineOptionsVersion = response.OnlineOptionsVersion;
        Receive(ServerResponseSteps.Response, InitSession);
    }

    private void Receive(ServerResponseSteps half, WorldAlphaLoopState step)
    {
        if (_model.LoopState != step || (_serverResponseFlags |= half) != ServerResponseSteps.Both)
        {
            return;
        }

        if (step == InitSession)
        {
            ApplicationFacade.GetEventBus<ArenaEventBus>().DisconnectMatchmaking.Invoke();
            _loginModel.SetConnected(doingPostLogin: false);
        }

        GoTo(step + 1);
    }

    private void JoinLoopEnter()
    {
        _model.CurrentBattleLoadingStep = LoadingSteps.JoinLoopStep;
        ArmTimeout(ErrorType.GuildAlphaEventLoopJoinTimeout);
        var request = new CreateAlphaLoopRequest
        {
            AccountId = WorldAlphaModel.AccountId,
            LoopToken = _guildModel.GuildLoopToken ?? "",
            LocalServer = ApplicationFacade.GetService<INetworkInformation>()!.UsingLocalGameServer,
        };
        Backend.CreateAlphaLoop(request)
            .AddFulfilled(InThisStay<CreateAlphaLoopResponse>(_ => Receive(ServerResponseSteps.Response, JoinLoop)))
            .AddFailed(InThisStay<BackendError>(error => Fail(error.ErrorType == ErrorType.BadResponse ? ErrorType.GuildAlphaEventLoopJoinFailed : error.ErrorType)));
    }

    /// <summary>The guild waits for everybody in the loop. One who has turned back before he was let in leaves it at once.</summary>
    private void OnLoopCreated(string uuid)
    {
        _model.LoopUuid = uuid;
        if (_model.LoopState == Inactive)
        {
            ApplicationFacade.GetEventBus<WorldAlphaEventBus>().LeaveAlphaBattle.Invoke();
        }
    }

    /// <summary>One who has turned back, or is reading an error, is not told of it.</summary>
    private void OnLoopJoined(bool success)
    {
        if (success && _model.LoopState == JoinLoop)
        {
            Receive(ServerResponseSteps.ServerEvent, JoinLoop);
        }
        else if (_model.LoopState is not (Inactive or ErrorState))
        {
            Fail(ErrorType.GuildAlphaEventLoopJoinFailed);
        }
    }

    private void InLoopEnter()
    {
        (var callback, _completeCallback) = (_completeCallback, null);
        _onLoopStart();
        callback?.Invoke();
    }

    private void OnTokenExpired()
    {
        (_model.LoopUuid, _lastFetchTimestamp) = (null, 0);
        if (_model.LoopState != Inactive)
        {
            GoTo(GetLoopToken, force: true);
        }
    }

    private void OnDisconnected(object sender, DisconnectionException? exception)
    {
        if ((exception?.InnerException ?? exception) is DisconnectionInternalAccountSwitchException or DisconnectionManualAccountSwitchException)
        {
            return;
        }

        _model.CurrentBattleLoadingStep = LoadingSteps.ValidateEventStep;
        if (_model.LoopState != Inactive)
        {
            GoTo(ErrorState);
        }
    }
}
