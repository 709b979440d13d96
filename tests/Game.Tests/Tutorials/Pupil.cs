using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Core;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Tutorials;

/// <summary>Does what the tutorials ask and no more: taps where the overlay points, finds the way where nothing does, reads on, fights the battles, and looks into the hatchery when it has opened.</summary>
internal sealed class Pupil(Tourist tourist)
{
    private const int MostActionsForAStep = 600;

    public static TutorialsModel Tutorials => ApplicationFacade.GetModel<TutorialsModel>();

    /// <summary>The ids of the steps whose overlay was followed, in their order.</summary>
    public List<string> Followed { get; } = [];

    /// <summary>Called with the id of a step that is on the screen, before it is followed.</summary>
    public Action<string>? AtStep { get; set; }

    /// <summary>Called before everything that the pupil does, and while he waits.</summary>
    public Action? Meanwhile { get; set; }

    private static string? StepId => Tutorials.GetCurrentTutorialStep()?.Id;

    /// <summary>Starts the game and waits for its first screen, whichever that is.</summary>
    public void Start()
    {
        tourist.Game.Start();
        tourist.Until(IsAtFirstScreen, "the first screen");
    }

    /// <summary>Goes on until no tutorial leads him any more.</summary>
    public void Learn()
    {
        var (step, actions) = (StepId, 0);
        while (Tutorials.IsTutorialDue() || Tourist.Screen.CurrentView is FtueView)
        {
            (step, actions) = (StepId, step == StepId ? actions + 1 : 0);
            Assert.True(actions < MostActionsForAStep, $"The player is stuck at the step {step}.");
            Meanwhile?.Invoke();
            Act();
            tourist.Pass(0.25f);
        }

        tourist.Settle();
    }

    /// <summary>Does the one thing that the screen asks for, if it asks for any.</summary>
    public void Act()
    {
        switch (Tourist.Screen.CurrentView)
        {
            case not null when CorePopup.OpenCount > 0:
            case not null when Tourist.Screen.CurrentPopup != null && Tutorials.GetCurrentTutorialStep()?.StepView != TutorialView.Popup:
                TapAny("button", "CloseBlock");
                break;
            case BattleInfoView when tourist.FindAll<BattleTeamSelection>() is [{ WhyNot: not null }]:
                tourist.Tap(tourist.FindAll<DragonSelection>()[^1].ButtonDatas.Select(static entry => entry.Button!).First(static card => !card.LockIcon.GameObject.Active));
                break;
            case not null when Tutorials.LetsPlayerFindHisWay() && tourist.FindAll(nameof(TutorialAdvice)).Count > 0:
                FindWay(Tutorials.GetCurrentTutorialStep()!);
                break;
            case BookOfDragonsView or RootExplorationView when Tutorials.LetsPlayerFindHisWay() && !Tutorials.IsInTutorialView():
                // Back from where he has wandered off to.
                if (tourist.FindAll("ZazAvadadBottomBar/home") is [var home, ..])
                {
                    tourist.TapAt(Inspection.MiddleOf(home.Transform));
                    break;
                }

                tourist.Tap("ZazAvadadBottomBar/leave");
                break;
            case FtueView when tourist.FindAll("FtueView/blocker").Count == 0 && StepId is { } step:
                Follow(step);
                break;
            case RewardSequenceView or DialogueView:
                tourist.TapAt(new Vector2(0, 700));
                break;
            case HomeView when !Tutorials.IsTutorialActive() && Tutorials.IsTutorialDue():
                TapAny("HomeView/nest");
                break;
            case ShopView:
                TapAny("ZazAvadadBottomBar/back");
                break;
            case BattleView when ApplicationFacade.TryGetManager<BattleManager>(out var battle):
                Battle(battle);
                break;
        }
    }

    /// <summary>The tap may take a while to lead on.</summary>
    private void FindWay(TutorialStepInfo step)
    {
        if (Followed.LastOrDefault() == step.Id || Begin(step.Id!))
        {
            tourist.TapAt(PlaceOf(step.ForcedFlowInfo!));
        }
    }

    private static Vector2 PlaceOf(TutorialForcedFlowInfo target)
    {
        var nodes = ApplicationFacade.GetModel<ExplorationModelV2>().CurrentExplorationNodeCoordinates;
        var origin = target.ExplorationNodeIndex < 0 ? Vector2.Zero : (nodes![target.ExplorationNodeIndex] - new Vector2(0.5f)) * StageSpace.Size;
        return origin + new Vector2(target.DarkHoleOffsetX, target.DarkHoleOffsetY);
    }

    /// <returns>False when the game has been closed at this step.</returns>
    private bool Begin(string step)
    {
        var game = tourist.Game;
        AtStep?.Invoke(step);
        if (tourist.Game != game)
        {
            return false;
        }

        if (Followed.LastOrDefault() != step)
        {
            Followed.Add(step);
        }

        return true;
    }

    private void Follow(string step)
    {
        if (!Begin(step))
        {
            return;
        }

        if (tourist.FindAll<TutorialBattleDarkHole>() is [var mask])
        {
            new Fight(tourist).Move(TutorialBattleDarkHole.FindMove(mask.Tiles)!.Value);
        }
        else if (tourist.FindAll("FtueView/opening") is [var hole])
        {
            // At its very edge, which is as good as its middle.
            tourist.TapAt(Inspection.MiddleOf(hole.Transform) + new Vector2((hole.Transform.Size.X / 2) - 8, 0));
        }
        else if (Tutorials.GetCurrentTutorialStep()!.EndTrigger!.Type == TutorialEndTriggerType.GridAction)
        {
            Battle(ApplicationFacade.GetManager<BattleManager>());
        }
        else
        {
            tourist.TapAt(Vector2.Zero);
        }
    }

    private void Battle(BattleManager battle)
    {
        if (battle.InstanceData.IsOver)
        {
            if (tourist.FindAll("giveUp").Exists(tourist.IsWithinReach))
            {
                TryAgain();
                return;
            }

            TapAny("collect", "continue");
        }
        else if (battle is { Interactable: true, Stage: not null })
        {
            var fight = new Fight(tourist);
            fight.Move(fight.FindMove());
        }
    }

    /// <summary>A lost battle of the first lesson starts the game again, if the services can be reached.</summary>
    private void TryAgain()
    {
        var game = TestGame.Application;
        tourist.Tap("giveUp");
        tourist.Until(
            () => tourist.FindAll<ErrorPopupHandler>().Exists(static error => error.IsOpen) || (Startup.AppIsBound && TestGame.Application != game && IsAtFirstScreen()),
            "the next try");
    }

    private static bool IsAtFirstScreen() => Tutorials.TutorialStatesObtained && Tourist.Screen.CurrentView != null && !SplashScreenView.IsShown;

    private void TapAny(params string[] names)
    {
        if (names.SelectMany(tourist.FindAll).FirstOrDefault(tourist.IsWithinReach) is { } button)
        {
            tourist.TapAt(Inspection.MiddleOf(button.Transform));
        }
    }
}
