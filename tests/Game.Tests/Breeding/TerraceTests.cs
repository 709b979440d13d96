/*
 * Checks the terrace where dragons are cared for: its toys, the figure and labels of the dragon,
 * and the resource counters while a training is celebrated. The tests of the toys open single
 * prefabs on a bare TestStage and advance it frame by frame; the others let a Tourist play the
 * whole game. Those of the counters depend on an order of events: the star is shown first, then
 * the player's new level, and only then may the counters rise. No state is shared through fields,
 * since each test makes and disposes its own stage or tourist.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Village;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Breeding;

public sealed class TerraceTests
{
    [Fact]
    public void A_ball_jumps_when_it_is_tapped_and_lies_on_the_ground_at_the_next_visit()
    {
        using var test = new TestStage();
        var terrace = test.Open("Terrace").GetComponent<NurturingEnvironmentView>()!;
        var ball = test.Find<Picture>("ball").Transform;
        // Kept before the first poke, as the measure for the height of the jumps and for the place
        // at the next visit.
        var ground = ball.AnchoredPosition;
        // Poke tells whether a toy was hit; the rug is none and so leaves the tap unanswered.
        Assert.False(terrace.Poke(test.Find<Picture>("rug").Transform.Position, dragon: null));
        Assert.True(terrace.Poke(ball.Position, dragon: null));
        test.Run(15);
        Assert.InRange(ball.AnchoredPosition.Y, ground.Y + 30, ground.Y + 200);
        // The ball is poked again in mid-air, and the next run must find it still in the air
        // within the same bounds.
        Assert.True(terrace.Poke(ball.Position, dragon: null));
        test.Run();
        Assert.InRange(ball.AnchoredPosition.Y, ground.Y + 30, ground.Y + 200);

        // Switching the object off and on stands for leaving and coming back. It happens during
        // the jump, so the ball must be put back and not merely finish its fall.
        terrace.GameObject.Active = false;
        terrace.GameObject.Active = true;
        test.Run();
        Assert.Equal(ground, ball.AnchoredPosition);
    }

    [Theory]
    [InlineData("ball", "thrown", "juggle")]
    [InlineData("barrel", "fish", "gulp")]
    [InlineData("bath", "spray", "shake_off")]
    public void A_dragon_answers_each_toy_in_its_own_way(string toy, string means, string answer)
    {
        using var test = new TestStage();
        var terrace = test.Open("Terrace").GetComponent<NurturingEnvironmentView>()!;
        var dragon = test.Open("DragonFigure").GetComponent<Puppet>()!;
        dragon.Model = DragonArt.GetModel("saitu_merrymast", DragonForm.BroadWing);
        // Gives the new model time to appear before the dragon has to answer.
        test.Run();
        Assert.True(terrace.Poke(test.Find<Picture>(toy).Transform.Position, dragon));
        test.Run(30);
        Assert.Equal(answer, dragon.GetComponent<Animator>()!.Timeline.GetState().Name);
        Assert.True(IsInTheAir());

        test.Run(300);
        Assert.False(IsInTheAir());
        // The toy's own picture must be visible again once the play is over.
        Assert.True(test.Find<Picture>(toy).Enabled);

        // A thing that isn't there counts as not in the air. Particles are judged by whether they
        // play, since their object may stay active after the splash; anything else by being
        // active.
        bool IsInTheAir() => terrace.Transform.Find(means) is { } thing
            && (thing.GameObject.GetComponent<Particles>() is { } splash ? splash.IsPlaying() : thing.GameObject.Active);
    }

    /// <summary>Beside its ability there is less room for them than in other places.</summary>
    [Theory]
    [InlineData("tilvo_brickbelly")]
    [InlineData("saivo_cinderjib")]
    public void No_two_words_about_a_dragons_roles_lie_on_each_other(string kind)
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.CareFor(kind);
        var words = tourist.FindAll<BattleRolePanel>().Single().GetComponentsInChildren<Label>();
        // Without any label the search for overlaps would find nothing and pass.
        Assert.NotEmpty(words);
        // Skip(Index + 1) takes each pair once and never a label with itself: three labels give
        // 0-1, 0-2 and 1-2. Both rectangles are brought to stage coordinates, as those of
        // different parents can't be compared directly.
        Assert.Empty(
            from one in words.Index()
            from other in words.Skip(one.Index + 1)
            where StageSpace.ToStage(one.Item.Transform, one.Item.Transform.Rect).Overlaps(StageSpace.ToStage(other.Transform, other.Transform.Rect))
            select $"{one.Item.Text} and {other.Text}");
    }

    [Fact]
    public void No_dragon_shrinks_when_it_gets_a_new_form()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        const string kind = "saivo_cinderjib";
        tourist.CareFor(kind);
        var events = ApplicationFacade.GetEventBus<NurturingEventBus>();
        // Sets a known form to start from; its height is the first measure.
        Grow(DragonForm.ShortWing);
        foreach (var form in new[] { DragonForm.BroadWing, DragonForm.GorrumWing })
        {
            tourist.Pass(2);
            var before = GetHeight();
            Grow(form);
            // Each form is measured against the one just before it. From a height of 200 the next
            // may have 190 to 240.
            Assert.InRange(GetHeight(), before * 0.95f, before * 1.2f);
        }

        void Grow(DragonForm form)
        {
            var isLoaded = false;
            // Connected before the request, so that the signal is caught even if loading completes
            // at once.
            events.NewTierModelLoadingComplete.ConnectOnce(() => isLoaded = true);
            events.LoadNewTierModel.Invoke(kind, form);
            tourist.Until(() => isLoaded, "the new form");
            events.SwapDragonModels.Invoke(NurturingConfig.LevelUpState, NurturingAnimView.TrainEvent);
        }

        float GetHeight()
        {
            // The figure is looked up on each call, because the swap may have put another in its
            // place.
            var figure = tourist.FindAll<NurturingView>()[0].Figure!.Transform;
            return StageSpace.ToStage(figure, figure.Rect).Height;
        }
    }

    [Fact]
    public void Who_trains_one_dragon_after_the_other_waits_for_the_second_half_as_long()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        var first = WatchTraining("sairamvo_woolsail");
        // The order counts: the first training bears whatever has to be prepared once. If it takes
        // 4 seconds, the second may take 2.
        Assert.InRange(WatchTraining("foavo_coralsnap"), 0, first * 0.5);

        double WatchTraining(string kind)
        {
            tourist.CareFor(kind);
            tourist.Tap("action");
            tourist.Tap("button");
            // Only the wait from the confirming tap to the popup is timed, not the way to the
            // dragon.
            var start = FrameTime.WatchedTime;
            tourist.WaitForPopup<RankUpPopupHandler>();
            var seconds = FrameTime.WatchedTime - start;
            tourist.ClosePopups();
            return seconds;
        }
    }

    [Fact]
    public void The_counters_keep_still_from_a_dragons_star_until_the_new_level_is_told()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        // One XP short of the next level, so that the training is sure to lift the player and
        // bring the gifts of a level.
        tourist.Change(static player => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.PlayerLevel + 1) - 1);
        tourist.CareFor("foavo_coralsnap");
        var counter = tourist.FindAll("coins")[0].GetComponentsInChildren<ResourceUiElement>()[0];
        var (before, atStar) = (counter.CurrentValue, 0L);

        // The answer is there now, but the news of the level may still be on its way.
        ApplicationFacade.GetEventBus<NurturingEventBus>().BeginRankUpSequence.ConnectOnce(() => atStar = counter.CurrentValue);
        tourist.Tap("action");
        tourist.Tap("button");
        tourist.WaitForPopup<RankUpPopupHandler>();
        // The counter is compared at two moments, when the sequence begins and when the star's
        // popup is open.
        Assert.Equal((before, before), (atStar, counter.CurrentValue));

        tourist.Back();
        tourist.WaitForPopup<PlayerLevelUpPopupHandler>();
        Assert.Equal(before, counter.CurrentValue);

        tourist.Back();
        tourist.Until(() => counter.CurrentValue > before);
        // Moving on isn't enough; the counter has to end at what the player really owns.
        Assert.Equal(Tourist.Player.GetResourceAmount(ResourceType.Coin), counter.CurrentValue);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_training_brings_no_gift_into_the_counters_before_its_level_is_told(bool losesAnswer, bool isAtHome)
    {
        using var tourist = new Tourist("veteran");
        using var cable = new Cable(tourist.Game.Services.GameServer.Port);
        // Has to be set before the tourist arrives, so that the game connects through the cable
        // and not straight to the server.
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        tourist.Arrive();
        tourist.Change(static player => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.PlayerLevel + 1) - 1);
        var baby = Tourist.Player.Dragons.AllDragons.First(static dragon => dragon.Id == "foavo_coralsnap");
        if (!isAtHome)
        {
            tourist.CareFor(baby.Id!);
        }

        var counters = new[] { "coins", "runes" }.Select(name => tourist.FindAll(name)[0].GetComponentsInChildren<ResourceUiElement>()[0]).ToList();
        var (before, highest) = (Read(), Read());
        if (losesAnswer)
        {
            // Prepared before the request is sent: the training reaches the server, but its answer
            // is lost on the way back.
            cable.PullAt("", arrives: true);
        }

        // Raised directly on the bus, so that the training can also start at home, where no button
        // for it is on screen.
        ApplicationFacade.GetEventBus<NurturingEventBus>().RankUpDragon.Invoke(baby.Uid, new());
        if (losesAnswer)
        {
            tourist.Game.RunUntil(() => cable.IsPulled && cable.HasLostAnswer);
            cable.Resume();
            tourist.OutlastAnswers();
        }

        tourist.Game.RunUntil(() =>
        {
            // Keeps the highest value of each counter over all checks, so a brief rise isn't
            // missed: from 100 and 5, a reading of 100 and 7 stays in the record even if the next
            // is 100 and 5 again.
            highest = [.. highest.Zip(Read(), Math.Max)];
            if (Tourist.Screen.CurrentPopup?.CurrentHandler is RankUpPopupHandler star)
            {
                // The star has to be confirmed as soon as it shows, or the popup of the new level
                // would not follow.
                star.OnConfirm();
            }

            return Tourist.Screen.CurrentPopup?.CurrentHandler is PlayerLevelUpPopupHandler;
        });
        Assert.Equal(before, highest);

        tourist.Back();
        tourist.Until(() => Read()[0] > before[0] && Read()[1] > before[1]);
        Assert.Equal([Tourist.Player.GetResourceAmount(ResourceType.Coin), Tourist.Player.GetResourceAmount(ResourceType.Rune)], Read());

        List<long> Read() => counters.ConvertAll(static counter => counter.CurrentValue);
    }

    [Fact]
    public void Who_is_led_to_the_dragon_during_its_show_sees_the_counters_go_on()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.CareFor("foavo_coralsnap");
        var counters = ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked;
        // Only the start of the show is signalled and not its end, so the counters would stay held
        // if going to the view didn't release them.
        ApplicationFacade.GetEventBus<NurturingEventBus>().SequenceStarted.Invoke();
        // Secures that they are held at all; otherwise the last check would prove nothing.
        Assert.True(counters.IsHeld);

        ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<NurturingView>();
        tourist.Settle();
        Assert.False(counters.IsHeld);
    }
}
