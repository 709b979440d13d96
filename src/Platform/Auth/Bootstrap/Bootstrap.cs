using System.Collections;
using Kelvar.Engine;
using Ombrel.Support;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace OmbrelNet.Authentication;

/// <summary>
/// The whole way from a closed connection to a session that is ready for commands: the services' status, the law, the login
/// itself, and what has to be in order after it.
/// </summary>
[Service(typeof(Bootstrap))]
[Service(typeof(IBootstrap))]
public sealed class Bootstrap : Task, IBootstrap, IDisposable
{
    private readonly ICacheLibrary _cacheLibrary;
    private readonly IConnectivity _connectivity;
    private readonly IDeviceInformation _device;
    private readonly IGameServer _gameServer;
    private readonly ILoginPreferences _preferences;
    private readonly ISfcTokenController _tokenController;
    private readonly ISfcTokenUpdater _tokenUpdater;
    private readonly CredentialManager _credentialManager;
    private readonly LegislationCheck _legislation;
    private readonly Status _status;
    private readonly PostLoginTasks _postLoginSequence;
    private readonly ManifestFactory _manifestFactory;
    private readonly IFacebookPirro1Authenticator _facebook;
    private readonly IRequestDispatcherUpdater _dispatcherUpdater;
    private readonly IReflector _reflector;
    private Args _args;
    private bool _wasLastLoginCompleted = true;

    [Inject]
    public Bootstrap(
        ICacheLibrary cacheLibrary,
        IConnectivity connectivity,
        IDeviceInformation device,
        IGameServer gameServer,
        ILoginPreferences preferences,
        ISfcTokenController tokenController,
        ISfcTokenUpdater tokenUpdater,
        CredentialManager credentialManager,
        LegislationCheck legislation,
        Status status,
        PostLoginTasks postLoginSequence,
        ManifestFactory manifestFactory,
        IFacebookPirro1Authenticator facebook,
        IRequestDispatcherUpdater dispatcherUpdater,
        IReflector reflector)
    {
        _cacheLibrary = cacheLibrary;
        _connectivity = connectivity;
        _device = device;
        _gameServer = gameServer;
        _preferences = preferences;
        _tokenController = tokenController;
        _tokenUpdater = tokenUpdater;
        _credentialManager = credentialManager;
        _legislation = legislation;
        _status = status;
        _postLoginSequence = postLoginSequence;
        _manifestFactory = manifestFactory;
        _facebook = facebook;
        _dispatcherUpdater = dispatcherUpdater;
        _reflector = reflector;
        _gameServer.Disconnected += GameServerOnDisconnected;
    }

    /// <summary>A login went well, and everything that is reported after it is on its way.</summary>
    public event EventHandler? OnSuccessEvent;

    /// <summary>The account is known, and all that belongs to the login is done.</summary>
    public event EventHandler? OnPostLoginEvent;

    /// <summary>A session has ended that was through with its login.</summary>
    public event DisconnectHandler? Disconnected;

    /// <summary>The step that runs.</summary>
    public string CurrentProcess { get; private set; } = "";

    /// <summary>The fetch of the manifest, where the last login was asked for one.</summary>
    public Manifest? Manifest { get; private set; }

    public bool HasAccountChanged { get; private set; }

    public bool HasDeviceChanged { get; private set; }

    public ILoginService? GetCurrentLoginMethod() => _args.LoginMethod;

    /// <summary>0 when nobody has logged in yet.</summary>
    public long GetLastAccountId() => _preferences.GetLastAccountId();

    public void SetLoginService(LoginService? service) => _args.LoginMethod = service;

    /// <summary>Runs the whole login. It never fails towards the caller: the outcome stands on this task.</summary>
    public IEnumerator Run(Args args)
    {
        if (_connectivity.Pirro1 != ConnectivityState.Disconnected)
        {
            args.Callback?.Invoke(false);
            yield break;
        }

        _args = args;
        yield return Run();
        if (!Continue)
        {
            _gameServer.Disconnect(new DisconnectionException(Error));
        }

        Callback(Continue);
    }

