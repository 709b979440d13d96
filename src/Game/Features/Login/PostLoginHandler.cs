/*
 * Runs the steps after a login as a state machine: InitSession, GetGame, then WorldAlphaLoop or
 * LiveOpsLocalization, and at last Completed. StartPostLogin sets it going, StopPostLogin sends it
 * back to NotRunning, and Update has to be called throughout, because it drives the machine and
 * notices a raid loop that has ended. Backend answers and most bus events move it on only if IsIn
 * finds their step still current, so a late answer can't push a newer login forward. Failures end
 * in ShowError, whose popup repeats the failed step when it closes.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>After every login: opens the game's session on the server and brings the player's game up to date.</summary>
public sealed class PostLoginHandler : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly Action _onLoginCompleted;
    private readonly StateMachine _postLoginStateMachine;
    private readonly ApplicationModel _applicationModel = ApplicationFacade.GetModel<ApplicationModel>();
    private readonly LoginModel _loginModel = ApplicationFacade.GetModel<LoginModel>();
    private readonly IBackend _backend = ApplicationFacade.GetManager<IBackend>();
    private readonly ApplicationEventBus _applicationEventBus = ApplicationFacade.GetEventBus<ApplicationEventBus>();
    private ErrorPopupHandler? _errorPopup;
    /// <summary>
    /// The halves of the session's answer that have come so far. Entering InitSession empties it.
    /// </summary>
    private ServerResponseSteps _initSessionFlags;
    /// <summary>
    /// Stays true after the first load, so that later logins ask for the game as soon as they reach
    /// GetGame.
    /// </summary>
    private bool _databaseLoaded;
    /// <summary>
    /// Remembers a failure that came while InitSession was not the current step, for the next
    /// StartPostLogin to show.
    /// </summary>
    private bool _initSessionError;

    /// <summary>Outlasts the state, because the way into the loop ends the session and opens another.</summary>
    private bool _waitsForLoop;

    public PostLoginHandler(Action onLoginCompleted)
    {
        _onLoginCompleted = onLoginCompleted;
        // The flag is static and would otherwise keep its value from an earlier handler.
        PlayerConnectedToGame = false;
        _connections.Connect(SessionReadyCommand.SessionReady, InitSessionReady);
        _connections.Connect(CheaterCommand.CheaterReceived, InitCheater);
        _connections.Connect(_applicationEventBus.GameDatabaseLoaded, OnDatabaseLoaded);
        _connections.Connect(_applicationEventBus.LiveOpsLocalizationLoaded, OnLiveOpsLocalizationLoaded);
        _connections.Connect(ApplicationFacade.GetEventBus<WorldAlphaEventBus>().OnLoopJoined, OnLoopJoined);
        _postLoginStateMachine = new StateMachine(
        [
            new State((int)PostLoginState.NotRunning),
            new State((int)PostLoginState.InitSession, OnEnter: InitSessionEnter),
            new State((int)PostLoginState.InitSessionError, OnEnter: InitSessionErrorEnter),
            new State((int)PostLoginState.GetGame, OnEnter: GetGameEnter),
            new State((int)PostLoginState.WorldAlphaLoop, OnEnter: WorldAlphaLoopEnter),
            new State((int)PostLoginState.LiveOpsLocalization, OnEnter: LiveOpsLocalizationEnter),
            new State((int)PostLoginState.Completed, OnEnter: PostLoginCompletedEnter),
        ]);
    }

    private enum PostLoginState
    {
        NotRunning,
        InitSession,
        InitSessionError,
        GetGame,
        WorldAlphaLoop,
        LiveOpsLocalization,
        Completed,
    }

    /// <summary>Whether the player has been in the game since the boot began.</summary>
    public static bool PlayerConnectedToGame { get; private set; }

    private static WorldAlphaModel Raids => ApplicationFacade.GetModel<WorldAlphaModel>();

    public static InitRequest CreateInitRequest() => new()
    {
        Language = LanguageHelper.GetISO639_1(ApplicationFacade.GetService<ILanguageInformation>()?.Language ?? Language.English),
        AmplitudeSessionId = ApplicationFacade.GetModel<AnalyticsModel>().AmplitudeSessionId,
    };

    public void StartPostLogin()
    {
        // Reads the remembered failure, so the reset has to come after it.
        GoTo(_initSessionError ? PostLoginState.InitSessionError : PostLoginState.InitSession);
        _initSessionError = _waitsForLoop = false;
    }

    /// <summary>The session is gone. What is still under way in it no longer counts.</summary>
    public void StopPostLogin()
    {
        // Has to come before the popup closes: the callback given in ShowError retries its step
        // unless it finds NotRunning.
        GoTo(PostLoginState.NotRunning);
        if (_errorPopup.IsAlive)
        {
            _errorPopup.ClosePopup();
        }
    }

    /// <summary>A raid that can't be joined again doesn't keep the player out of the game.</summary>
    public void Update()
    {
        _postLoginStateMachine.Update();
        // A loop that falls back to Inactive while it is awaited counts as joined. If the step
        // itself has been left meanwhile, the login must be connected before the player is let in.
        if (_waitsForLoop && Raids.LoopState == WorldAlphaLoopState.Inactive && (IsIn(PostLoginState.WorldAlphaLoop) || _loginModel.IsConnected()))
        {
            OnLoopJoined();
        }
    }

    public void Dispose() => _connections.Dispose();

    private bool IsIn(PostLoginState state) => _postLoginStateMachine.GetCurrentState() == (int)state;

    private void GoTo(PostLoginState state, bool force = false) => _postLoginStateMachine.SetState((int)state, force);

    private void InitSessionEnter()
    {
        // A retry needs both halves anew; one left from the failed try would complete the step too
        // early.
        _initSessionFlags = 0;
        _backend.InitSession(CreateInitRequest()).AddFulfilled(InitSessionSuccess).AddFailed(InitSessionFailed);
    }

    private void InitSessionSuccess(InitResponse response)
    {
        _applicationModel.ServerExtensionVersion = response.ServerExtensionVersion;
        // A stored version of 0 is not compared. From 0 to 7 is therefore no change, while from 7
        // to 8 is one.
        var hasOtherOptions = _loginModel.OnlineOptionsVersion != 0 && _loginModel.OnlineOptionsVersion != response.OnlineOptionsVersion;
        // UpdateManifest stands first because it has to run for every answer; behind the other
        // conditions it would be skipped. An update is only required of a player who already has
        // his game, since the first GetGame waits for the database anyway.
        if ((DatabaseManager.UpdateManifest(response.DatabaseHashes) || hasOtherOptions) && _applicationModel.FirstGetGameDone)
        {
            _loginModel.DatabaseRequireUpdate = true;
        }

        _applicationEventBus.ServerExtensionReceived.Invoke();
        // What stands above is taken even from a late answer. Only the progress of the login
        // depends on the step.
        if (IsIn(PostLoginState.InitSession))
        {
            _loginModel.OnlineOptionsVersion = response.OnlineOptionsVersion;
            Receive(ServerResponseSteps.Response);
        }
    }

    private void InitSessionReady()
    {
        if (IsIn(PostLoginState.InitSession))
        {
            Receive(ServerResponseSteps.ServerEvent);
        }
    }

    private void Receive(ServerResponseSteps step)
    {
        _initSessionFlags |= step;
        // The reply gives 1 and the event adds 2, which makes 3, the value of Both, in either
        // order. The same half coming twice changes nothing.
        if (_initSessionFlags == ServerResponseSteps.Both)
        {
            _applicationEventBus.InitSession.Invoke();
            GoTo(PostLoginState.GetGame);
        }
    }

    private void InitSessionFailed(BackendError error)
    {
        if (IsIn(PostLoginState.InitSession))
        {
            ShowError(error, PostLoginState.InitSession);
        }
        else
        {
            // No popup now, as the step is not running. StartPostLogin will begin with
            // InitSessionError instead.
            _initSessionError = true;
        }
    }

    private void InitSessionErrorEnter() => ShowError(
        new BackendError(ErrorType.InitSessionFailed, "The first init session call to the game server extension failed, is the game server extension active?"),
        PostLoginState.InitSession);

    private void InitCheater(bool isCheater) => _loginModel.IsCheater = isCheater;

    /// <summary>The player's dragons need the content that tells what they are.</summary>
    private void GetGameEnter()
    {
        // The request goes out from whichever comes second, this step or the database. If the
        // database is still missing, OnDatabaseLoaded sends it.
        if (_databaseLoaded)
        {
            RequestGame();
        }
    }

    private void OnDatabaseLoaded()
    {
        _databaseLoaded = true;
        if (IsIn(PostLoginState.GetGame))
        {
            RequestGame();
        }
    }

    /// <summary>
    /// FirstGet stays true until an answer has been accepted in GetGameSuccess, so a first request
    /// that failed is repeated as a first one.
    /// </summary>
    private void RequestGame() => _backend.GetPlayerGame(new GetPlayerGameRequest { FirstGet = !_applicationModel.FirstGetGameDone })
        .AddFulfilled(GetGameSuccess)
        .AddFailed(GetGameFailed);

    private void GetGameSuccess(GetPlayerGameResponse response)
    {
        if (IsIn(PostLoginState.GetGame))
        {
            (var isFirst, _applicationModel.FirstGetGameDone) = (!_applicationModel.FirstGetGameDone, true);
            // The player's game is brought up to date before the next step, which may send him
            // back into a raid.
            PlayerController.UpdatePlayerGame(response.Data);
            GoTo(PostLoginState.WorldAlphaLoop);
            if (isFirst)
            {
                ApplicationFacade.GetEventBus<AnalyticsEventBus>().IdfaStatusChanged.Invoke();
            }
        }
    }

    private void GetGameFailed(BackendError error)
    {
        if (IsIn(PostLoginState.GetGame))
        {
            ShowError(error, PostLoginState.GetGame);
        }
    }

    /// <summary>Who was in a raid goes back in. The texts are there from the first login.</summary>
    private void WorldAlphaLoopEnter()
    {
        // Assigns and tests at once. The flag must be set before the loop is started, because
        // OnLoopJoined ignores a join that nobody waits for.
        if (_waitsForLoop = Raids.LoopState != WorldAlphaLoopState.Inactive)
        {
            Raids.LoopStateMachine!.SetState((int)WorldAlphaLoopState.ValidateEvent, force: true);
        }
        else
        {
            GoTo(PostLoginState.LiveOpsLocalization);
        }
    }

    private void OnLoopJoined()
    {
        // Both the event and Update lead here. The first to come clears the flag, so the login is
        // completed once per wait. The localization step is left out on this way.
        if (_waitsForLoop)
        {
            _waitsForLoop = false;
            GoTo(PostLoginState.Completed);
        }
    }

    private void LiveOpsLocalizationEnter() => _applicationEventBus.GetLiveOpsLocalization.Invoke();

    private void OnLiveOpsLocalizationLoaded()
    {
        if (IsIn(PostLoginState.LiveOpsLocalization))
        {
            GoTo(PostLoginState.Completed);
        }
    }

    private void PostLoginCompletedEnter()
    {
        // The flag and the sync are set before the callback, which can thus rely on both.
        PlayerConnectedToGame = true;
        var sync = ApplicationFacade.GetModel<GameSyncModel>();
        sync.IsActive = true;
        sync.ForceSync(GameSyncType.MessageCenter);
        _onLoginCompleted();
    }

    /// <summary>Closing the popup tries again, unless the session has ended meanwhile.</summary>
    private void ShowError(BackendError error, PostLoginState retry)
    {
        Log.Warning($"The game could not be opened on the server. {error.Message}");
        _errorPopup = ApplicationFacade.GetResource<ErrorPopupPool>().Get();
        _errorPopup.Show(error.ErrorType, () =>
        {
            // The popup comes from a pool, so the reference is dropped on closing; StopPostLogin
            // must not close one that is no longer this handler's.
            _errorPopup = null;
            if (!IsIn(PostLoginState.NotRunning))
            {
                // Forced, because the machine may still be in the very step that is to be
                // repeated. After InitSessionError it moves to InitSession.
                GoTo(retry, force: true);
            }
        });
    }
}
