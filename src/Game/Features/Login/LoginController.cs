/*
 * Takes the player from the first login request to a ready session, and back to one after a loss.
 * DoLogin sends the request, OnLoginSuccess starts the post-login and OnPostLoginCompleted
 * announces the session; in between, questions arrive over BackendEventBus and are answered
 * through the args kept in fields. OnPirroDisconnect sorts the ends of a session into silence, an
 * error or ReloginSoon, which tries again after a pause until _reloginPace grants none. Handlers
 * are connected in the constructor, and Dispose must follow, as some hang on events that outlive
 * the controller.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Localization;
using OmbrelNet.Utilities;
using Social;
using Social.GamerId;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Logs the player in, answers what the login asks, and brings him back when the session ends.</summary>
public sealed class LoginController : IController
{
    /// <summary>The setting for whoever only looks at the game, as a prepared player: the terms don't stand in his way.</summary>
    public const string LooksAroundKey = "LooksAround";

    /// <summary>
    /// Holds the last login time under each service's identifier, and the versions of the legal
    /// texts under keys of their own.
    /// </summary>
    private const string PreferencesKey = "LastLoginInfo.json";

    /// <summary>Where the server tells the level and the customer key of each account.</summary>
    private const string MultiLoginCommonStorageKey = "mlsi";

    private const float SecondsForFacebookToAnswer = 2;

    /// <summary>
    /// Serves in both directions: the login question turns identifiers into buttons in this order,
    /// and SetLoginMethod turns the chosen button back into an identifier. A service that isn't
    /// listed here is not offered, even if the login would take it.
    /// </summary>
    private static readonly (LoginType Type, string Identifier)[] OfferedLogins =
    [
        (LoginType.Visitor, LoginServiceIdentifiers.Visitor),
        (LoginType.Facebook, LoginServiceIdentifiers.Facebook),
        (LoginType.GooglePlay, LoginServiceIdentifiers.Google),
    ];

    /// <summary>The server has forgotten a session that was asleep for so long.</summary>
    private static readonly TimeSpan PirroDisconnectDelay = TimeSpan.FromMinutes(5);

    private readonly BusConnections _connections = new();
    private readonly LoginEventBus _loginEventBus = ApplicationFacade.GetEventBus<LoginEventBus>();
    private readonly LoginModel _loginModel = ApplicationFacade.GetModel<LoginModel>();
    private readonly Bootstrap _bootstrap = ApplicationFacade.GetService<Bootstrap>()!;
    private readonly CredentialManager _credentialManager = ApplicationFacade.GetService<CredentialManager>()!;
    private readonly IGameServer _gameServer = ApplicationFacade.GetService<IGameServer>()!;
    private readonly Preferences _lastLoginInfo = new(ApplicationFacade.GetService<IDirectoryManager>()!, PreferencesKey, encrypt: false);
    private readonly IBackend _backend = ApplicationFacade.GetManager<IBackend>();
    /// <summary>
    /// Spreads out the automatic attempts: TakePause gives the next wait or null when the player
    /// must be asked, and a completed post-login is reported to it by OnSessionReady.
    /// </summary>
    private readonly ReloginPace _reloginPace = new();
    private readonly PostLoginHandler _postLoginHandler;
    private CoreMultiLoginSwitchPopupHandler? _multiLoginSwitchPopupHandler;
    private CoreMultiLoginConfirmationPopupHandler? _multiLoginConfirmationPopupHandler;
    private CoreMultiLoginCollisionPopupHandler? _multiLoginCollisionPopupHandler;
    /// <summary>
    /// The args bridge the time between a question and the player's answer, which comes back as an
    /// event that carries only the chosen resolution.
    /// </summary>
    private ConflictArgs? _conflictArgs;
    private CollisionArgs? _collisionArgs;
    private CoreMultiLoginPopupHandler? _loginPopupHandler;
    private LoginMethodRequiredArgs? _loginArgs;
    /// <summary>
    /// Null until the game is first paused. A difference with null is null too, and comparing it
    /// gives false, so no session is ended without a known pause.
    /// </summary>
    private DateTimeOffset? _pauseTime;
    /// <summary>
    /// True while Facebook's answer is awaited, for a login or a further credential. It is read on
    /// the return from a pause, so a path that ends the wait must clear it, or CheckFacebook
    /// cancels without need.
    /// </summary>
    private bool _isLoggingWithFacebook;

    /// <summary>Another device has had the account while this one had no session, or the new session is one of another account.</summary>
    private bool _isOutOfDate;

    /// <summary>The game seeks its way back by itself, and tells the player when it gives up.</summary>
    private bool _isReloggingIn;
    /// <summary>
    /// Not null exactly while a check is pending, which keeps a second one from starting.
    /// </summary>
    private RuntimeHook.TimedEvent? _facebookCheck;
    private RuntimeHook.TimedEvent? _relogin;

    public LoginController()
    {
        // Created here because a field initializer can't refer to an instance method.
        _postLoginHandler = new PostLoginHandler(OnPostLoginCompleted);
        var questions = ApplicationFacade.GetEventBus<BackendEventBus>();
        // The hook holds this controller until Dispose takes the handler off.
        RuntimeHook.OnApplicationPaused += OnApplicationPaused;
        _connections.Connect(_loginEventBus.Login, DoLogin);
        _connections.Connect(_loginEventBus.SetLoginMethod, SetLoginMethod);
        _connections.Connect(_loginEventBus.CancelLoginMethod, CancelLoginMethod);
        _connections.Connect(_loginEventBus.AcceptLegalGate, AcceptLegalGate);
        _connections.Connect(_loginEventBus.DatabaseUpdated, OnRebootstrapRequired);
        _connections.Connect(ApplicationFacade.GetEventBus<CoppaEventBus>().AgeSelected, CoppaSelectAge);
        _connections.Connect(questions.LoginMethodRequired, OnLoginMethodRequired);
        _connections.Connect(questions.TermsOfServiceGate, OnTermsOfServiceGate);
        _connections.Connect(questions.CoppaGate, OnCoppaGate);
        _connections.Connect(questions.GdprGate, OnGdprGate);
        _connections.Connect(_loginEventBus.ShowTermsPopup, ShowTermsPopup);
        _connections.Connect(_loginEventBus.ShowPrivacyPopup, ShowPrivacyPopup);
        _connections.Connect(_loginEventBus.CheckLegalVersion, CheckLegalVersion);
        _connections.Connect(SessionDisconnectedCommand.SessionDisconnected, OnSessionDisconnected);
        ConnectLinking(questions);
    }

    public void Update() => _postLoginHandler.Update();

    public void Dispose()
    {
        _postLoginHandler.Dispose();
        _connections.Dispose();
        _facebookCheck?.Dispose();
        _relogin?.Dispose();
        // Harmless when the handler is not attached, such as before the first login.
        _bootstrap.Disconnected -= OnPirroDisconnect;
        RuntimeHook.OnApplicationPaused -= OnApplicationPaused;
    }

    private void DoLogin() => _backend.Login().AddFulfilled(OnLoginSuccess).AddFailed(OnLoginError);

    private void OnLoginSuccess(LoginResponse response)
    {
        _isLoggingWithFacebook = false;
        _isReloggingIn = false;
        // Connected, but marked as still in its post-login until OnPostLoginDone. This comes
        // before LoginSuccess, so that listeners find the model up to date.
        _loginModel.SetConnected(doingPostLogin: true);
        // Kept with |= because a login can break off before its post-login is done. If the first
        // reports another device and the second reports nothing, the flag must still be true at
        // the end. During the first boot nothing has been loaded that could be out of date, hence
        // the check of PlayerConnectedToGame.
        _isOutOfDate |= PostLoginHandler.PlayerConnectedToGame && (_bootstrap.HasDeviceChanged || _bootstrap.HasAccountChanged);
        UpdateLastLoginInfo(_credentialManager.LoginMethods);
        GameSettings.Load();
        SettingSwitches.ApplyFrameRate();
        ApplicationFacade.GetModel<AnalyticsModel>().OnlineOptionsVersion = ApplicationFacade.GetService<ISessionInformation>()!.OnlineOptionsVersion ?? 0;
        // Taken off first so that it is attached just once: after an account switch
        // OnPirroDisconnect leaves itself attached, and a second copy would handle the next end
        // twice.
        _bootstrap.Disconnected -= OnPirroDisconnect;
        _bootstrap.Disconnected += OnPirroDisconnect;
        _loginEventBus.LoginSuccess.Invoke();
        _postLoginHandler.StartPostLogin();
    }

    private void OnPostLoginCompleted()
    {
        _loginModel.OnPostLoginDone();
        _reloginPace.OnSessionReady();
        NetworkUtil.EndReconnect();
        // Done before PostLoginSuccess goes out, so that its listeners already find the level, the
        // gifts and the dragons remembered.
        if (_bootstrap.HasDeviceChanged)
        {
            // What the player has reached elsewhere was celebrated there.
            var player = ApplicationFacade.GetModel<PlayerModel>();
            LevelUp.Remember(player.GetCurrentLevel());
            LevelUp.CountGifts();
            Introductions.Remember(player.Dragons.OwnedDragons);
        }

        _loginEventBus.PostLoginSuccess.Invoke();
        if (_isOutOfDate)
        {
            // Much of what a start fetches is never asked for again, such as the place on the map.
            _isOutOfDate = false;
            // Another account restarts the game without a question, and wins when the device has
            // changed as well. For a changed device alone the player is told first, and the
            // restart hangs on the error's action.
            ScreenGate.Insist(_bootstrap.HasAccountChanged ? Startup.DoRebootstrap : TellOfOtherDevice);
        }

        static void TellOfOtherDevice() => NetworkUtil.ShowError(new BackendError(ErrorType.DisconnectionBump, ""), Startup.DoRebootstrap);
    }

    private void OnLoginError(BackendError error)
    {
        _isLoggingWithFacebook = false;
        Log.Warning(error.Message);

        // A server that is being started again is back in a moment.
        if (PostLoginHandler.PlayerConnectedToGame && error.ErrorType is (ErrorType.StatusConnectivity or ErrorType.DisconnectionSocket))
        {
            ReloginSoon(error);
        }
        else
        {
            AskForRelogin(error);
        }
    }

    private void ReloginSoon(BackendError trouble)
    {
        // Null means that the pauses are used up, and the player decides from here on.
        if (_reloginPace.TakePause() is not { } pause)
        {
            AskForRelogin(trouble);
            return;
        }

        // Lets ShowMultiLoginErrorPopup know that an attempt is already under way.
        _isReloggingIn = true;

        // Never in this frame: others have yet to hear of the end, and would take the new session for the one that has ended.
        _relogin?.Dispose();
        // A pause of 0 becomes the smallest positive number, so the attempt is left to the timer
        // even when no wait is asked for.
        _relogin = new RuntimeHook.TimedEvent(Relogin, Math.Max(pause, float.Epsilon), firstInvoke: false);
        RuntimeHook.ExecuteNextFrame(ShowReconnecting);

        void Relogin()
        {
            // Disposed first, so that one pause leads to one attempt.
            _relogin?.Dispose();
            // A restart brings its own login, which an attempt from here would cross.
            if (!Startup.IsRestarting)
            {
                DoReloginViaPopup();
            }
        }
    }

    private void AskForRelogin(BackendError error)
    {
        // The automatic search is over before the error shows: the flag falls and the reconnect
        // notice goes, so that the two don't stand on the screen together. The error's action
        // starts a login by hand.
        _isReloggingIn = false;
        HideReconnecting();
        NetworkUtil.ShowError(error, DoReloginViaPopup);
    }

    /// <summary>Remembers when each of the ways to log in was last good for this player.</summary>
    private void UpdateLastLoginInfo(IEnumerable<LoginService> services)
    {
        // Services that aren't connected keep their older time. What is written here under the
        // identifier is what GetDaysSinceLastLogin reads.
        foreach (var service in services.Where(static service => service.CredentialState == CredentialState.Connected))
        {
            _lastLoginInfo.SetStructure(service.Identifier, FrameTime.Provider.GetUtcNow());
        }

        _lastLoginInfo.SaveToDisk();
    }

    // Further sign-ins for the player's account, and what to do when they belong to another one.

    private void ConnectLinking(BackendEventBus questions)
    {
        _connections.Connect(_loginEventBus.AddCredential, AddCredential);
        _connections.Connect(_loginEventBus.ResolveConflict, OnConflictResolved);
        _connections.Connect(_loginEventBus.ResolveCollision, OnCollisionResolved);
        _connections.Connect(_loginEventBus.ShowMultiLoginConfirmationPopup, OnShowMultiLoginConfirmationPopup);
        _connections.Connect(questions.MultiLoginConflict, ResolveConflict);
        _connections.Connect(questions.MultiLoginCollision, ResolveCollision);
    }

    private void AddCredential(LoginService service)
    {
        // Set before the request, so that a pause during Facebook's page is already covered. Both
        // callbacks clear it.
        _isLoggingWithFacebook = service is Facebook;
        _backend.AddCredential(service).AddFulfilled(OnCredentialAdded).AddFailed(ShowMultiLoginErrorPopup);
    }

    private void OnCredentialAdded(LoginService service)
    {
        _isLoggingWithFacebook = false;
        UpdateLastLoginInfo([service]);
        SocialManager.Instance.GetEventBus<MessageCenterEventBus>().UpdateFacebookMail.Invoke();
    }

    /// <summary>A link that broke off between two accounts leaves a village on the screen that has no session.</summary>
    private void ShowMultiLoginErrorPopup(BackendError error)
    {
        _isLoggingWithFacebook = false;
        // The running attempt will end in a session or in an error of its own, so this one would
        // only get in its way.
        if (_isReloggingIn && !_gameServer.IsConnected)
        {
            return;
        }

        HideReconnecting();
        if (_loginModel.IsConnected())
        {
            ScreenGate.Insist(Show);
        }
        else
        {
            // No battle comes to its end without one.
            Show();
        }

        void Show() => NetworkUtil.ShowError(error, () =>
        {
            // Looked up when the action runs, as a session may have come since the error appeared.
            // Only without one is the restart needed.
            if (!_loginModel.IsConnected())
            {
                Startup.DoRebootstrap();
            }
        });
    }

    private void ResolveConflict(ConflictArgs args)
    {
        // Facebook has answered. Now it is the player who may take his time, also away from the game.
        _isLoggingWithFacebook = false;
        _conflictArgs = args;
        var own = ApplicationFacade.GetService<IAccountInformation>()!.AccountId();
        var request = new CommonStorageReadRequest { KeyId = MultiLoginCommonStorageKey, AccountIds = [own, args.OtherAccountId] };
        // The path to the popup has two lookups, first the stored level and key, then the names in
        // FindNames. If the first fails, the error's action cancels the conflict, so that the args
        // don't stay unanswered.
        _backend.GetAccountsInfo(request)
            .AddFulfilled(response => FindNames(response.Store ?? [], args))
            .AddFailed(error => NetworkUtil.ShowError(error, () => args.Resolve(ConflictResolution.Cancel)));
    }

    /// <summary>
    /// An account without a name is missing from the result or has an empty one; Describe then puts
    /// the fallback text. The popup is opened through ScreenGate, not straight from the answer.
    /// </summary>
    private void FindNames(List<CommonStorageStore> stores, ConflictArgs args) => SocialManager.Instance.GetManager<GamerIdManager>().GetGamerIds(
        [.. stores.Select(static store => store.OwnerAccountId)],
        names => ScreenGate.Insist(() =>
            ShowMultiLoginSwitchPopup([.. stores.Select(store => Describe(store, names.GetValueOrDefault(store.OwnerAccountId)?.GamerId))], args)));

    private void ShowMultiLoginSwitchPopup(List<AccountDetails> accounts, ConflictArgs args)
    {
        if (!_multiLoginSwitchPopupHandler.IsAlive)
        {
            _multiLoginSwitchPopupHandler = LoginPopup.Open<CoreMultiLoginSwitchPopupHandler>();
            // Of the ways out the popup gets the first that isn't Cancel, because Cancel is open
            // to the player anyway.
            _multiLoginSwitchPopupHandler.SetInfo(
                ApplicationFacade.GetService<ISessionInformation>()!.CustomerId,
                accounts,
                args.AvailableResolutions.FirstOrDefault(static way => way != ConflictResolution.Cancel));
        }
    }

    /// <summary>
    /// A store without content gives level 0 and an empty key. The level goes through Convert
    /// because the stored value is an untyped object whose number type isn't fixed.
    /// </summary>
    private static AccountDetails Describe(CommonStorageStore store, string? name) => new(
        store.OwnerAccountId,
        Convert.ToInt64(store.Content?.GetValueOrDefault("lvl") ?? 0),
        store.Content?.GetValueOrDefault("ck") as string ?? "",
        string.IsNullOrEmpty(name) ? LocalizationManager.GetLocalizedValue("gamerid_fallback_name") : name);

    private void OnShowMultiLoginConfirmationPopup(bool show, MultiLoginConfirmationDisplayInfo? displayInfo)
    {
        // Hiding works with a null displayInfo and without an open popup, which OnConflictResolved
        // relies on. Showing needs the info.
        if (!show)
        {
            _multiLoginConfirmationPopupHandler?.Close();
            _multiLoginConfirmationPopupHandler = null;
        }
        else if (!_multiLoginConfirmationPopupHandler.IsAlive)
        {
            _multiLoginConfirmationPopupHandler = LoginPopup.Open<CoreMultiLoginConfirmationPopupHandler>();
            _multiLoginConfirmationPopupHandler.SetInfo(displayInfo!);
        }
    }

    private void OnConflictResolved(ConflictResolution resolution)
    {
        OnShowMultiLoginConfirmationPopup(false, null);
        _multiLoginSwitchPopupHandler?.Close();
        _multiLoginSwitchPopupHandler = null;
        // Anything but Cancel goes on to another session, so the notice is up before Resolve sets
        // that off. After Cancel nothing would come to take it down.
        if (resolution != ConflictResolution.Cancel)
        {
            ShowReconnecting();
        }

        _conflictArgs?.Resolve(resolution);
    }

    private void ResolveCollision(CollisionArgs args)
    {
        _collisionArgs = args;
        ScreenGate.Insist(() =>
        {
            // Checked inside the callback, when the popup is about to open, and not when the
            // question arrives.
            if (!_multiLoginCollisionPopupHandler.IsAlive)
            {
                _multiLoginCollisionPopupHandler = LoginPopup.Open<CoreMultiLoginCollisionPopupHandler>();
            }
        });
    }

    private void OnCollisionResolved(CollisionResolution resolution)
    {
        _multiLoginCollisionPopupHandler?.Close();
        _multiLoginCollisionPopupHandler = null;
        // Only a switch leads to a new session that the player has to wait for. As with a
        // conflict, the popup is closed and the notice shown before the args are resolved.
        if (resolution == CollisionResolution.SwitchAccount)
        {
            ShowReconnecting();
        }

        _collisionArgs?.Resolve(resolution);
    }

    // The questions of the login, and the player's answers.

    private void OnLoginMethodRequired(LoginMethodRequiredArgs args)
    {
        // Must come first: under automation SetLoginMethod answers at once, and it does so through
        // this field.
        _loginArgs = args;
        if (AutomationManager.IsEnabled)
        {
            SetLoginMethod(LoginType.Visitor);
        }
        else if (!_loginPopupHandler.IsAlive)
        {
            ShowLoginMethodPopup(args);
        }
    }

    private void ShowLoginMethodPopup(LoginMethodRequiredArgs args)
    {
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().BasicTutorialStep.Invoke(TutorialsModel.TutorialStepLoginPrompt);
        _loginPopupHandler = LoginPopup.Open<CoreMultiLoginPopupHandler>();
        foreach (var (type, identifier) in OfferedLogins.Where(login => args.AvailableServices.Any(service => service.Identifier == login.Identifier)))
        {
            _loginPopupHandler.Offer(type, GetDaysSinceLastLogin(identifier));
        }
    }

    /// <summary>
    /// Whole days, cut off: 47 hours give 1. A device clock that was set back three days would give
    /// -3, which is raised to 0. Null stands for a way never used here.
    /// </summary>
    private int? GetDaysSinceLastLogin(string identifier) =>
        _lastLoginInfo.TryGet<DateTimeOffset>(identifier, out var time) ? Math.Max(0, (int)(FrameTime.Provider.GetUtcNow() - time).TotalDays) : null;

    private void SetLoginMethod(LoginType type)
    {
        _loginPopupHandler?.Close();
        _loginPopupHandler = null;
        _isLoggingWithFacebook = type == LoginType.Facebook;
        // Expects a type from the table; for another one Find returns an empty tuple with a null
        // identifier.
        var identifier = Array.Find(OfferedLogins, login => login.Type == type).Identifier;
        _loginArgs?.SetLoginService(_credentialManager.GetLoginMethod(identifier));
    }

    private void CancelLoginMethod()
    {
        _isLoggingWithFacebook = false;
        // Null ends the question without a service.
        _loginArgs?.SetLoginService(null);
    }

    private void OnCoppaGate()
    {
        if (AutomationManager.IsEnabled)
        {
            // Takes the same path as a player's answer, so the law's state and the event are set
            // alike.
            CoppaSelectAge(LegislationState.Overage);
            return;
        }

        LoginPopup.Open<CoppaPopupHandler>().Show(CoppaPopupHandler.AgeQuestion.OfCountry());
    }

    /// <summary>
    /// The limit isn't needed: the popup asks by country, and CoppaSelectAge finds the law that the
    /// answer belongs to.
    /// </summary>
    private void OnGdprGate(int ageLimit) => OnCoppaGate();

    private void CoppaSelectAge(LegislationState state)
    {
        // Coppa gets the answer while it is unknown and applies in this country, Gdpr in other
        // cases. Where both ask, the first answer settles Coppa and the next one goes to Gdpr.
        CoppaGdprUtil.FindOpenQuestion().SetState(state);
        _loginEventBus.CoppaStatusChanged.Invoke();
    }

    private void OnTermsOfServiceGate(TermsOfServiceResult result)
    {
        if (AutomationManager.IsEnabled || ApplicationFacade.GetService<IConfiguration>()!.GetBoolean(LooksAroundKey, false))
        {
            AcceptLegalGate();
            return;
        }

        LoginPopup.Open<LegalGatePopupHandler>().ShowCoppaTextButton(ApplicationFacade.GetService<Coppa>()!.CurrentState);
    }

    private void AcceptLegalGate()
    {
        var terms = ApplicationFacade.GetService<TermsOfService>()!;
        // An address that is already set is kept; the localized one only fills a gap, and does so
        // before Agree.
        if (terms.CurrentUrl.Length == 0)
        {
            terms.CurrentUrl = LocalizationManager.GetLocalizedValue("global_legal_terms_url");
        }

        terms.Agree();
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().BasicTutorialStep.Invoke(TutorialsModel.TutorialStepLegalGateAccepted);
    }

    /// <summary>Shows the terms again when they or the privacy policy have changed. Who doesn't accept them is asked again at the next start.</summary>
    private void CheckLegalVersion()
    {
        var options = OrvaneConfig.LoadedConfig?.GeneralConfig;
        (string Key, int Version)[] texts =
            [("TermsOfServiceVersion", options?.TermsOfServiceVersion ?? 0), ("PrivacyPolicyVersion", options?.PrivacyPolicyVersion ?? 0)];
        // Connected before either branch, since the second invokes the event at once. The versions
        // are stored only when the event comes, so closing the game at the popup leaves the old
        // ones in place.
        _loginEventBus.LegalVersionChecked.ConnectOnce(() =>
        {
            Array.ForEach(texts, text => _lastLoginInfo.Set(text.Key, text.Version));
            _lastLoginInfo.SaveToDisk();
        });
        // With 3 stored and 4 loaded the popup opens; with 3 and 3 the event follows directly. On
        // a first start nothing is stored, which doesn't count as a change.
        if (Array.Exists(texts, text => _lastLoginInfo.TryGet<int>(text.Key, out var accepted) && accepted != text.Version))
        {
            LoginPopup.Open<LegalGatePopupHandler>();
        }
        else
        {
            _loginEventBus.LegalVersionChecked.Invoke();
        }
    }

    private void ShowTermsPopup() => OpenPage("global_legal_terms_url");

    private void ShowPrivacyPopup() => OpenPage("global_legal_privacy_url");

    private static void OpenPage(string key) => ApplicationFacade.GetResource<WebViewPopupPool>().Get().Show(LocalizationManager.GetLocalizedValue(key));

    // What follows when the session ends, and what ends it from this side.

    private void OnPirroDisconnect(object sender, DisconnectionException? exception)
    {
        // Done for all causes, account switches included: a post-login must not go on with a
        // session that has ended.
        _loginModel.SetDisconnected();
        _postLoginHandler.StopPostLogin();
        // The real reason may be wrapped in another exception. With no exception at all the cause
        // is null, which lands in the default case and leads to a new login.
        var cause = exception?.InnerException ?? exception;
        if (cause is DisconnectionInternalAccountSwitchException or DisconnectionManualAccountSwitchException)
        {
            // The switch goes on to its next session by itself, so the handler stays attached and
            // nothing is shown.
            return;
        }

        // This session is dealt with, and later reports about it are not wanted. OnLoginSuccess
        // attaches the handler again.
        _bootstrap.Disconnected -= OnPirroDisconnect;
        switch (cause)
        {
            // These ends were wished for, so neither an error nor a login follows from here.
            case DisconnectionManualException or DisconnectBootRetryException or AllCredentialRemovedException:
                break;
            case DisconnectionShutdownException:
                // Without a retry action, as a login would not help while the server is shut down.
                NetworkUtil.ShowError(new BackendError(ErrorType.DisconnectionShutdown, ""), retryAction: null);
                break;
            case DisconnectionBumpException:
                NetworkUtil.ShowError(new BackendError(ErrorType.DisconnectionBump, ""), Startup.DoRebootstrap);
                break;
            case DisconnectOnlineOptionsException:
                NetworkUtil.ShowError(new BackendError(ErrorType.DisconnectionOnlineOptionsRebootstrap, ""), Startup.DoRebootstrap);
                break;
            default:
                // The text reaches the player's error only when ReloginSoon has no pause left.
                ReloginSoon(new BackendError(ErrorType.DisconnectionSocket, "The server keeps ending the session."));
                break;
        }
    }

    /// <summary>A session that a link has opened meanwhile is taken over.</summary>
    private void DoReloginViaPopup()
    {
        _isLoggingWithFacebook = false;
        // Both must agree: a connection for which the model has no session yet still needs the
        // login.
        if (_gameServer.IsConnected && _loginModel.HasSession)
        {
            return;
        }

        ShowReconnecting();
        DoLogin();
    }

    /// <summary>During the boot the splash screen says it already.</summary>
    private static void ShowReconnecting()
    {
        if (PostLoginHandler.PlayerConnectedToGame)
        {
            // Must precede the next line, which counts on the notice being there.
            NetworkUtil.CreateReconnectIfRequired();
            NetworkUtil.Reconnect!.SetReconnectingText();
        }
    }

    private static void HideReconnecting()
    {
        if (NetworkUtil.Reconnect.IsAlive)
        {
            NetworkUtil.Reconnect.CloseReconnectPopup();
        }
    }

    private void OnApplicationPaused(bool paused)
    {
        if (paused)
        {
            _pauseTime = FrameTime.Provider.GetUtcNow();
            return;
        }

        // Exactly five minutes already count: away from 12:00 to 12:05 ends the session here, back
        // a second earlier keeps it. Ending it from this side starts the way back at once, without
        // waiting for a request to fail.
        if (FrameTime.Provider.GetUtcNow() - _pauseTime >= PirroDisconnectDelay && _gameServer.IsConnected)
        {
            _gameServer.Disconnect(new DisconnectionTimeOutException());
        }

        if (_isLoggingWithFacebook && !_gameServer.IsConnected)
        {
            // A player who leaves and returns again within the two seconds doesn't start a second
            // check.
            _facebookCheck ??= new RuntimeHook.TimedEvent(CheckFacebook, SecondsForFacebookToAnswer, firstInvoke: false);
        }
    }

    /// <summary>Facebook says nothing when the player simply comes back from its page.</summary>
    private void CheckFacebook()
    {
        _facebookCheck!.Dispose();
        _facebookCheck = null;
        // Connected means that Facebook did answer in time. Otherwise the waiting tasks are
        // cancelled, so that the login or the link comes to an end and the player can choose anew.
        if (ApplicationFacade.GetService<Facebook>() is { CredentialState: not CredentialState.Connected } facebook)
        {
            facebook.AuthenticationTask?.Cancel();
            facebook.LoginTask.Cancel();
            facebook.AddCredentialTask.Cancel();
        }
    }

    private void OnSessionDisconnected()
    {
        // When the model already knows of the end there is nothing left to disconnect.
        if (_loginModel.IsConnected())
        {
            _gameServer.Disconnect(new DisconnectSessionOverException("Session was killed on the server for being idle for too long."));
        }
    }

    /// <summary>
    /// Also answers DatabaseUpdated. The exception type matters, as OnPirroDisconnect picks the
    /// error with the restart by it, where another type might lead to a plain new login.
    /// </summary>
    private void OnRebootstrapRequired() =>
        _gameServer.Disconnect(new DisconnectOnlineOptionsException("Online Options Changed, rebootstrap required"));
}

/// <summary>The server has other options or content than the game plays with.</summary>
public sealed class DisconnectOnlineOptionsException(string message) : DisconnectionException(message);

/// <summary>The player begins the boot anew. Unlike a manual end of the session this is no wish to log in as somebody else.</summary>
public sealed class DisconnectBootRetryException(string message) : DisconnectionException(message);

/// <summary>The server has closed the session because nothing happened in it.</summary>
public sealed class DisconnectSessionOverException(string message) : DisconnectionException(message);
