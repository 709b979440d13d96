using System.Collections;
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
public sealed partial class Bootstrap : Task, IBootstrap, IDisposable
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
            _preferences.Initialize(_args.PreferenceNumber);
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

        _status.Cancel();
        Manifest?.Cancel();
        _postLoginSequence.Cancel();
        Error = exception ?? new DisconnectionException("The session ended during the login.");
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
