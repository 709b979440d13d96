using System.Collections;
using Kelvar.Battle;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Ends the program when its window is closed or the system asks it to. Where the player would lose something he is asked first, and the
/// server gets to know whatever he has done.
/// </summary>
public sealed class ClosingController : IController
{
    /// <summary>Seconds in which closing the window once more is a trembling finger, and no answer to the question.</summary>
    private const float Tremble = 1;

    /// <summary>Seconds after which whoever wants to go may go, whatever the game still waits for.</summary>
    private const float Patience = 20;

    /// <summary>Seconds that a silent server is given.</summary>
    private const float LastAnswers = 5;

    private readonly KelvarNavigationManager _navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
    private double? _askedAt;

    public ClosingController() => Stage.Current.CloseAsked = OnCloseAsked;

    private static bool AwaitsAnswers => PostLoginHandler.PlayerConnectedToGame
        && ApplicationFacade.GetService<IGameServer>() is { IsConnected: true }
        && ApplicationFacade.GetManager<IBackend>() is OmbrelBackend { OpenRequests: > 0 };

    /// <summary>The session is over, and the message about that would hide any question. Nothing can be saved any more either.</summary>
    private static bool IsCutOff => CorePopup.Topmost is ErrorPopupHandler && ApplicationFacade.GetService<IGameServer>() is not { IsConnected: true };

    /// <summary>He has paid for a battle, or is about to, and can be asked about it only when it is there.</summary>
    private bool IsBattleComing => _navigation.Model is { LoadingView.GameObject.ActiveInHierarchy: true }
        ? ApplicationFacade.HasManager<BattleManager>()
        : _navigation.Model.CurrentView is BattleInfoView && AwaitsAnswers;

    public void Update()
    {
    }

    public void Dispose() => Stage.Current.CloseAsked = null;

    private void OnCloseAsked()
    {
        if (IsCutOff)
        {
            Stage.Current.Quit();
            return;
        }

        if (_askedAt is { } askedAt)
        {
            var waited = FrameTime.RealtimeSinceStartup - askedAt;
            if (waited > Patience || (waited > Tremble && _navigation.Model.CurrentPopup != null))
            {
                Stage.Current.Quit();
            }

            return;
        }

        // A message would hide the question.
        (CorePopup.Topmost as ErrorPopupHandler)?.OnBackOut();
        _askedAt = FrameTime.RealtimeSinceStartup;
        RuntimeHook.StartRoutine(AskOnceBattleIsThere());
    }

    private IEnumerator AskOnceBattleIsThere()
    {
        while (IsBattleComing)
        {
            yield return null;
        }

        ScreenGate.AskToLeave(_navigation.Model.ViewStack)
            .Then(() => RuntimeHook.StartRoutine(QuitWhenAnswered()))
            .Otherwise(() => _askedAt = null);
    }

    private IEnumerator QuitWhenAnswered()
    {
        if (PostLoginHandler.PlayerConnectedToGame)
        {
            foreach (var view in _navigation.Model.ViewStack)
            {
                view.OnGameCloses();
            }

            // Those that were refused are still here.
            ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        }

        for (var waited = 0f; AwaitsAnswers && waited < LastAnswers; waited += FrameTime.UnscaledDeltaTime)
        {
            yield return null;
        }

        Stage.Current.Quit();
    }
}
