/*
 * Plays the game's tutorials through a simulated player and checks that nobody gets stuck,
 * whatever he taps, closes, loses or is refused. The tourist drives the stage, the screens and the
 * server's world, while a pupil, got from TutorialWalks.Begin or made directly, takes the steps of
 * the lesson. A typical test lets the pupil act until a chosen moment, disturbs the game there and
 * checks what the player sees. Many then call Finish, which learns the rest and asserts that the
 * tutorial has been learned. Order matters around a restart: after one that doesn't arrive by
 * itself, the pupil has to be started again before he goes on.
 */
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Core;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using SkiaSharp;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Tutorials;

/// <summary>The tutorials in the hands of players who do not do as they are told. TUTORIAL_RESTARTS=all closes the game at every step, and TUTORIAL_SEED=2 lets them do other things.</summary>
public sealed class NobodyGetsStuckTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no two cases share a game, an
    /// account or a step that was reached. Dispose closes the game after each case, also after a
    /// failed one.
    /// </summary>
    private readonly Tourist _tourist = new(player: null);

    /// <summary>
    /// Each entry becomes one case of the theories that name this property as their member data. A
    /// lesson that is added here is thereby played with stray input and with restarts as well.
    /// </summary>
    public static TheoryData<string> Tutorials => [Lessons.Basic, Lessons.Hatchery, Lessons.Breeding, Lessons.Arena, Lessons.Guilds];

    public void Dispose() => _tourist.Dispose();

    [Theory]
    [MemberData(nameof(Tutorials))]
    public void Stray_taps_drags_and_the_back_key_lead_nowhere_else(string tutorial)
    {
        var (pupil, dice) = (TutorialWalks.Begin(_tourist, tutorial), Dice());
        // The mischief goes on beside the pupil's own steps. Finish passes in the end only if none
        // of it has led him away from the lesson for good.
        pupil.Meanwhile = () =>
        {
            // One time in twelve the back key is pressed as well. The question whether to quit
            // gets half a second to come up and must be gone again before the taps below, which
            // would otherwise land on it.
            if (dice.Next(12) == 0)
            {
                _tourist.Stage.Press(Key.Back);
                _tourist.Pass(0.5f);
                _tourist.Until(DeclineToQuit, "the question whether to quit to go");
            }

            // The check is repeated before each tap, since the tap before may have ended the part
            // in which the tutorial leads. From then on a stray tap could rightly open something.
            for (var taps = 0; taps < 3 && Pupil.Tutorials.IsLeading(); taps++)
            {
                // NextSingle gives 0 up to but not including 1, so the place lies within half a
                // stage on either side of the centre. For example 0.75 and 0.5 give a point a
                // quarter of the width beside the centre, at middle height.
                var place = new Vector2(dice.NextSingle() - 0.5f, dice.NextSingle() - 0.5f) * StageSpace.Size;
                // The first touch of a round is a drag over 200 units. The other two start and end
                // at the same place, which makes them taps.
                _tourist.Drag(place, place + new Vector2(0, taps == 0 ? 200 : 0), frames: 1);
            }
        };
        Finish(pupil, tutorial);

        // The key does nothing while the question is still coming up.
        bool DeclineToQuit()
        {
            // This is asked again and again, so a press that came too early is followed by another
            // one. If the back key has opened no question, the count is zero at the first look and
            // nothing is pressed.
            if (CorePopup.OpenCount > 0)
            {
                _tourist.Stage.Press(Key.Back);
            }

            return CorePopup.OpenCount == 0;
        }
    }

    [Theory]
    [MemberData(nameof(Tutorials))]
    public void A_game_that_is_closed_goes_on_from_a_check_point_and_gives_nothing_twice(string tutorial)
    {
        var (pupil, dice) = (TutorialWalks.Begin(_tourist, tutorial), Dice());
        var shown = TutorialsDatabase.Get().GetTutorialById(tutorial)!.TutorialSteps!.Where(step => step.StepType != TutorialStepType.HardCoded).Select(step => step.Id!);
        // Sorting by random keys shuffles the steps. Normally one of them is taken, and with
        // TUTORIAL_RESTARTS=all the whole set, since Take with the largest integer cuts nothing
        // off. The set is built here once, so the lazy query above isn't run again while steps are
        // removed.
        var closings = shown.OrderBy(_ => dice.Next()).Take(Environment.GetEnvironmentVariable("TUTORIAL_RESTARTS") == "all" ? int.MaxValue : 1).ToHashSet();
        pupil.AtStep = step =>
        {
            // Remove is true only the first time. A step that comes again after the game has gone
            // back to its check point therefore doesn't close the game again, which could
            // otherwise go on without end.
            if (closings.Remove(step))
            {
                // Next(2) is 0 or 1, so the game is opened again either at once or 30 hours later.
                // The restart doesn't wait for the arrival, because the lesson takes over at the
                // start, and the pupil has to be started anew for it.
                _tourist.Restart(TimeSpan.FromHours(dice.Next(2) * 30), arrives: false);
                pupil.Start();
            }
        };
        Finish(pupil, tutorial);

        // A duel that was broken off ends its tutorial.
        Assert.Empty(closings.Except(["ArenaBattleEnd"]));
    }

    /// <summary>Before the hand has come, and while it doesn't listen yet.</summary>
    [Theory]
    [InlineData(Lessons.Breeding, "TapBreedery", "TutorialShield", 290, 368, true)]
    [InlineData(Lessons.Hatchery, "TapNest", "FtueView/blocker", 305, 194, true)]
    [InlineData(Lessons.Hatchery, "TapNest", "FtueView/blocker", 305, 194, false)]
    public void A_click_on_what_a_step_is_about_to_ask_for_counts_unless_the_player_turns_to_another_window(string tutorial, string step, string cover, int x, int y, bool isFinished)
    {
        var (pupil, place) = (TutorialWalks.Begin(_tourist, tutorial), new Vector2(x, y));
        // The pupil acts only until the step is due and then keeps still, as otherwise he would do
        // himself what the click is to do. The wait ends when the cover lies there and what is
        // under the place has existed for more than 0.3 seconds.
        _tourist.Until(() =>
        {
            var isDue = Pupil.Tutorials.GetCurrentTutorialStep()?.Id == step;
            if (!isDue)
            {
                pupil.Act();
            }

            return isDue && _tourist.FindAll(cover).Count > 0 && TutorialCover.FindBelow(place)?.GetComponent<Widget>() is { Age: > 0.3 };
        });
        // Press and release are sent apart, with a frame between them, so that something can
        // happen to the pointer while the button is down.
        _tourist.MoveTo(place);
        _tourist.Stage.Hands.PressButton();
        _tourist.Stage.Run();
        // In the unfinished case the pointer gives up before the button is released. That press
        // must not count as a click, and the step has to stay for the pupil to follow.
        if (!isFinished)
        {
            _tourist.Stage.Stage.Pointer.GiveUp();
        }

        _tourist.Stage.Hands.ReleaseButton();
        if (isFinished)
        {
            _tourist.Until(() => Pupil.Tutorials.GetCurrentTutorialStep()?.Id != step, "the click to count");
        }
        else
        {
            // Nothing is expected to change here, so there is no condition to wait for. A second
            // is given in which a click that was wrongly counted would show its effect.
            _tourist.Pass(1);
        }

        Finish(pupil, tutorial);
        // The pupil notes the steps he has followed himself. If the click has counted, the step
        // was over before his turn and is missing from his list; if not, he had to follow it.
        Assert.Equal(isFinished, !pupil.Followed.Contains(step));
    }

    /// <summary>Others could win the battle before all steps have been shown that wait for its board, and nothing would lead on from there.</summary>
    [Fact]
    public void The_move_that_the_board_asks_for_counts_at_once_and_no_other_does()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Until(() =>
        {
            pupil.Act();
            return _tourist.FindAll<TutorialBattleDarkHole>().Count > 0;
        });
        _tourist.Stage.Run(frames: 2);

        var (fight, wanted) = (new Fight(_tourist), TutorialBattleDarkHole.FindMove(_tourist.FindAll<TutorialBattleDarkHole>()[0].Tiles)!.Value);
        // The fight's own choice must differ from the move that the board asks for. Were they the
        // same, the next lines would make the wanted move and prove nothing about refusing
        // another.
        Assert.NotEqual(wanted, fight.FindMove());
        fight.Move(fight.FindMove());
        // An empty list of commands shows that the other move never became part of the battle,
        // rather than being made and taken back.
        Assert.Empty(fight.Battle.Commands);

        fight.Move(wanted);

        _tourist.Until(() => Pupil.Tutorials.GetCurrentTutorialStep()?.Id == "LongMatch", "the first match to count");
    }

    [Fact]
    public void The_leader_of_the_first_battle_has_a_number_and_no_sign_that_nobody_has_explained()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        // The pupil acts before each look, so he goes on through the lesson until a plate belongs
        // to a leader whose turn is an ability. That is the one plate on which a sign for a
        // charged ability could appear.
        _tourist.Until(() =>
        {
            pupil.Act();
            return _tourist.FindAll<BattleEnemyUi>().Exists(static plate => plate is { Dragon.IsLeader: true, Turn.IsAbility: true });
        });

        _tourist.Pass(1);
        // The plain coin has to be there, too. Without this check a badge that is missing
        // altogether would also satisfy the line below.
        Assert.NotEmpty(_tourist.FindAll("turn/badge/coin/plain"));
        Assert.Empty(_tourist.FindAll("turn/badge/coin/charged"));
    }

    /// <summary>Whoever sees more matches of three do more would look for no others. And without an enemy left, the next lessons would have nobody to show anything on.</summary>
    [Fact]
    public void In_the_first_lesson_four_gems_do_far_more_than_three_and_an_ability_ends_the_wave()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        var health = new Dictionary<string, List<int>>();
        var numbers = new Dictionary<string, int>();
        pupil.AtStep = step =>
        {
            // TryAdd keeps the first sight of a step, before the player has done anything in it.
            // Stamina below zero is noted as zero, so a blow that is stronger than needed doesn't
            // make a loss look larger: an enemy who falls from 30 to -50 has lost 30.
            health.TryAdd(step, new Fight(_tourist).Enemies.ConvertAll(static enemy => Math.Max(enemy.Stamina, 0)));
            numbers.TryAdd(step, _tourist.FindAll<TurnBadge>().Count);
        };
        _tourist.Until(() =>
        {
            pupil.Act();
            return health.ContainsKey("OnYourOwn");
        });

        // Two numbers would differ by colours, of which nobody has heard yet.
        Assert.Equal(health["FirstMatch"][1], health["LongMatch"][1]);
        // The loss between two steps is what the match in the first of them has done. If a match
        // of three takes 100 from its target, the match of four has to take more than 180.
        Assert.True(GetLoss("LongMatch", "TapSpecialTile") > 1.8f * GetLoss("FirstMatch", "LongMatch"));
        Assert.True(health["TapSpecialTile"].TrueForAll(static left => left > 0));
        // When the ability's turn comes, exactly one enemy is still alive, so that one use of it
        // can end the wave. The check below then finds no fallen enemy at the later step.
        Assert.Single(health["TapAbility"], static left => left > 0);
        Assert.True(health["OnYourOwn"].TrueForAll(static left => left > 0));

        // Nobody wonders at numbers before he hears what they count.
        Assert.Equal((0, health["OnYourOwn"].Count), (numbers["FirstMatch"], numbers["OnYourOwn"]));

        // Enemies are paired by their place in the two lists, so both steps have to belong to the
        // same wave. The largest single loss counts: from 100, 100 and 100 to 100, 60 and 90 the
        // result is 40.
        int GetLoss(string from, string to) => health[from].Zip(health[to], static (before, after) => before - after).Max();
    }

    /// <summary>They are only cards, while two dragons stand on the field, one of whom might fight for the player.</summary>
    [Fact]
    public void The_player_s_dragons_stir_when_the_first_lesson_names_them()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Until(() =>
        {
            pupil.Act();
            return Pupil.Tutorials.GetCurrentTutorialStep()?.Id == TutorialsModel.TutorialStepLongMatch;
        });

        // All cards have to stir at the same moment: each needs some part whose scale lies between
        // 1.1 and 1.2. The wait is repeated, since a part that swells and shrinks is in that range
        // only for a while.
        _tourist.Until(() => _tourist.FindAll<BattleDragonUi>().TrueForAll(static card => card.GetComponentsInChildren<RectTransform>().Any(static part => part.LocalScale.X is > 1.1f and < 1.2f)));
    }

    [Fact]
    public void Taps_beside_what_a_lesson_points_at_open_nothing()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Hatchery);
        // The pupil acts only in the village, where he finds the way to the lesson. Once its own
        // view is open he keeps still, so that the nest stays untapped when the opening comes
        // within reach.
        _tourist.Until(() =>
        {
            if (Tourist.Screen.CurrentView is HomeView)
            {
                pupil.Act();
            }

            return _tourist.FindAll("FtueView/opening").Exists(_tourist.IsWithinReach);
        });
        _tourist.Pass(0.3f);

        // Each tap gets half a second to open something. Three of them also catch a second or
        // third tap that would be treated differently from the first.
        for (var taps = 0; taps < 3; taps++)
        {
            _tourist.TapAt(new Vector2(340, -938));
            _tourist.Pass(0.5f);
        }

        Assert.Equal("TapNest", Pupil.Tutorials.GetCurrentTutorialStep()?.Id);
        Finish(pupil, Lessons.Hatchery);
    }

    [Fact]
    public void A_lesson_begins_when_its_screen_has_slid_in_and_not_on_the_last_one()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Hatchery);
        Stage.Current.TakeStill = static () => SKImage.Create(new SKImageInfo(1, 1));
        // Notes whether the lesson's view was ever loaded while the slide was still running.
        // Without such a moment the check in the loop would never have been put to the test, and
        // the test would pass without meaning.
        var hasWaited = false;
        _tourist.Until(() =>
        {
            if (Tourist.Screen.CurrentView is HomeView)
            {
                pupil.Act();
            }

            // The slide begins anew at each look until the lesson's view is loaded, so it is
            // surely still under way at that moment. From then on it is left alone and can end,
            // after which the dialog may come.
            if (!Tourist.Screen.IsViewLoaded<FtueView>())
            {
                // The server's answer may take longer than the real slide.
                Tourist.Screen.ScreenFade!.Begin(from: new Vector2(0, -StageSpace.Size.Y));
            }

            var (isComing, isTold) = (Tourist.Screen.ScreenFade!.Glides, _tourist.FindAll<TutorialSmallDialog>().Count > 0);
            hasWaited |= isComing && Tourist.Screen.IsViewLoaded<FtueView>();
            Assert.False(isComing && isTold);
            return isTold;
        });

        Assert.True(hasWaited);
        Finish(pupil, Lessons.Hatchery);
    }

    [Fact]
    public void A_tap_whose_report_is_lost_with_the_server_is_passed_on_when_it_is_back()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Hatchery);
        _tourist.Until(() =>
        {
            if (Tourist.Screen.CurrentView is HomeView)
            {
                pupil.Act();
            }

            return _tourist.FindAll("FtueView/opening").Exists(_tourist.IsWithinReach);
        });

        // The services are stopped before the pupil taps, so the report of this tap finds no
        // server. The returned action starts them again, and the test calls it after a second
        // without a connection.
        var revive = _tourist.Game.KillServices();
        pupil.Act();
        _tourist.Pass(1);
        revive();
        // The pupil goes on acting while the connection returns, as a player would who taps again.
        // What counts is that the lesson leaves the step at the nest and doesn't wait for the lost
        // report.
        _tourist.Game.RunUntil(() =>
        {
            pupil.Act();
            return !Pupil.Tutorials.IsAtStep(Lessons.Hatchery, "TapNest");
        }, pace: 3);

        Finish(pupil, Lessons.Hatchery);
    }

    /// <summary>Such as while another program holds the file that the server wants to write.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_step_that_the_server_refuses_to_note_holds_nobody(int refusals)
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Hatchery);
        _tourist.World.Doorkeeper = command =>
        {
            // The count goes down with each report, also with one that is let through. With
            // refusals at 1, the first report finds 1 and is refused, and the second finds 0,
            // passes and leaves -1. A value below zero therefore means that a report has got
            // through after the refusals.
            if (command == "n.tutorial.next" && refusals-- > 0)
            {
                throw new CommandException("The player could not be saved.", CommandException.ServerError);
            }
        };
        _tourist.Until(() =>
        {
            // While the application isn't bound or the splash screen is shown, the game is
            // starting and has nothing the pupil could act on. The wait simply goes on until it is
            // ready.
            if (Startup.AppIsBound && !SplashScreenView.IsShown)
            {
                pupil.Act();
            }

            return refusals < 0;
        });

        Finish(pupil, Lessons.Hatchery);
    }

    /// <summary>At once, since nothing else can be done there meanwhile.</summary>
    [Theory]
    [InlineData(Lessons.Hatchery, "n.hatchery.speedup")]
    [InlineData(Lessons.Breeding, "n.breeding.build")]
    public void A_lesson_that_waits_for_what_the_server_has_refused_starts_again_at_its_last_check_point(string tutorial, string refused)
    {
        var pupil = TutorialWalks.Begin(_tourist, tutorial);
        // The application object is kept to recognise a restart, which puts another one in its
        // place. The second value counts the seconds in which the player has had nothing to answer
        // to.
        var (game, waited) = (TestGame.Application, 0f);
        RefuseOnce(refused);
        _tourist.Until(() =>
        {
            if (Startup.AppIsBound && !SplashScreenView.IsShown)
            {
                pupil.Act();
                // The time goes back to zero whenever the lesson's view or a popup is there, and
                // otherwise grows by the length of the frame. Ten seconds in a row without either
                // fail the test, though several shorter gaps may add up to more.
                waited = Tourist.Screen.CurrentView is FtueView || CorePopup.OpenCount > 0 ? 0 : waited + FrameTime.DeltaTime;
                Assert.True(waited < 10, "Nothing answers the player.");
            }

            // The object alone would be too early a sign, as the new game has yet to be bound and
            // to get the state of its tutorials. Only with the lesson's view open has it really
            // begun again.
            return Startup.AppIsBound && TestGame.Application != game && Pupil.Tutorials.TutorialStatesObtained && Tourist.Screen.CurrentView is FtueView;
        });

        Finish(pupil, tutorial);
    }

    /// <summary>
    /// The parts of this test build on each other: first the hand that comes late, then a tooltip
    /// that hides it, then the player who leaves the place, and last another dragon's care that
    /// looks like the place. Each part begins on the screen where the one before has ended.
    /// </summary>
    [Fact]
    public void A_hand_comes_only_to_who_looks_for_the_way_in_vain_and_who_has_left_is_brought_back()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        // The condition is looked at before the pupil acts, not after. He therefore stops as soon
        // as the advice is there and doesn't take the step that the player is meant to find by
        // himself.
        _tourist.Until(() =>
        {
            var isFree = _tourist.FindAll(nameof(TutorialAdvice)).Count > 0;
            if (!isFree)
            {
                pupil.Act();
            }

            return isFree;
        });
        Assert.False(IsHandThere());
        _tourist.Pass(10);
        Assert.True(IsHandThere());

        // It would shine above the dark around what he reads.
        DragonTooltips.Show(Tourist.Player.Dragons.AllDragons.First());
        _tourist.Pass(1);
        Assert.Empty(_tourist.FindAll(nameof(TutorialAdvice)));
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        _tourist.Pass(1);
        Assert.True(IsHandThere());

        _tourist.Tap("leave");
        _tourist.WaitFor<BookOfDragonsView>();
        _tourist.Settle();
        Assert.Empty(_tourist.FindAll(nameof(TutorialAdvice)));
        // The tap on the shop must not lead into the shop. Five seconds later the player is back
        // in the care of his dragon, where the lesson wants him.
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("ZazAvadadBottomBar/shop")[0].Transform));
        _tourist.Pass(5);
        Assert.IsType<NurturingView>(Tourist.Screen.CurrentView);

        // The care of another dragon looks like the place, too.
        var other = Tourist.Player.Dragons.AllDragons.First(static dragon => dragon.Tier > 0).Uid;
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(other, true);
        _tourist.Pass(3);
        _tourist.Stage.Press(Key.Back);
        _tourist.WaitFor<BookOfDragonsView>();
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("ZazAvadadBottomBar/shop")[0].Transform));
        _tourist.Pass(5);
        // After the detour over the other dragon the advice is there exactly once. A second one
        // left over from an earlier visit would fail here as well as a missing one.
        Assert.Single(_tourist.FindAll(nameof(TutorialAdvice)));

        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(other, true);
        _tourist.Pass(3);
        Assert.Empty(_tourist.FindAll(nameof(TutorialAdvice)));
        _tourist.Until(() => _tourist.FindAll(nameof(TutorialAdvice)).Count > 0, "the player to be brought back");

        Finish(pupil, Lessons.Basic);

        // Single fails the test unless exactly one dark hole is there. The question for the hand
        // is therefore asked only while the advice stands on the screen.
        bool IsHandThere() => _tourist.FindAll<TutorialDarkHole>().Single().VisibleArrow;
    }

    [Theory]
    [InlineData("n.nurturing.rank_up", TutorialsModel.TutorialStepTapTrain1)]
    [InlineData("n.shop.gacha", TutorialsModel.TutorialStepTapSingleDraft)]
    public void What_the_server_has_refused_a_player_who_finds_his_way_he_does_again(string refused, string step)
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        // The refusal is set up before the pupil takes his first step towards it. The application
        // is kept to show at the end that the same game has gone on, unlike in lessons that start
        // again after a refusal.
        var (game, isRefused) = (TestGame.Application, RefuseOnce(refused));

        _tourist.Until(() =>
        {
            pupil.Act();
            return isRefused();
        });
        // The step must still be the one whose command was refused. Had the lesson moved on, the
        // player would never get what the server hasn't given him.
        Assert.Equal(step, Pupil.Tutorials.GetCurrentTutorialStep()!.Id);

        Finish(pupil, Lessons.Basic);
        Assert.Same(game, TestGame.Application);
    }

    [Fact]
    public void Who_looks_into_the_shop_before_he_leaves_his_dragon_comes_back_to_it()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        // The pupil stops before he leaves the care of the dragon, which this step asks for. The
        // test leaves it by itself, with the shop in between, and expects the dialogue that
        // follows the leaving.
        _tourist.Until(() =>
        {
            var isTrained = Pupil.Tutorials.GetCurrentTutorialStep()?.Id == TutorialsModel.TutorialStepTapExitNurture1;
            if (!isTrained)
            {
                pupil.Act();
            }

            return isTrained;
        });

        _tourist.Tap("runes/more");
        _tourist.WaitFor<ShopView>();
        _tourist.Tap("ZazAvadadBottomBar/back");
        _tourist.WaitFor<NurturingView>();
        _tourist.Tap("ZazAvadadBottomBar/leave");
        _tourist.WaitFor<DialogueView>();
    }

    [Fact]
    public void Who_looks_through_the_shop_during_a_lesson_stays_there_until_he_closes_it()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Until(() =>
        {
            var isFree = _tourist.FindAll(nameof(TutorialAdvice)).Count > 0;
            if (!isFree)
            {
                pupil.Act();
            }

            return isFree;
        });
        _tourist.Tap("runes/more");
        _tourist.WaitFor<ShopView>();
        // Six drags with five seconds after each make half a minute of browsing, up and down in
        // turn. That leaves ample time for anything that would bring the player back against his
        // will.
        for (var looks = 0; looks < 6; looks++)
        {
            _tourist.Drag(new Vector2(0, -300), new Vector2(0, looks % 2 == 0 ? 200 : -800));
            _tourist.Pass(5);
        }

        Assert.IsType<ShopView>(Tourist.Screen.CurrentView);
        _tourist.Back();
        Assert.IsType<NurturingView>(Tourist.Screen.CurrentView);

        Finish(pupil, Lessons.Basic);
    }

    [Fact]
    public void Who_has_turned_to_an_empty_team_in_his_profile_fights_the_third_battle_with_his_dragons()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Until(() =>
        {
            var isFree = _tourist.FindAll(nameof(TutorialAdvice)).Count > 0;
            if (!isFree)
            {
                pupil.Act();
            }

            return isFree;
        });

        _tourist.Tap("ZazAvadadTopBar/experience/ring");
        _tourist.WaitFor<KelvarPlayerProfileView>();
        _tourist.Settle();
        _tourist.Tap("dots/team2");
        // The index counts from zero, so the dot of the second team gives 1. This choice stays in
        // force for the battles that follow, which is what Finish has to cope with.
        Assert.Equal(1, Tourist.Player.CurrentlySelectedTeamIndex);
        _tourist.Tap("ZazAvadadBottomBar/back");
        _tourist.WaitFor<NurturingView>();

        // On the map his level leads there, too, though the bars are held.
        _tourist.Until(() =>
        {
            var isOnMap = Tourist.Screen.CurrentView is RootExplorationView && _tourist.FindAll(nameof(TutorialAdvice)).Count > 0;
            if (!isOnMap)
            {
                pupil.Act();
            }

            return isOnMap;
        });
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("ZazAvadadTopBar/experience/ring")[0].Transform));
        _tourist.WaitFor<KelvarPlayerProfileView>();
        _tourist.Settle();
        _tourist.Tap("ZazAvadadBottomBar/back");
        _tourist.WaitFor<RootExplorationView>();

        // So do his counters tell what they count.
        foreach (var counter in (string[])["runes", "coins", "fish", "eggs"])
        {
            // The place is worked out once and tapped twice. The first tap has to bring the
            // tooltip and the second one to take it away, so that no tooltip is left open for the
            // next counter.
            var place = Inspection.MiddleOf(_tourist.FindAll($"ZazAvadadTopBar/{counter}")[0].Transform);
            _tourist.TapAt(place);
            _tourist.Pass(0.5f);
            Assert.True(Tourist.Screen.IsToolTipDisplayed(), $"Nothing is told about {counter}.");
            _tourist.TapAt(place);
            _tourist.Pass(0.5f);
            Assert.False(Tourist.Screen.IsToolTipDisplayed(), $"What is told about {counter} stays.");
        }

        Finish(pupil, Lessons.Basic);
    }

    [Theory]
    [InlineData(Lessons.Basic)]
    [InlineData(Lessons.Hatchery)]
    [InlineData(Lessons.Breeding)]
    [InlineData(Lessons.Arena)]
    public void The_whole_hand_is_in_sight_however_long_the_player_waits(string tutorial)
    {
        // Its outermost corner, from the tip of the finger.
        var cuff = new Vector3(112, -272, 0);
        var (pupil, hands) = (TutorialWalks.Begin(_tourist, tutorial), 0);
        pupil.AtStep = step =>
        {
            // The hand comes only after a while where the player is left to find his way, so each
            // step is left untouched for nine seconds before its hands are looked at.
            _tourist.Pass(9);
            foreach (var hole in _tourist.FindAll<TutorialDarkHole>().Where(static hole => hole.VisibleArrow))
            {
                hands++;
                Assert.False(_tourist.FindAll<TutorialSmallDialog>().Exists(bubble => bubble.Covers(hole.Hand)), $"The bubble of {step} lies on the hand.");
                var screen = Rect.FromCorners(-StageSpace.Size / 2, StageSpace.Size / 2);
                var hand = hole.GetComponentsInChildren<Picture>().Single(static picture => picture.Art?.Name == "tutorial/hand").Transform;
                // Three points are tested: two opposite corners of the hand's own area and the
                // cuff, which is carried from the picture's coordinates to those of the stage. The
                // cuff follows any turn or scale of the picture in this way.
                Assert.All([hole.Hand.Min, hole.Hand.Max, StageSpace.ToStage(hand.TransformPoint(cuff))], place => Assert.True(screen.Contains(place), $"The edge of the screen cuts the hand of {step} off."));
            }
        };

        Finish(pupil, tutorial);

        // The checks above run only for hands that are visible. The lower bound makes sure that at
        // least two were looked at, so a lesson without any hand can't pass.
        Assert.InRange(hands, 2, 20);
    }

    [Fact]
    public void A_tap_on_a_remark_that_leaves_the_player_free_only_takes_the_remark_away()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Until(() =>
        {
            var isThere = Pupil.Tutorials.GetCurrentTutorialStep()?.Id == "TapTrain1" && _tourist.FindAll("TutorialRemark/bubble").Count > 0;
            if (!isThere)
            {
                pupil.Act();
            }

            return isThere;
        });
        _tourist.Settle();
        // The view itself is kept, not its type. The comparison below thus also notices if the tap
        // has closed the screen and opened another of the same kind, and the null stands for no
        // popup.
        var place = Tourist.Screen.CurrentView;

        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("TutorialRemark/bubble")[0].Transform));
        _tourist.Settle();

        Assert.Equal((place, null, 0), (Tourist.Screen.CurrentView, Tourist.Screen.CurrentPopup, _tourist.FindAll("TutorialRemark/bubble").Count));
        Finish(pupil, Lessons.Basic);
    }

    [Theory]
    [InlineData(Lessons.Basic, "ColorWheel")]
    [InlineData(Lessons.Arena, TutorialsModel.TutorialStepFirstKill)]
    public void A_battle_can_be_paused_while_somebody_remarks_on_it(string tutorial, string step)
    {
        var pupil = TutorialWalks.Begin(_tourist, tutorial);
        LearnUntil(pupil, step);

        _tourist.Tap("hud/pause");
        _tourist.WaitForPopup<SettingsPopupHandler>();
        _tourist.Back();
        _tourist.Until(static () => Tourist.Screen.CurrentPopup == null, "the menu to close");
        // Besides the current popup, the count of open ones has to be back at zero. The lesson is
        // then finished to show that it still hears the player after the pause.
        Assert.Equal(0, CorePopup.OpenCount);

        Finish(pupil, tutorial);
    }

    [Fact]
    public void A_remark_in_a_battle_goes_once_the_player_has_followed_it_and_the_next_one_comes_with_his_move()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        LearnUntil(pupil, "OnYourOwn");
        _tourist.Pass(0.6f);
        Assert.NotEmpty(_tourist.FindAll("TutorialRemark/bubble"));

        // There is no wait between the tap and the check, so the remark has to go in answer to the
        // tap and not because its time is over. The player's own move then brings the next one.
        _tourist.Tap("plates/enemy");
        Assert.Empty(_tourist.FindAll("TutorialRemark/bubble"));

        var fight = new Fight(_tourist);
        fight.Move(fight.FindMove());
        _tourist.Until(() => _tourist.FindAll("TutorialRemark/bubble").Count > 0);
    }

    [Fact]
    public void The_back_key_leads_from_the_team_screen_of_a_lesson_to_the_map_where_it_goes_on()
    {
        var pupil = ReachThirdTeamScreen();
        _tourist.Back();
        Assert.IsType<RootExplorationView>(Tourist.Screen.CurrentView);
        Finish(pupil, Lessons.Basic);
    }

    [Fact]
    public void Who_sends_his_whole_team_away_before_the_third_battle_is_told_to_choose_somebody()
    {
        var pupil = ReachThirdTeamScreen();
        Assert.Empty(_tourist.FindAll("TeamPanel/dots"));
        var selection = _tourist.FindAll<BattleTeamSelection>().Single();
        // The team is read anew in each round, as each tap sends one member away. OfType passes
        // over the empty places, and the loop ends when no dragon is left.
        while (selection.Dragons.OfType<PlayerDragonData>().FirstOrDefault() is { } member)
        {
            _tourist.Tap(_tourist.FindAll<TeamPanel>().Single().GetCurrentlySelectedTeamButtonData().Find(place => place.DragonData?.PlayerDragon == member)!.Button!);
        }

        _tourist.Tap("ZazAvadadBottomBar/action");
        Assert.Equal("Your team is empty. Tap a dragon below!", _tourist.Read("FloatingNotification"));

        // Whoever is sent alone may lose, though not before he has heard the lesson, and has everybody with him at the next attempt.
        var members = 0;
        _tourist.Until(() =>
        {
            // The lesson about the colours must have been followed and the battle must take input.
            // Before that, a defeat would come earlier than the case this test is about. The
            // manager is asked for with Try, since on other screens there may be none.
            var isFighting = pupil.Followed.Contains("ColorWheel") && Tourist.Screen.CurrentView is BattleView && ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Interactable;
            if (!isFighting)
            {
                pupil.Act();
            }

            return isFighting;
        });
        // The defeat is announced on the event bus instead of being played out, so the outcome
        // doesn't depend on the board or on the strength of the dragon.
        ApplicationFacade.GetEventBus<BattleEventBus>().TeamDefeated.Invoke(false, 0);
        // Notes how many places are filled whenever exactly one team selection is on the screen,
        // and keeps the last count otherwise. After Finish it holds the team of the last selection
        // seen, in which all five have to be back.
        pupil.Meanwhile = () => members = _tourist.FindAll<BattleTeamSelection>() is [var next] ? next.Dragons.Count(static member => member != null) : members;
        Finish(pupil, Lessons.Basic);
        Assert.Equal(5, members);
    }

    [Fact]
    public void A_first_draw_whose_answer_is_lost_is_shown_all_the_same_and_not_paid_for_again()
    {
        // The cable stands between the game and the server. Its port has to be set before the
        // tutorial begins, as a connection that is already open would go past it.
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        // The command still reaches the server and only its answer is lost. The server has
        // therefore made the draw and taken the price, while the game knows nothing of it.
        cable.PullAt("n.shop.gacha", arrives: true);
        _tourist.Game.RunUntil(
            () =>
            {
                pupil.Act();
                return cable.IsPulled;
            },
            pace: 3);

        cable.PlugIn();
        _tourist.Game.RunUntil(static () => Tourist.Screen.CurrentView is RewardSequenceView, pace: 3);

        Finish(pupil, Lessons.Basic);
        // What is left of the runes tells how often the draw was paid for. A second payment after
        // the connection came back would show in this amount.
        Assert.Equal(100, Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    /// <summary>The answer that brought the level is lost, and what comes instead of it has only the level.</summary>
    [Fact]
    public void A_lesson_that_the_game_hasnt_heard_of_begins_once_the_connection_is_back()
    {
        _tourist.Arrive();
        _tourist.Restart(arrives: false, meanwhile: static player =>
        {
            DragonCare.MakeBaby(player.Rewards.GiveDragon("foatu_brinebell"));
            player.Lessons.Set(Lessons.Breeding, TutorialOverallState.NotStarted);
            // One point short of level 5, so that the next gain of experience reaches it. The rank
            // given to the dragon below brings that gain, and the answer that would tell of it is
            // the one that gets lost.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(5) - 1;
            player.Wallet[ResourceType.Fish] = 3000;
        });
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        _tourist.CareFor("foatu_brinebell");
        cable.PullAt("n.nurturing.rank_up", arrives: true);
        _tourist.Tap("action");
        _tourist.Tap("button");
        _tourist.Game.RunUntil(() => cable.IsPulled);
        cable.PlugIn();

        _tourist.Game.RunUntil(
            () =>
            {
                // Closes an error popup if one is open, by its first button that can be pressed,
                // and does nothing otherwise. The player would do the same, and the popup could
                // keep the lesson from beginning.
                _tourist.FindAll<ErrorPopupHandler>().Find(static popup => popup.IsOpen)?.GetComponentsInChildren<Button>().Find(static button => button.Interactable)?.Click.Invoke();
                return Pupil.Tutorials.IsTutorialDue();
            },
            pace: 20);
        Assert.Equal(Lessons.Breeding, Pupil.Tutorials.GetCurrentTutorialState()!.TutorialId);
    }

    /// <summary>Ten would cost the runes of ten, and who buys those runes there would leave with them and without his dragon.</summary>
    [Fact]
    public void The_first_lesson_offers_no_draws_but_its_own()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Until(() =>
        {
            pupil.Act();
            return Tourist.Screen.CurrentView is GachaView;
        });

        // The single draw has to be on the screen. Otherwise the missing button for several draws
        // could merely mean that the view isn't built yet.
        Assert.NotEmpty(_tourist.FindAll("GachaView/single"));
        Assert.Empty(_tourist.FindAll("GachaView/multiple"));
    }

    [Fact]
    public void A_player_who_is_taken_to_another_screen_is_brought_back()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Breeding);
        // The lesson's view is kept so that the one after the detour can be told from it. Finding
        // the same object again would only mean that the player hasn't been taken anywhere yet.
        var overlay = _tourist.WaitFor<FtueView>();

        ShopGachaView.Open();
        _tourist.Until(() => Startup.AppIsBound && Tourist.Screen.CurrentView is FtueView again && again != overlay && !SplashScreenView.IsShown);

        Finish(pupil, Lessons.Breeding);
    }

    [Fact]
    public void The_first_tutorial_finds_its_way_through_the_scenes_of_winter()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        // The days that pass bring the clock into a season with scenes of its own. The last check
        // looks for winter in the scene's name, so the test fails if the jump should ever miss
        // that season.
        _tourist.Restart(TimeSpan.FromDays(236), arrives: false);
        pupil.Start();

        Finish(pupil, Lessons.Basic);

        Assert.Contains("winter", Tourist.Screen.NurturingScene!.Scene.Name);
    }

    [Fact]
    public void A_lost_first_battle_begins_again_also_after_a_look_into_the_shop()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        var fight = new Fight(_tourist);
        var lost = fight.Battle;
        _tourist.Until(() =>
        {
            // This is the last moment before the player chooses for himself: the battle takes
            // input, the lesson's view is open, nothing blocks it and the step is the one for
            // choosing a target. The pupil stops here, since he would go on to win.
            var isLast = lost.Interactable && Tourist.Screen.CurrentView is FtueView && _tourist.FindAll("FtueView/blocker").Count == 0
                && Pupil.Tutorials.GetCurrentTutorialStep()?.Id == "ChooseTarget";
            if (!isLast)
            {
                pupil.Act();
            }

            return isLast;
        });

        // His best move would win.
        fight.Move(fight.FindPoorestMove());
        _tourist.Until(() => Pupil.Tutorials.IsAtStepOrAfter(Lessons.Basic, TutorialsModel.TutorialStepObtainStoryDragon));
        // The tutorial is already past the battle's steps while the battle itself still runs. The
        // defeat that follows therefore comes at a point from which the lesson has to go back.
        Assert.False(lost.InstanceData.IsOver);

        // Without runes the player can't pay to continue, so the button leads to an offer and from
        // there to the shop. Coming back from the shop shows the offer again, and only after
        // closing it does he give up.
        _tourist.Change(static player => player.Wallet[ResourceType.Rune] = 0);
        ApplicationFacade.GetEventBus<BattleEventBus>().TeamDefeated.Invoke(false, 0);
        _tourist.Tap("continue");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitFor<ShopView>();
        _tourist.Tap("ZazAvadadBottomBar/back");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("CloseBlock");
        _tourist.Tap("giveUp");

        // A battle manager other than the lost one is the sign that a new battle has begun. Step
        // index 0 then shows that the lesson starts from its very beginning and not from the step
        // that was reached.
        _tourist.Until(() => Startup.AppIsBound && ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle != lost && Tourist.Screen.CurrentView is FtueView);
        Assert.Equal(0, Pupil.Tutorials.GetCurrentTutorialStepIndex());
    }

    [Theory]
    [InlineData(0, TutorialsModel.TutorialStepTapTrain1)]
    [InlineData(1, "TapDailyDraw")]
    [InlineData(2, TutorialsModel.TutorialStepThruskIntroAnimation)]
    public void A_victory_stays_won_when_the_game_is_closed_over_its_reward(int node, string next)
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Until(() =>
        {
            pupil.Act();
            // Two things must hold together: the reward is on the screen, and the server's account
            // has this node as won. Looking at the account rules out closing the game over a
            // victory that only the player's side knows of.
            return Tourist.Screen.CurrentView is RewardSequenceView
                && _tourist.World.Accounts.Find(1)!.Player!.Exploration is { CurrentNodeState: NodeState.BattleWon } position && position.CurrentNodeIndex == node;
        });

        _tourist.Restart(arrives: false);
        pupil.Start();
        Assert.True(Pupil.Tutorials.IsAtStepOrAfter(Lessons.Basic, next));

        Finish(pupil, Lessons.Basic);
    }

    /// <summary>The first training, the first baby from a nest, and the first from a pair.</summary>
    [Theory]
    [InlineData(Lessons.Basic, "kitwi_marigust", 1)]
    [InlineData(Lessons.Hatchery, null, 0)]
    [InlineData(Lessons.Breeding, null, 0)]
    public void A_dragon_that_a_lesson_has_brought_up_stays_as_it_is_when_the_game_is_closed_at_once(string tutorial, string? kind, int tier)
    {
        var pupil = TutorialWalks.Begin(_tourist, tutorial);
        _tourist.Until(() =>
        {
            pupil.Act();
            return Find() != null;
        });
        // Both values are read from the server's account at the first sight of the dragon. After
        // the restart the same identity shows that he wasn't taken back, and the same fish that
        // nothing was refunded or paid twice.
        var (dragon, fish) = (Find()!.Uid, ReadFish());

        _tourist.Restart(arrives: false);
        pupil.Start();
        Assert.Equal((dragon, fish), (Find()?.Uid, ReadFish()));

        Finish(pupil, tutorial);
        Assert.Equal(dragon, Find()!.Uid);
        // Only the first lesson puts its dragon into a team, so for the others the left side is
        // true and the team isn't looked at.
        Assert.True(tutorial != Lessons.Basic || Tourist.Player.GetTeams()[0].Dragons.Exists(member => member.Uid == dragon));

        // Without a kind, each dragon's id is compared with itself, so the tier alone decides.
        // With one, both have to fit: for the first lesson a kitwi_marigust of tier 1.
        PlayerDragonData? Find() => _tourist.World.Accounts.Find(1)!.Player!.Game.Dragons.Find(dragon => dragon.Tier == tier && dragon.Id == (kind ?? dragon.Id));

        int ReadFish() => _tourist.World.Accounts.Find(1)!.Player!.Game.Resources.Single(static held => held.Type == ResourceType.Fish).Amount;
    }

    [Fact]
    public void A_dragon_that_a_check_point_has_taken_back_is_new_again_when_it_comes_again()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        // Draws once, goes back by a restart and draws again. The dragon of the first draw is gone
        // with the check point, so the second draw has to announce him as a first one, too.
        Draw();
        _tourist.Restart(arrives: false);
        pupil.Start();

        Draw();

        void Draw()
        {
            // Null means that the dragon hasn't been shown yet, which keeps the wait apart from
            // the answer false. Sequences of other dragons leave the value as it is.
            bool? isNew = null;
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().PlayDragonSequence.Connect((kind, _, _, isFirst) => isNew = kind.Id == "foasw_inkripple" ? isFirst : isNew);
            _tourist.Until(() =>
            {
                pupil.Act();
                return isNew != null;
            });
            Assert.True(isNew);
        }
    }

    /// <summary>It has no team screen from which he could turn back.</summary>
    [Fact]
    public void The_tap_that_closes_a_card_on_the_map_doesnt_begin_the_second_battle()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        var isClosed = false;
        pupil.AtStep = step =>
        {
            if (step == TutorialsModel.TutorialStepTapNode2 && !isClosed)
            {
                _tourist.Pass(1);
                // Sorted by height, the last entry is the topmost node and the entry at index 1
                // the second from below, which is the second battle. The card is opened at the top
                // one, away from the node that is tapped next.
                var upwards = _tourist.FindAll<ExplorationNodeUI>().OrderBy(static node => node.Transform.Position.Y).ToList();
                _tourist.TapAt(Inspection.MiddleOf(upwards[^1].GetComponentInChildren<NodeRewardIndicator>()!.Transform));
                _tourist.Until(Tourist.Screen.IsToolTipDisplayed);
                _tourist.Pass(1);
                _tourist.TapAt(Inspection.MiddleOf(upwards[1].Transform));
                _tourist.Pass(2);
                // Becomes true only if the card is gone and the map is still there. If the tap had
                // also begun the battle, this would stay false and the wait below would not end
                // well.
                isClosed = !Tourist.Screen.IsToolTipDisplayed() && Tourist.Screen.IsViewLoaded<RootExplorationView>();
            }
        };
        _tourist.Until(() =>
        {
            pupil.Act();
            return isClosed;
        });
        Assert.Equal(TutorialsModel.TutorialStepTapNode2, Pupil.Tutorials.GetCurrentTutorialStep()?.Id);
    }

    [Fact]
    public void A_newcomer_who_has_won_battles_in_another_order_finds_his_way_through_the_village()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        // Puts the account into a state that the usual order doesn't produce: the node at index 1
        // is already won, while the check point still stands at the first training. The lesson
        // then must not send the player to a battle that he has behind him.
        _tourist.Restart(
            meanwhile: player =>
            {
                (player.State.Exploration.CurrentNodeIndex, player.State.Exploration.CurrentNodeState) = (1, NodeState.BattleWon);
                DragonCare.MakeBaby(player.Rewards.GiveDragon("kitwi_marigust"));
                player.State.CheckPoint = CheckPoint.Of(player, new TutorialState { TutorialId = Lessons.Basic, CurrentStepId = "TapTrain1" }) with { Order = 0 };
            },
            arrives: false);
        pupil.Start();

        Finish(pupil, Lessons.Basic);

        Assert.DoesNotContain("TapNode2", pupil.Followed);
    }

    [Fact]
    public void A_tab_with_a_lock_says_what_comes_first_and_opens_nothing_else()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Restart(
            meanwhile: player =>
            {
                (player.State.Exploration.CurrentNodeIndex, player.State.Exploration.CurrentNodeState) = (2, NodeState.BattleWon);
                player.State.CheckPoint = CheckPoint.Of(player, new TutorialState { TutorialId = Lessons.Basic, CurrentStepId = "TapFishery" }) with { Order = 0 };
            },
            arrives: false);
        pupil.Start();
        // The pupil is started but doesn't act, so the step at the fishery stays open. The taps on
        // the locked tab come from the test alone.
        _tourist.Until(() => _tourist.FindAll("FtueView/opening").Exists(_tourist.IsWithinReach));
        _tourist.Pass(0.6f);
        for (var tap = 0; tap < 3; tap++)
        {
            _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("ZazAvadadBottomBar/roster")[0].Transform));
            _tourist.Pass(0.6f);
        }

        Assert.Equal("One moment! Oskar needs your help first.", _tourist.Read("FloatingNotification"));
        Assert.Equal("TapFishery", Pupil.Tutorials.GetCurrentTutorialStep()?.Id);
        Finish(pupil, Lessons.Basic);
    }

    /// <summary>He is told to look around, or to go on.</summary>
    [Theory]
    [InlineData("HomeView/play", true)]
    [InlineData("FtueView/bubble", false)]
    public void The_last_words_of_the_first_lesson_lead_nobody_where_he_did_not_want_to_go(string tapped, bool leaves)
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Restart(
            meanwhile: player =>
            {
                player.State.Exploration.CurrentNodeIndex = 3;
                player.State.CheckPoint = CheckPoint.Of(player, new TutorialState { TutorialId = Lessons.Basic, CurrentStepId = "TapFishery" }) with { Order = 0 };
            },
            arrives: false);
        pupil.Start();
        // The pupil stops when the last step is there, and the wait goes on until its dialog is
        // shown. He would otherwise tap the words away himself.
        _tourist.Until(() =>
        {
            var isThere = Pupil.Tutorials.GetCurrentTutorialStep()?.Id == "Farewell";
            if (!isThere)
            {
                pupil.Act();
            }

            return isThere && _tourist.FindAll<TutorialSmallDialog>().Count > 0;
        });
        _tourist.Pass(0.6f);
        // The place is worked out before the first tap, because the tapped thing may be gone
        // afterwards. The second tap then hits whatever has come to lie there, and this must not
        // lead the player anywhere else.
        var target = Inspection.MiddleOf(_tourist.FindAll(tapped)[0].Transform);

        // The second tap is that of somebody who isn't sure of the first.
        _tourist.TapAt(target);
        _tourist.Pass(0.7f);
        _tourist.TapAt(target);
        _tourist.Until(() => !Pupil.Tutorials.IsTutorialActive());
        _tourist.Settle();

        Assert.Equal(leaves, Tourist.Screen.IsViewLoaded<RootExplorationView>());
    }

    [Theory]
    [InlineData("TapReroll", "action", "First, tap where the hand points.")]
    [InlineData("ViewArena", "guild", "Guilds open at level 7. You are at level 6.")]
    public void A_bright_button_says_what_comes_first_while_a_lesson_asks_for_another_one_and_brings_the_hand(string shown, string tapped, string expected)
    {
        var (pupil, answers) = (TutorialWalks.Begin(_tourist, Lessons.Arena), new List<string>());
        pupil.AtStep = step =>
        {
            if (step == shown)
            {
                _tourist.Pass(1);
                Assert.Empty(_tourist.FindAll("TutorialHand"));
                _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll(tapped)[0].Transform));
                // Before the tap no hand is there, and right after it exactly one is. The hand is
                // thus the answer to the tap and hasn't come through waiting.
                Assert.Single(_tourist.FindAll("TutorialHand"));
                _tourist.Until(() => _tourist.FindAll<FloatingNotification>().Count > 0);
                var hand = Tourist.Screen.GetView<FtueView>()!.Pointing!.Hand;
                Assert.All(_tourist.FindAll<FloatingNotification>(), note => Assert.False(note.Place.Overlaps(hand), $"{note.Place} lies on the hand at {hand}."));
                answers.AddRange(_tourist.FindAll<FloatingNotification>().Select(static note => VillageGame.Read(note.GameObject)));
            }
        };
        pupil.Learn();

        // Expects exactly one note over the whole lesson. An empty list would mean that the step
        // never came, and a second entry that more than one note was shown.
        Assert.Equal([expected], answers);
    }

    /// <summary>The hand can only lie where they stand.</summary>
    [Fact]
    public void Words_that_a_hand_would_cover_stay_until_they_can_have_been_read_however_early_somebody_taps_beside_the_button()
    {
        var (pupil, wasThere) = (TutorialWalks.Begin(_tourist, Lessons.Arena), new List<(bool Words, bool Hand)>());
        pupil.AtStep = step =>
        {
            // The empty list lets this happen only at the first sight of the step. The early tap
            // is made in the middle of the stage, after 0.7 seconds, when nobody can have read the
            // words.
            if (step == "TapFight" && wasThere.Count == 0)
            {
                _tourist.Pass(0.7f);
                _tourist.TapAt(Vector2.Zero);
                _tourist.Pass(1);
                Note();
                _tourist.Pass(3);
                Note();
            }
        };
        pupil.Learn();

        // A second after the tap the words are still there without a hand, and three seconds later
        // they have changed places. At neither moment may both or none be on the screen.
        Assert.Equal([(true, false), (false, true)], wasThere);

        void Note() => wasThere.Add((_tourist.FindAll<Label>().Exists(static label => label.Text == Localization.Get("dial_arena_tapfight_1")), _tourist.FindAll("TutorialHand").Count > 0));
    }

    [Fact]
    public void A_player_who_cannot_fight_his_duel_is_free_and_keeps_what_he_gains_meanwhile()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Arena);
        // Spends the whole of the energy that duels cost, whatever the account holds, so the fight
        // can't be begun and the game has to offer energy instead.
        _tourist.Change(player => player.Energies.Spend(ResourceType.PvPEnergy, player.Wallet[ResourceType.PvPEnergy], ErrorType.BattleNotEnoughResources));
        _tourist.Until(() =>
        {
            pupil.Act();
            return Pupil.Tutorials.IsAtStepOrAfter(Lessons.Arena, TutorialsModel.TutorialStepFirstKill);
        });

        _tourist.Until(() => Tourist.Screen.CurrentPopup != null, "the offer of energy");
        // Another popup may follow when one is closed, so the loop settles before each look and
        // goes on until none is left.
        for (_tourist.Settle(); Tourist.Screen.CurrentPopup != null; _tourist.Settle())
        {
            _tourist.Tap("CloseBlock");
        }

        _tourist.Tap("leave");
        _tourist.WaitFor<ArenaView>();
        // The runes are set while the game is closed, after the lesson's last check point. Finding
        // 777 again below shows that going on with the lesson hasn't put the account back to what
        // it was then.
        _tourist.Restart(TimeSpan.FromDays(1), player => player.Wallet[ResourceType.Rune] = 777, arrives: false);
        pupil.Start();

        // His opponent has waited for him, and needs no matchmaker.
        var arena = ApplicationFacade.GetModel<ArenaModel>();
        _tourist.Until(() => arena.MatchmakingState == ArenaMatchmakingState.MatchmakingDone);
        Assert.False(arena.MatchmakerConnected);
        Assert.Equal(777, Tourist.Player.GetResourceAmount(ResourceType.Rune));
        Finish(pupil, Lessons.Arena);
    }

    [Fact]
    public void Who_is_sent_to_hatch_his_eggs_opens_the_hatchery_first()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Hatchery);
        _tourist.Change(player => player.Wallet[ResourceType.Egg] = 1);
        ShopGachaView.Open();
        _tourist.WaitFor<ShopGachaView>();

        // Asks for a way to grow and follows it from the shop. With the lesson still open the way
        // has to end in the village, and at the end the building no longer counts as newly
        // unlocked.
        WayToGrow.Find([])!.Go();
        _tourist.WaitFor<HomeView>();
        Finish(pupil, Lessons.Hatchery);
        Assert.False(Tourist.Player.BuildingsState.IsBuildingNewlyUnlocked(BuildingType.Hatchery));
    }

    [Fact]
    public void Who_is_sent_to_breed_by_a_task_opens_the_breeding_house_first()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Breeding);
        ShopGachaView.Open();
        _tourist.WaitFor<ShopGachaView>();

        MissionDestinations.GetGoToFeatureCallback(new DragonBreedMissionData(new() { RawVariables = ["1"] }))!();
        _tourist.WaitFor<HomeView>();
        Finish(pupil, Lessons.Breeding);
        Assert.False(Tourist.Player.BuildingsState.IsBuildingNewlyUnlocked(BuildingType.Breedery));
    }

    [Fact]
    public void A_lesson_stays_done_when_the_connection_breaks_with_its_last_report()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        Action? revive = null;
        // The steps are watched after each frame and not only between the pupil's actions. The
        // services are thus stopped in the very frame in which the last step begins, before its
        // report can be answered.
        _tourist.Stage.AfterFrame = () =>
        {
            if (revive == null && ApplicationFacade.TryGetModel<TutorialsModel>(out var tutorials) && tutorials.GetCurrentTutorialStep()?.Id == "DownloadPopup")
            {
                revive = _tourist.Game.KillServices();
            }
        };
        _tourist.Until(() =>
        {
            // Once the services are down the pupil does nothing more, so the lesson's end has to
            // be carried over by the game itself when the connection returns.
            if (revive == null)
            {
                pupil.Act();
            }

            return revive != null;
        });
        _tourist.Stage.Run(frames: 30);

        revive!();
        _tourist.Game.RunUntil(static () => ApplicationFacade.GetModel<LoginModel>().IsConnected(), pace: 3);
        _tourist.Pass(10);

        Assert.False(Pupil.Tutorials.IsInBasicTutorial());
    }

    [Fact]
    public void A_lesson_that_waits_for_the_player_keeps_no_other_waiting()
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            // Both lessons are made open at once, and the experience of level 5 is given along
            // with them, so the two wait for the same player.
            Array.ForEach([Lessons.Hatchery, Lessons.Breeding], tutorial => player.Lessons.Set(tutorial, TutorialOverallState.NotStarted));
            player.Wallet[ResourceType.Xp] = PlayerModel.GetXpForLevel(5);
        });
        var pupil = new Pupil(_tourist);
        pupil.Meanwhile = () =>
        {
            // Leaves the breeding house once its lesson no longer leads. What is left there is a
            // wait for the player, and in the meantime the other lesson has to get its turn.
            if (Tourist.Screen.CurrentView is BreedingView && !Pupil.Tutorials.IsTutorialActive())
            {
                _tourist.Tap("leave");
                _tourist.Settle();
            }
        };

        pupil.Learn();

        Assert.Equal(2, Tourist.Player.Dragons.AllDragons.Count(dragon => dragon.Tier == 0));
        // IndexOf gives -1 for a step that wasn't followed. The range from 0 up to the nest's
        // index therefore demands three things: the pair was tapped, the nest was tapped, and the
        // pair came first.
        Assert.InRange(pupil.Followed.IndexOf("TapPair"), 0, pupil.Followed.IndexOf("TapNest"));
    }

    [Fact]
    public void A_lesson_that_a_victory_brings_begins_when_its_rewards_have_been_seen()
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: player =>
        {
            player.Lessons.Set(Lessons.Breeding, TutorialOverallState.NotStarted);
            // One point short of level 5, so that the victory brings the level and the breeding
            // lesson with it. The same application at the end shows that the lesson began without
            // a restart.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(5) - 1;
        });
        BattleWalks.OpenTeamScreen(_tourist, 1, 1, 2);
        BattleWalks.Begin(_tourist);
        var (game, pupil) = (TestGame.Application, new Pupil(_tourist));

        _tourist.Until(() =>
        {
            pupil.Act();
            return pupil.Followed.Contains("TapBuild");
        });

        Assert.Same(game, TestGame.Application);
    }

    /// <returns>Whether it has happened.</returns>
    private Func<bool> RefuseOnce(string refused)
    {
        // The flag is shared by the doorkeeper and the returned function, so the caller sees the
        // refusal as soon as it has happened. It is set before the exception leaves, and the same
        // command passes from the second time on. A doorkeeper that was set before is replaced.
        var isRefused = false;
        _tourist.World.Doorkeeper = command =>
        {
            if (command == refused && !isRefused)
            {
                isRefused = true;
                throw new CommandException("The player could not be saved.", CommandException.ServerError);
            }
        };
        return () => isRefused;
    }

    /// <summary>
    /// A missing or unreadable seed gives 1, so ordinary runs repeat the same choices and a failure
    /// can be reproduced. Each call starts the sequence from its beginning.
    /// </summary>
    private static Random Dice() => new(int.TryParse(Environment.GetEnvironmentVariable("TUTORIAL_SEED"), out var given) ? given : 1);

    /// <summary>Until the step is on the screen and hears the player.</summary>
    private Pupil ReachThirdTeamScreen()
    {
        var pupil = TutorialWalks.Begin(_tourist, Lessons.Basic);
        _tourist.Until(() =>
        {
            // The team screen alone isn't enough: the tutorial must also leave the player free on
            // it. The pupil acts until both hold, and the screen then settles before the caller
            // touches it.
            var isThere = Tourist.Screen.CurrentView is BattleInfoView && Pupil.Tutorials.LetsPlayerFindHisWay();
            if (!isThere)
            {
                pupil.Act();
            }

            return isThere;
        });
        _tourist.Settle();
        return pupil;
    }

    private void LearnUntil(Pupil pupil, string step) => _tourist.Until(() =>
    {
        // The step can be current before it is on the screen, and on the screen before it listens.
        // The lesson's view and the missing blocker are therefore asked for as well, and the pupil
        // stops as soon as everything holds.
        var isThere = Tourist.Screen.CurrentView is FtueView && Pupil.Tutorials.GetCurrentTutorialStep()?.Id == step && _tourist.FindAll("FtueView/blocker").Count == 0;
        if (!isThere)
        {
            pupil.Act();
        }

        return isThere;
    });

    /// <summary>
    /// Lets the pupil learn to the end and checks the result. An error on the way is wrapped with
    /// the steps he has followed and a description of the mishap, since the bare message of a wait
    /// doesn't tell where in the lesson he got stuck. The first error stays inside as the cause.
    /// </summary>
    private void Finish(Pupil pupil, string tutorial)
    {
        try
        {
            pupil.Learn();
            TutorialWalks.AssertHasLearned(_tourist, tutorial);
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"{error.Message}\nAfter {string.Join(' ', pupil.Followed)}\n{_tourist.DescribeMishap(tutorial)}", error);
        }
    }
}