    public override void Initialize()
    {
        base.Initialize();
        if (_args.Listener == null)
        {
            Error = new BootstrapListenerException("Listener must be set");
        }
        else
        {
            Manifest = _args.Manifest ? _manifestFactory.Create() : null;
            LoadPreferences();
        }
    }

    /// <summary>A sign-in that can't be read ends the run, which may be tried again.</summary>
    private void LoadPreferences()
    {
        try
        {
            _preferences.Initialize(_args.PreferenceNumber);
        }
        catch (UserErrorException error)
        {
            Error = new PreferencesException(error.Message, error);
        }
    }

    public IEnumerator ReconnectWithToken(string statusToken, TaskResult result)
    {
        if (_connectivity.Pirro1 == ConnectivityState.Disconnected || _args.LoginMethod is not { } method)
        {
            yield break;
        }

        _gameServer.Disconnect(new DisconnectionInternalAccountSwitchException());
        _tokenUpdater.Set(statusToken);
        yield return _status.Run();
        if (_status.Continue)
        {
            yield return method.LoginTask.Run();
            result.Error = method.LoginTask.Error;
        }
        else
        {
            result.Error = _status.Error;
        }
    }

    /// <summary>Cancels its steps too: whoever drives them may be gone, and what runs can't be run again.</summary>
    public override void Cancel()
    {
        base.Cancel();
        CancelServices();
        foreach (var method in _credentialManager.LoginMethods)
        {
            method.AuthenticationTask?.Cancel();
            method.LoginTask.Cancel();
        }
    }

    public void Dispose() => _gameServer.Disconnected -= GameServerOnDisconnected;

    private void Callback(bool success)
    {
        _args.Callback?.Invoke(success);
        if (success)
        {
            _legislation.Report();
            OnSuccessEvent?.Invoke(this, EventArgs.Empty);
        }
    }

    private void GameServerOnDisconnected(object sender, DisconnectionException? exception)
    {
        if (_args.LoginMethod is { } method)
        {
            method.AuthenticationTask?.Stop();
            method.AddCredentialTask.Stop();
            method.LoginTask.Stop();
        }

        if (!IsRunning)
        {
            Disconnected?.Invoke(this, exception);
            return;
        }

        CancelServices();
        Error = exception ?? new DisconnectionException("The session ended during the login.");
    }

    private void CancelServices()
    {
        _status.Cancel();
        Manifest?.Cancel();
        _postLoginSequence.Cancel();
    }

    // The choice of a way to log in, and the login itself.

    private IEnumerator Login()
    {
        var known = _credentialManager.GetPrimaryMethod();
        if (_args.LoginMethod is not { IsValid: true })
        {
            _args.LoginMethod = known == null ? null : _credentialManager.GetLoginMethod(known);
        }

        // Who has an account that can't be reached just now must not find himself in another one unasked.
        var hasLoggedIn = false;
        if (_args.LoginMethod == null && known == null)
        {
            yield return LogInAutomatically();
            hasLoggedIn = _args.LoginMethod != null;
        }

        if (_args.LoginMethod == null)
        {
            CurrentProcess = "Login method selection";
            Listener.OnLoginMethodRequired(new LoginMethodRequiredArgs(this, _credentialManager.GetAvailableLoginMethods()));
            yield return WaitForLoginMethod();
            CurrentProcess = "Login";
        }

        if (Continue && !hasLoggedIn)
        {
            var method = _args.LoginMethod!;
            yield return method.LoginTask.Run(_args.ThirdPartyIdentifierProvider, _args.AV2SessionId);
            yield return FallBack(method);
        }

        if (Continue)
        {
            TakeOver(_args.LoginMethod!);
        }
    }

