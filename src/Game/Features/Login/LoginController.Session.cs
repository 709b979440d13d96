using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>What follows when the session ends, and what ends it from this side.</content>
public sealed partial class LoginController
{
    /// <summary>The server has forgotten a session that was asleep for so long.</summary>
    private static readonly TimeSpan PirroDisconnectDelay = TimeSpan.FromMinutes(5);

    private const float SecondsForFacebookToAnswer = 2;

    private DateTimeOffset _pauseTime;
    private bool _isLoggingWithFacebook;
    private RuntimeHook.TimedEvent? _facebookCheck;

    private void OnPirroDisconnect(object sender, DisconnectionException? exception)
    {
        _loginModel.SetDisconnected();
        _postLoginHandler.StopPostLogin();
        var cause = exception?.InnerException ?? exception;
        if (cause is DisconnectionInternalAccountSwitchException or DisconnectionManualAccountSwitchException)
        {
            return;
        }

        _bootstrap.Disconnected -= OnPirroDisconnect;
        switch (cause)
        {
            case DisconnectionManualException or DisconnectBootRetryException or AllCredentialRemovedException:
                break;
            case DisconnectionShutdownException:
                NetworkUtil.ShowError(new BackendError(ErrorType.DisconnectionShutdown, ""), retryAction: null);
                break;
            case DisconnectionBumpException:
                NetworkUtil.ShowError(new BackendError(ErrorType.DisconnectionBump, ""), Startup.DoRebootstrap);
                break;
            case DisconnectOnlineOptionsException:
                NetworkUtil.ShowError(new BackendError(ErrorType.DisconnectionOnlineOptionsRebootstrap, ""), Startup.DoRebootstrap);
                break;
            default:
                // Others have yet to hear of the end: they would take the new session for the one that has ended.
                RuntimeHook.ExecuteNextFrame(DoReloginViaPopup);
                break;
        }
    }

    private void DoReloginViaPopup()
    {
        _isLoggingWithFacebook = false;
        if (_gameServer.IsConnected)
        {
            return;
        }

        // During the boot the splash screen says it already.
        if (PostLoginHandler.PlayerConnectedToGame)
        {
            NetworkUtil.CreateReconnectIfRequired();
            NetworkUtil.Reconnect!.SetReconnectingText();
        }

        DoLogin();
    }

    private void OnApplicationPaused(bool paused)
    {
        if (paused)
        {
            _pauseTime = FrameTime.Provider.GetUtcNow();
            return;
        }

        if (FrameTime.Provider.GetUtcNow() - _pauseTime >= PirroDisconnectDelay && _gameServer.IsConnected)
        {
            _gameServer.Disconnect(new DisconnectionTimeOutException());
        }

        if (_isLoggingWithFacebook && !_gameServer.IsConnected)
        {
            _facebookCheck ??= new RuntimeHook.TimedEvent(CheckFacebook, SecondsForFacebookToAnswer, firstInvoke: false);
        }
    }

    /// <summary>Facebook says nothing when the player simply comes back from its page.</summary>
    private void CheckFacebook()
    {
        _facebookCheck!.Dispose();
        _facebookCheck = null;
        if (ApplicationFacade.GetService<Facebook>() is { CredentialState: not CredentialState.Connected } facebook)
        {
            facebook.AuthenticationTask?.Cancel();
            facebook.LoginTask.Cancel();
            facebook.AddCredentialTask.Cancel();
        }
    }

    private void OnSessionDisconnected()
    {
        if (_loginModel.IsConnected())
        {
            _gameServer.Disconnect(new DisconnectSessionOverException("Session was killed on the server for being idle for too long."));
        }
    }

    private void OnRebootstrapRequired() =>
        _gameServer.Disconnect(new DisconnectOnlineOptionsException("Online Options Changed, rebootstrap required"));
}

/// <summary>The server has other options or content than the game plays with.</summary>
public sealed class DisconnectOnlineOptionsException(string message) : DisconnectionException(message);

/// <summary>The player begins the boot anew. Unlike a manual end of the session this is no wish to log in as somebody else.</summary>
public sealed class DisconnectBootRetryException(string message) : DisconnectionException(message);

/// <summary>The server has closed the session because nothing happened in it.</summary>
public sealed class DisconnectSessionOverException(string message) : DisconnectionException(message);
