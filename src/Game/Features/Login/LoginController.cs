using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Logs the player in, answers what the login asks, and brings him back when the session ends.</summary>
public sealed partial class LoginController : IController
{
    private const string PreferencesKey = "LastLoginInfo.json";

    private readonly BusConnections _connections = new();
    private readonly LoginEventBus _loginEventBus = ApplicationFacade.GetEventBus<LoginEventBus>();
    private readonly LoginModel _loginModel = ApplicationFacade.GetModel<LoginModel>();
    private readonly Bootstrap _bootstrap = ApplicationFacade.GetService<Bootstrap>()!;
    private readonly CredentialManager _credentialManager = ApplicationFacade.GetService<CredentialManager>()!;
    private readonly IGameServer _gameServer = ApplicationFacade.GetService<IGameServer>()!;
    private readonly Preferences _lastLoginInfo = new(ApplicationFacade.GetService<IDirectoryManager>()!, PreferencesKey, encrypt: false);
    private readonly IBackend _backend = ApplicationFacade.GetManager<IBackend>();
    private readonly PostLoginHandler _postLoginHandler;

    public LoginController()
    {
        _postLoginHandler = new PostLoginHandler(OnPostLoginCompleted);
        var questions = ApplicationFacade.GetEventBus<BackendEventBus>();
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
        _bootstrap.Disconnected -= OnPirroDisconnect;
        RuntimeHook.OnApplicationPaused -= OnApplicationPaused;
    }

    private void DoLogin() => _backend.Login().AddFulfilled(OnLoginSuccess).AddFailed(OnLoginError);

    private void OnLoginSuccess(LoginResponse response)
    {
        _isLoggingWithFacebook = false;
        _loginModel.SetConnected(doingPostLogin: true);
        UpdateLastLoginInfo(_credentialManager.LoginMethods);
        GameSettings.Load();
        Stage.Current.TargetFrameRate = GameSettings.Settings.PowerSaverEnabled ? 30 : 60;
        _bootstrap.Disconnected -= OnPirroDisconnect;
        _bootstrap.Disconnected += OnPirroDisconnect;
        _loginEventBus.LoginSuccess.Invoke();
        _postLoginHandler.StartPostLogin();
    }

    private void OnPostLoginCompleted()
    {
        _loginModel.OnPostLoginDone();
        NetworkUtil.EndReconnect();
        _loginEventBus.PostLoginSuccess.Invoke();
    }

    private void OnLoginError(BackendError error)
    {
        _isLoggingWithFacebook = false;
        Log.Warning(error.Message);
        if (NetworkUtil.Reconnect.IsAlive)
        {
            NetworkUtil.Reconnect.CloseReconnectPopup();
        }

        NetworkUtil.ShowError(error, DoReloginViaPopup);
    }

    /// <summary>Remembers when each of the ways to log in was last good for this player.</summary>
    private void UpdateLastLoginInfo(IEnumerable<LoginService> services)
    {
        foreach (var service in services.Where(static service => service.CredentialState == CredentialState.Connected))
        {
            _lastLoginInfo.SetStructure(service.Identifier, FrameTime.Provider.GetUtcNow());
        }

        _lastLoginInfo.SaveToDisk();
    }
}