    /// <summary>
    /// When it fails, the player chooses another way. Where there is none, he has to know of the failure, and the next start
    /// may try again.
    /// </summary>
    private IEnumerator LogInAutomatically()
    {
        if (_credentialManager.GetAutoLoginMethod() is not { } automatic)
        {
            yield break;
        }

        yield return automatic.LoginTask.Run(_args.ThirdPartyIdentifierProvider, _args.AV2SessionId);
        var isOnlyWay = _credentialManager.GetAvailableLoginMethods().Count == 1;
        if (automatic.LoginTask.Continue || isOnlyWay)
        {
            _args.LoginMethod = automatic;
        }

        if (automatic.LoginTask.Continue)
        {
            // Before the attempt is noted: a program that died between the two would no longer know its way in.
            _credentialManager.SetPrimaryMethod(automatic.Identifier);
        }

        if (automatic.LoginTask.Continue || !isOnlyWay)
        {
            _credentialManager.SetAutoLoginAttempted(automatic.Identifier);
        }
    }

    private IEnumerator WaitForLoginMethod()
    {
        while (Continue && _args.LoginMethod == null)
        {
            yield return null;
        }

        if (!Continue)
        {
            yield break;
        }

        if (!_args.LoginMethod!.IsValid)
        {
            Error = new BootstrapLoginMethodException("Please check that your login method is valid before using it");
        }
        else if (_credentialManager.GetLoginMethod(_args.LoginMethod.Identifier) == null)
        {
            Error = new BootstrapLoginMethodException("Please register your login method");
        }
    }

    /// <summary>A way that doesn't even get to the login is given up for the next one that leads to the account.</summary>
    private IEnumerator FallBack(LoginService failed)
    {
        if (!Continue || failed.LoginTask.Continue || failed.LoginTask.Retriable)
        {
            yield break;
        }

        if (_credentialManager.GetSecondaryMethods().Count == 0)
        {
            _credentialManager.ClearPrimaryMethodAndSecondaryCredentials();
            yield break;
        }

        _credentialManager.RemoveCredential(failed.Identifier);
        if (_credentialManager.GetLoginMethod(_credentialManager.GetPrimaryMethod()) is { } next)
        {
            _args.LoginMethod = next;
            yield return next.LoginTask.Run(_args.ThirdPartyIdentifierProvider, _args.AV2SessionId);
        }
    }

    private void TakeOver(LoginService method)
    {
        CopyTaskState(method.LoginTask);
        if (!Continue || method.LoginTask.LastResponse is not { } response)
        {
            return;
        }

        _credentialManager.SetPrimaryMethod(method.Identifier);
        HasAccountChanged = GetLastAccountId() != response.AccountId;

        // The server tells of the other device once, and what follows the login may fail.
        HasDeviceChanged = response.LastDeviceUid != _device.DeviceUid || (HasDeviceChanged && !_wasLastLoginCompleted);
        _wasLastLoginCompleted = false;
    }

    // The steps, each of which ends the run when it leaves an error behind.

    private IBootstrapListener Listener => _args.Listener!;

    protected override IEnumerator RunImpl()
    {
        if (Continue && !HardwareProfiler.DoesHaveEnoughSpace())
        {
            Error = new PreferencesInsufficientSpaceException();
        }

        var steps = new (string Name, Func<IEnumerator> Run)[]
        {
            ("PreLogin", PreLogin),
            ("PreLoginLegislation", PreLegislationCheck),
            ("TermsOfService", () => _legislation.AskTerms(Listener, SetFailure)),

            // Where it fails, only its own login does.
            ("InitFacebook", () => _facebook.InitializeAsync().Enumerator()),
            ("Login", Login),
            ("Token", WaitForToken),
            ("RequestManagerInitialization", PrepareWebServices),
            ("PostLoginLegislation", PostLegislationCheck),
            ("GetCredentials", GetCredentials),
            ("SecondaryCredentials", _credentialManager.LogSecondaryCredentials),
            ("PostLogin", () => RunTask(_postLoginSequence)),
        };
        foreach (var (name, run) in steps)
        {
            if (!Continue || DidLastPreferencesSaveFail())
            {
                yield break;
            }

            CurrentProcess = name;
            yield return run();
        }

        Succeed();
    }

