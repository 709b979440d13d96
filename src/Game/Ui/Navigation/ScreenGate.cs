using System.Collections;
using Kelvar.Battle;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Decides when the screen may change that the player is looking at. Whatever comes unasked, such as a link, a notice or an offer, goes
/// through here; where it isn't let in, its badge has to do.
/// </summary>
public static class ScreenGate
{
    private static KelvarNavigationModel Screen => ApplicationFacade.GetModel<KelvarNavigationModel>();

    /// <summary>Whether nothing is on its way, neither to the screen nor from the server.</summary>
    public static bool IsAtRest => Screen.NavigationQueue.Count == 0 && !IsDeedOpen;

    /// <summary>Whether the server is deciding on something that the player has done, which may change whatever he asks for next.</summary>
    public static bool IsDeedOpen => ApplicationFacade.TryGetManager<IBackend>(out var backend) && backend is OmbrelBackend { OpenDeeds: > 0 };

    /// <summary>Whether it is still to be learned if something is done that the player may take for failed.</summary>
    public static bool IsFindingOut => ApplicationFacade.TryGetManager<IBackend>(out var backend) && backend is OmbrelBackend { IsFindingOut: true };

    /// <summary>Belongs to the answer that is being taken: whether the player is asked something that he wasn't when he sent the command.</summary>
    public static Func<bool>? HasNewQuestion { get; private set; }

    /// <summary>A battle that isn't decided yet, also while it is still being prepared.</summary>
    public static bool IsFighting => ApplicationFacade.GetModel<BattleModel>().Ordered.IsHeld
        || (ApplicationFacade.TryGetManager<BattleManager>(out var battle) && !battle.InstanceData.IsOver);

    /// <summary>In the menus, or in the shop that a defeat has led to, and not in the middle of a show.</summary>
    private static bool AdmitsOutcomes => Screen.CurrentView is { AdmitsOutcomes: true }
        && (Screen.IsViewLoaded<MenuScenesView>() || Screen.CurrentView is ShopView)
        && !ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay;

    /// <summary>The same with nothing above the screen.</summary>
    private static bool IsUncovered => AdmitsOutcomes && IsOnTop(Screen.CurrentView);

    /// <summary>Whether the player can go wherever he likes: there is no lesson either.</summary>
    public static bool IsAtLeisure => IsUncovered && !Tutorials.IsTutorialActive();

    private static TutorialsModel Tutorials => ApplicationFacade.GetModel<TutorialsModel>();

    /// <summary>Shows what the player hasn't asked for, once he has what he has asked for. It belongs to the screen that he is on now.</summary>
    /// <param name="otherwise">Runs where it isn't let in, and when he has gone elsewhere meanwhile.</param>
    public static void Offer(Action show, Action? otherwise = null)
    {
        // What lies above it, such as a reward show, leads back to it.
        var place = Screen.ViewStack.FirstOrDefault(static view => view.AdmitsUnasked);
        WaitForRest(() => (IsAtLeisure && Screen.CurrentView == place ? show : otherwise)?.Invoke());
    }

    /// <summary>Shows what the player has gained by something that he has stopped waiting for. It leads back to wherever he is now, also to the shop.</summary>
    /// <param name="otherwise">Runs where it would close a question, or tear him out of something else, such as a lesson. One that leaves him free may wait for it.</param>
    public static void OfferGain(Action show, Action otherwise) =>
        WaitForRest(() => (IsAtLeisure || (IsUncovered && Tutorials.LetsPlayerFindHisWay()) ? show : otherwise)());

    /// <summary>Tells what has become of something that the player did, over whatever he has opened in the menus since. In a battle or a show he is left alone.</summary>
    /// <param name="otherwise">Runs there.</param>
    public static void Report(Action show, Action otherwise)
    {
        RuntimeHook.StartRoutine(WaitForScreen());

        IEnumerator WaitForScreen()
        {
            while (Screen.NavigationQueue.Count > 0)
            {
                yield return null;
            }

            (AdmitsOutcomes ? show : otherwise)();
        }
    }

    /// <summary>Shows what can't be left out, such as a question that something waits for. In the middle of a battle it waits until the player is back in the menus.</summary>
    public static void Insist(Action show)
    {
        if (!IsFighting)
        {
            show();
            return;
        }

        RuntimeHook.StartRoutine(WaitForMenus());

        IEnumerator WaitForMenus()
        {
            while (IsFighting || !AdmitsOutcomes)
            {
                yield return null;
            }

            show();
        }
    }

    /// <summary>Remembers the screen on which the player asks for something that may take long.</summary>
    /// <returns>Tells whether he is still there.</returns>
    public static Func<bool> RememberPlace()
    {
        var place = Screen.CurrentView;
        return () => Screen.CurrentView == place;
    }

    /// <summary>Remembers what the player is being asked as he wants something that may take long.</summary>
    /// <returns>Tells whether he has been asked something else since, and has yet to answer that.</returns>
    public static Func<bool> RememberQuestions()
    {
        var known = ListQuestions().ToHashSet();
        return () => !known.IsSupersetOf(ListQuestions());

        static IEnumerable<IPopupHandler?> ListQuestions() => Screen.PopupStack.Select(static popup => popup.CurrentHandler).Concat(Screen.ComingPopups);
    }

    /// <summary>The same for a command. All that follows from its answer finds it in <see cref="HasNewQuestion"/>.</summary>
    public static void RememberQuestions<TPayload, TFailReason>(Promise<TPayload, TFailReason> command)
    {
        var hasNewQuestion = RememberQuestions();
        command.AddFulfilled(_ => HasNewQuestion = hasNewQuestion).AddSettled(() => HasNewQuestion = HasNewQuestion == hasNewQuestion ? null : HasNewQuestion);
    }

    /// <summary>Whether the player looks at the view: nothing lies above it, nor is anything on its way.</summary>
    /// <param name="popups">Those that may lie there all the same.</param>
    public static bool IsOnTop(NavigationView? view, IReadOnlyCollection<IPopupHandler?>? popups = null) => view != null
        && Screen is { OutsideScreen: null, DownloadBundleView: null, NavigationQueue.Count: 0 } screen
        && screen.CurrentView == view
        && screen.PopupStack.All(popup => popups?.Contains(popup.CurrentHandler) == true)
        && screen.LoadingView is not { GameObject.ActiveInHierarchy: true }
        && CorePopup.OpenCount == 0;

    private static void WaitForRest(Action goOn)
    {
        RuntimeHook.StartRoutine(Wait());

        IEnumerator Wait()
        {
            while (!IsAtRest)
            {
                yield return null;
            }

            goOn();
        }
    }

    /// <summary>Lets each of the views ask the player whether he wants to leave it, one after the other, until he declines.</summary>
    public static Question AskToLeave(IEnumerable<NavigationView> views) =>
        views.ToList().Aggregate(Question.Agreed(), static (before, next) => before.And(next.AskToLeave));
}
