/*
 * Leads out of a battle in three ways. Leave picks the next view by the type of battle, unless the
 * basic tutorial has a step that leads elsewhere. Abandon only reports the end and tears the
 * battle down, since the navigation is under way already. BreakOff waits for the battle to get its
 * stage, then raises its OnLeaveBattle, which BattleView answers by calling Leave, and tears it
 * down. Views are loaded through the navigation manager, and their promises are handed to
 * LoadingMonitorPromise.
 */
using System.Collections;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Takes the player from a battle back to where it was started.</summary>
internal static class BattleExit
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public static void Leave(BattleType type, bool isWon, bool loadHome)
    {
        // This comes before the detours of the tutorial, so a defeat never moves on to its next
        // view. Waiting a frame lets the caller finish first, as BattleView still has to clear the
        // model.
        if (!isWon && ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial())
        {
            // Its steps know only victories. The start of the game leads back to the last check point.
            RuntimeHook.ExecuteNextFrame(Startup.DoRebootstrap);
            return;
        }

        // A detour has started its own navigation, so the switch below mustn't load a second view
        // over it.
        if (SkipViewForTutorial())
        {
            return;
        }

        switch (type)
        {
            case BattleType.Exploration or BattleType.Alpha:
                LeaveMapBattle(isWon, loadHome);
                break;
            case BattleType.PvP:
                // The lock is set before the arena loads, and GoToArena takes it back if the
                // loading fails.
                ApplicationFacade.GetEventBus<ArenaEventBus>().SetArenaLockStateForRewardSequence.Invoke(true);
                GoToArena();
                break;
            case BattleType.DefenseTest:
                ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise.Invoke(ArenaView.OpenDefence());
                break;
            case BattleType.WorldAlpha:
                ApplicationFacade.GetEventBus<WorldAlphaEventBus>().LeaveAlphaBattle.Invoke();
                RaidDisplay.OpenTab();
                break;
            // A quest battle with loadHome set doesn't match here and falls to the default, which
            // opens the village.
            case BattleType.TieredQuest when !loadHome:
                LeaveQuestBattle();
                break;
            default:
                GoTo<HomeView>();
                break;
        }
    }

    /// <summary>Ends the battle of a player who is on his way elsewhere already.</summary>
    public static void Abandon(BattleType type, bool isWon)
    {
        // Types without a case have nobody to tell and need the teardown alone.
        switch (type)
        {
            case BattleType.Exploration or BattleType.Alpha:
                ApplicationFacade.GetEventBus<AppFlowEventBus>().BattleOver.Invoke(isWon);
                break;
            case BattleType.WorldAlpha:
                ApplicationFacade.GetEventBus<WorldAlphaEventBus>().LeaveAlphaBattle.Invoke();
                break;
        }

        ApplicationFacade.GetEventBus<BattleEventBus>().TeardownBattle.Invoke();
    }

    /// <summary>Leaves a battle that can't go on. One that is still loading is left as soon as it has a screen to leave.</summary>
    /// <param name="whenLeft">What to do then, such as telling the reason.</param>
    public static void BreakOff(bool loadHome, Action? whenLeft = null)
    {
        // Without a registered battle nothing happens at all, and whenLeft isn't called either.
        if (ApplicationFacade.TryGetManager<BattleManager>(out var battle))
        {
            RuntimeHook.StartRoutine(LeaveOnceLoaded());
        }

        IEnumerator LeaveOnceLoaded()
        {
            // Stage is null until BattleView.Initialize sets it. The wait also ends if the battle
            // disappears, or it would run on forever.
            while (IsRunning() && battle.Stage is null)
            {
                yield return null;
            }

            // The loop may have ended because the battle is gone. Then there is nothing to leave,
            // and whenLeft stays silent.
            if (IsRunning())
            {
                battle.EventBus.OnLeaveBattle.Invoke(loadHome);
                ApplicationFacade.GetEventBus<BattleEventBus>().TeardownBattle.Invoke();
                whenLeft?.Invoke();
            }
        }

        // Comparing with the battle found at the start keeps a newer one, begun during the wait,
        // from being ended in its place.
        bool IsRunning() => ApplicationFacade.TryGetManager<BattleManager>(out var current) && current == battle;
    }

    private static void GoToArena()
    {
        var loading = Navigation.LoadMenuViewsWith<ArenaView>(removeLoadScreen: true);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise.Invoke(loading);
        loading.AddFailed(static _ => ApplicationFacade.GetEventBus<ArenaEventBus>().SetArenaLockStateForRewardSequence.Invoke(false));
        // The view is sought only once loading is fulfilled, which is why it is taken to be there.
        loading.AddFulfilled(static _ => Navigation.Model.GetView<ArenaView>()!.ShowEndBattleSequence());
    }

    private static void LeaveMapBattle(bool isWon, bool loadHome)
    {
        ApplicationFacade.GetEventBus<AppFlowEventBus>().BattleOver.Invoke(isWon);
        if (loadHome)
        {
            GoTo<HomeView>();
        }
        else
        {
            ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
        }
    }

    private static void LeaveQuestBattle()
    {
        // The defeat is read from the battle model now, because BattleView clears that model as
        // soon as Leave returns.
        var lost = LostBattle.Remember(ApplicationFacade.GetModel<BattleModel>());
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        // Writing null as well removes a defeat that an earlier battle left here.
        quests.Lost = lost == null ? null : quests.CurrentQuestSetup;
        var loading = GoTo<TieredQuestView>();
        if (lost != null)
        {
            // The advice waits for the quest view, so it appears over that view and not over the
            // battle being left.
            loading.AddFulfilled(_ => DefeatAdvice.Offer(lost, TryQuestAgain));
        }
    }

    private static void TryQuestAgain()
    {
        // Both the line and the quest must still be known when the player accepts; otherwise the
        // offer does nothing.
        if (ApplicationFacade.GetModel<TieredQuestsModel>() is { ChosenLine: { } line, CurrentQuestSetup: { } battle })
        {
            ApplicationFacade.GetEventBus<TieredQuestsEventBus>().GoToQuestBattle.Invoke(line, battle.TierId, battle.CompletionId);
        }
    }

    /// <summary>The first lesson goes on with the dragon that is to be trained, at the draws, or in the village.</summary>
    private static bool SkipViewForTutorial()
    {
        var tutorials = ApplicationFacade.GetModel<TutorialsModel>();
        // Without a pupil there is no dragon to open, so these two steps fall through to the
        // ordinary way out.
        if ((IsAt(TutorialsModel.TutorialStepObtainStoryDragon) || IsAt(TutorialsModel.TutorialStepTapTrain1)) && tutorials.PupilUid is { } pupil)
        {
            ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(pupil, false);
            return true;
        }

        if (IsAt(TutorialsModel.TutorialStepObtainDraftToken))
        {
            GoTo<ShopGachaView>();
            return true;
        }

        if (IsAt(TutorialsModel.TutorialStepThruskIntroAnimation))
        {
            GoTo<HomeView>();
            return true;
        }

        return false;

        bool IsAt(string step) => tutorials.IsAtStep(TutorialsModel.BasicTutorialId, step);
    }

    /// <summary>
    /// The promise is returned so that a caller can add what is to happen after loading, as
    /// LeaveQuestBattle does.
    /// </summary>
    private static AggregatePromise GoTo<TView>()
        where TView : NavigationView
    {
        var loading = Navigation.LoadMenuViewsWith<TView>(removeLoadScreen: true);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise.Invoke(loading);
        return loading;
    }
}