    private void Succeed()
    {
        if (!Continue || _args.LoginMethod?.LoginTask.LastResponse is not { } response)
        {
            return;
        }

        _wasLastLoginCompleted = true;
        _preferences.SaveLastAccountId(response.AccountId);
        if (!DidLastPreferencesSaveFail())
        {
            OnPostLoginEvent?.Invoke(this, EventArgs.Empty);
        }
    }

    private IEnumerator RunTask(Task task)
    {
        yield return task.Run();
        CopyTaskState(task);
    }

    private IEnumerator PreLogin()
    {
        yield return RunTask(_status);
        if (Continue && Manifest != null)
        {
            yield return RunTask(Manifest);
        }
    }

    private IEnumerator PreLegislationCheck()
    {
        yield return _legislation.AskAge(Listener, SetFailure);
        _legislation.RememberAge();
    }

    private IEnumerator WaitForToken()
    {
        var result = new TaskResult<TokenResult>();
        yield return new TaskEnumerator<TokenResult>(_tokenController.WaitForTokenAsync(), result);
        if (result.Error != null)
        {
            SetFailure(result.Error is OperationCanceledException ? new TaskTimeoutException(typeof(ISfcTokenController), result.Error) : result.Error);
        }
        else if (result.Result.ThirdPartyBumped)
        {
            SetFailure(new DisconnectionThirdPartyException(_args.LoginMethod?.Identifier));
        }
    }

    private IEnumerator PrepareWebServices()
    {
        if (HasAccountChanged || HasDeviceChanged)
        {
            _cacheLibrary.Purge(CachePurge.Disk);
        }

        var result = new TaskResult();
        yield return new TaskEnumerator(InitializeDispatcher(), result);
        if (result.Error is { } error)
        {
            SetFailure(error is OperationCanceledException ? new TaskCanceledException("The request manager registration was canceled.") : error);
        }
    }

    private async System.Threading.Tasks.Task InitializeDispatcher()
    {
        await _dispatcherUpdater.InitializeWithRequestManagerPoolAsync(_reflector);
        await _dispatcherUpdater.InitializeSubscriberAsync();
    }

    private IEnumerator PostLegislationCheck()
    {
        _legislation.CompareWithServer(Listener, _args.LoginMethod!.LoginTask.LastResponse!, HasAccountChanged);
        yield return _legislation.AskAge(Listener, SetFailure);
    }

    private IEnumerator GetCredentials()
    {
        yield return _credentialManager.GetCredentials();
        var request = _credentialManager.LastGetCredentials!;
        if (request.IsCancelled)
        {
            SetFailure(new TaskCanceledException("The get credentials request was canceled."));
        }
        else if (request.IsError)
        {
            SetFailure(request.Error!);
        }
        else if (request.Response == null)
        {
            SetFailure(new RequestException(request, "The server did not tell the account's credentials."));
        }
    }

    private bool DidLastPreferencesSaveFail()
    {
        if (_preferences.LastSaveError is { } error)
        {
            SetFailure(error);
        }

        return IsError;
    }

    /// <summary>The first failure is the one that explains the others.</summary>
    private void SetFailure(Exception error)
    {
        if (!IsError)
        {
            Error = error;
        }
    }

    /// <summary>What one login is to do, and who answers its questions.</summary>
    public struct Args
    {
        /// <summary>None lets the login choose.</summary>
        public LoginService? LoginMethod;

        /// <summary>Whether to fetch the list of the downloadable files before the login.</summary>
        public bool Manifest;
        public Action<bool>? Callback;

        /// <summary>Which file of preferences holds this player's logins; the common one up to 1.</summary>
        public int PreferenceNumber;

        public IBootstrapListener? Listener;

        public LoginThirdPartyIdentifierProvider? ThirdPartyIdentifierProvider;

        /// <summary>The session of the analytics, which the server is told.</summary>
        public Guid? AV2SessionId;
    }
}
