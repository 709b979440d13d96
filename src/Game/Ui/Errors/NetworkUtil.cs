using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// What the game does about requests that fail or take long. What the server refused is only told; anything else is tried again.
/// </summary>
public static class NetworkUtil
{
    private const float WaitBeforeTelling = 1f;

    /// <summary>The popup of a boot; it goes with it.</summary>
    public static ReconnectionPopupHandler? Reconnect { get; private set; }

    private static bool IsConnected => ApplicationFacade.GetService<IGameServer>() is { IsConnected: true };

    /// <summary>A battle that the player has begun since is no place for it.</summary>
    public static void ShowError(BackendError backendError, Action? retryAction)
    {
        if (backendError.IsFromMenus)
        {
            ScreenGate.Insist(Show);
        }
        else
        {
            Show();
        }

        void Show() => ApplicationFacade.GetResource<ErrorPopupPool>().Show(backendError.ErrorType, retryAction);
    }

    /// <summary>Tries again when the player has closed the popup, or without any after the next login.</summary>
    /// <param name="whenDone">Is done in place of the new try when a deed turns out to have arrived, and the player's state has it.</param>
    public static void HandleErrorWithRetry(BackendError backendError, Action? retryAction, bool inBootstrap, Action? whenDone = null)
    {
        if (backendError.FindOut is { } findOut && retryAction is var retry)
        {
            retryAction = () => findOut(retry, whenDone);
        }

        if (IsConnected)
        {
            ShowError(backendError, ErrorModel.IsServerError(backendError.ErrorType) ? null : retryAction);
            return;
        }

        var login = ApplicationFacade.GetEventBus<LoginEventBus>();
        (inBootstrap ? login.LoginSuccess : login.PostLoginSuccess).ConnectOnce(retryAction);
    }

    /// <summary>For what the game can't do without: it is asked for again also when the server has refused it.</summary>
    public static void AskAgain(BackendError backendError, Action ask, bool inBootstrap = false)
    {
        if (IsConnected)
        {
            ShowError(backendError, ask);
        }
        else
        {
            HandleErrorWithRetry(backendError, ask, inBootstrap);
        }
    }

    /// <summary>
    /// Tells what the server refused; anything else is somebody else's to handle. A deed without an answer may have been done, though:
    /// the player's state tells, and is taken over.
    /// </summary>
    /// <param name="whenDone">Goes on after a deed that turns out to have arrived.</param>
    public static void HandleOnlyIfServerError(BackendError backendError, Action? retryAction, Action? whenDone = null)
    {
        if (ErrorModel.IsFromServer(backendError.ErrorType))
        {
            ShowError(backendError, retryAction);
        }
        else if (backendError.FindOut is { } findOut)
        {
            WhenConnected(() => findOut(null, whenDone));
        }
    }

    /// <summary>The same for a deed that somebody waits for, who learns what has become of it.</summary>
    /// <param name="retry">Does it after all, where the server has never heard of it.</param>
    public static void Settle(BackendError backendError, Question deed, Action retry)
    {
        if (ErrorModel.IsServerError(backendError.ErrorType))
        {
            ShowError(backendError, null);
            deed.End(Hindrance.Refused);
        }
        else if (backendError.FindOut is { } findOut)
        {
            // Whoever was cut off has been told so while he was waiting.
            Action again = IsConnected ? () => ShowError(backendError, retry) : retry;
            WhenConnected(() => findOut(again, deed.Agree));
        }
        else if (ErrorModel.IsFromServer(backendError.ErrorType))
        {
            AskAgain(backendError, retry);
        }
        else
        {
            deed.End(Hindrance.Lost);
        }
    }

    public static void HandleWithRetryWithServerError(BackendError backendError, Action? networkErrorAction, Action? retryAction)
    {
        if (ErrorModel.IsServerError(backendError.ErrorType))
        {
            ShowError(backendError, networkErrorAction);
        }
        else
        {
            HandleErrorWithRetry(backendError, retryAction, inBootstrap: false);
        }
    }

    /// <summary>Tells the player that the game is waiting, once a request has taken a second.</summary>
    public static void HandleNetworkWaitWithDelay<T, U>(Promise<T, U> promise)
    {
        var reminder = new RuntimeHook.TimedEvent(TellThatItTakesLong, WaitBeforeTelling, firstInvoke: false);
        promise.AddFulfilled(_ => EndWait(reminder));
        promise.AddFailed(_ => EndWait(reminder));
        promise.AddCancelled(() => EndWait(reminder));
    }

    public static void CreateReconnectIfRequired()
    {
        if (!Reconnect.IsAlive)
        {
            Reconnect = Templates.Get<ReconnectionPopupHandler>(nameof(ReconnectionPopupHandler))
                .Instantiate(ApplicationFacade.GetModel<KelvarNavigationModel>().ErrorPopupRoot, active: false);
        }

        Reconnect.Show();
    }

    private static void WhenConnected(Action action)
    {
        if (IsConnected)
        {
            action();
        }
        else
        {
            ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.ConnectOnce(action);
        }
    }

    /// <summary>During the boot the splash screen says it already.</summary>
    private static void TellThatItTakesLong()
    {
        if (IsConnected && PostLoginHandler.PlayerConnectedToGame)
        {
            CreateReconnectIfRequired();
            Reconnect!.SetProcessingText();
        }
    }

    private static void EndWait(RuntimeHook.TimedEvent reminder)
    {
        reminder.Dispose();
        if (IsConnected)
        {
            EndReconnect();
        }
    }

    /// <summary>Lets the player go on, if the popup held him up.</summary>
    public static void EndReconnect()
    {
        if (Reconnect.IsAlive)
        {
            // The event is throttled: fired now, it would swallow that of whoever is about to take in the answer.
            if (Reconnect.IsOpen)
            {
                RuntimeHook.ExecuteNextFrame(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke);
            }

            Reconnect.CloseReconnectPopup();
            ApplicationFacade.GetEventBus<LoginEventBus>().ReconnectionSuccess.Invoke();
        }
    }
}
