/*
 * Compares what the game tells the player about a dragon's growth, in previews, advice and labels,
 * with what the rules then do or with a fixed expected text. A test first lets the tourist arrive,
 * which gives it a running game, then usually edits the kept player inside Change, and after that
 * reads through the static Tourist.Player, the helpers or the labels on screen. Previews have to
 * be taken before the action that they describe, because they are worked out from the pupil's
 * present state. Many tests first cut the roster down to the first team, so that the dragons and
 * sheep they hand out decide the advice.
 */
using System.Text.RegularExpressions;
using Kelvar.Data;
using Kelvar.Game.Tests.Exploration;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Breeding;

/// <summary>What a dragon is shown to gain before it learns is what it gains.</summary>
public sealed class PromisedGrowthTests : IDisposable
{
    /// <summary>
    /// In the first theory the teachers are of this kind too, so the pupil learns from its own
    /// doubles there.
    /// </summary>
    private const string Pupil = "belfo_mosschime";

    /// <summary>
    /// xUnit makes a new instance of the class for each case, so no case sees the dragons or the
    /// wallet that another has changed.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 1)]
    [InlineData(10, 1)]
    [InlineData(10, 10)]
    public void Teachers_bring_the_level_and_the_power_that_were_promised(int teachers, int abilityRank)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Wallet[ResourceType.Fish] = 10_000;
            // ToList is needed: Select is lazy, and without it each pass over the teachers would
            // give the player new dragons, so those previewed would not be those released. Only
            // the pupil gets the rank of the case; teachers have rank 1.
            var (pupil, released) = (Give(player, Pupil, abilityRank), Enumerable.Range(0, teachers).Select(_ => Give(player, Pupil, abilityRank: 1)).ToList());
            // Power and preview are both taken while the pupil is still untouched; they are the
            // baseline for the comparisons below.
            var (before, preview) = (PowerOf(player, pupil), ReleasePreview.Of(pupil, released));
            var promised = preview.GetPowerGain(pupil);

            // Read just before the release, so that the difference at the end covers what Release
            // and LevelUp take together, which is what the preview's cost has to equal.
            var fish = player.Wallet[ResourceType.Fish];
            var rises = player.Care.Release(pupil, released);
            // Few teachers may bring no whole level. LevelUp is called only where the preview
            // shows a higher one, and the comparison of levels below holds in both cases.
            if (preview.Walk.Level > pupil.Level)
            {
                player.Care.LevelUp(pupil);
            }

            Assert.Equal((preview.Walk.Level, preview.Cost), (pupil.Level, fish - player.Wallet[ResourceType.Fish]));
            var kind = player.KindOf(pupil);
            // A rise in ability that was only possible is left out of the promise, so its worth is
            // added here when it did happen. For a pupil of rank 1 that rises at a chance of 0.4
            // this is the rating of rank 2 less that of rank 1. At a chance of 1 or more nothing
            // is added, as the promise must hold it already.
            var luck = rises && preview.Yield.Chance < 1 ? kind.GetAbilityPowerRatingValue(abilityRank + 1) - kind.GetAbilityPowerRatingValue(abilityRank) : 0;
            Assert.Equal(promised + luck, PowerOf(player, pupil) - before);
        });
    }

    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(1, 15, 1)]
    [InlineData(2, 30, 10)]
    public void A_star_makes_of_a_dragon_what_was_shown(int tier, int level, int abilityRank)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            var pupil = Give(player, Pupil, abilityRank);
            (pupil.Tier, pupil.Level) = (tier, level);
            // Has to come before Care.Train, which changes the same pupil that this forecast is
            // made from.
            var promised = RankUpInfo.Train(pupil);

            player.Care.Train(pupil);

            Assert.Equal((promised.Tier, promised.Level, promised.AbilityRank), (pupil.Tier, pupil.Level, pupil.AbilityRank));
        });
    }

    [Theory]
    [InlineData(52, "Ready for its first star")]
    [InlineData(1000, "A star and your sheep bring it to level 15!")]
    public void A_baby_is_promised_only_what_can_be_had_after_its_training(int fish, string told)
    {
        _tourist.Arrive();
        // Fish is the only thing that differs between the two cases: with 52 just the star is
        // told, with 1000 also the level that the sheep could bring after it.
        _tourist.Change(player => player.Wallet[ResourceType.Fish] = fish);

        Assert.Equal(told, NurturingUtils.TellFirstTraining(Tourist.Player.Dragons.AllDragons.First(static dragon => dragon.Tier == 0)));
    }

    /// <summary>Also where the sheep have the colour of another member, who would learn more from them.</summary>
    [Fact]
    public void Each_member_of_the_team_reaches_by_the_proposed_sheep_the_level_that_its_page_promises()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            // Runs before the sheep are given, so that only the team is set back to level 1 of
            // tier 1 and the sheep stay as GiveDragon makes them.
            player.Game.Dragons.ForEach(static dragon => (dragon.Tier, dragon.Level) = (1, 1));
            Enumerable.Range(0, 3).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_1"));
        });
        var sheep = DragonDatabase.Get().GetDragonById("sheep_1")!;
        // A pupil of another class than the sheep is the harder case, since a team member of their
        // class would gain more from them.
        var pupil = Tourist.Player.Dragons.TrainableDragons.First(dragon => dragon.Data!.ClassType != sheep.ClassType);

        _tourist.CareFor(pupil.Id);
        // Only the digits are captured and they stay text; the wait at the end formats the
        // dragon's level as text to compare the two.
        var promised = Regex.Match(_tourist.Read("info"), @"Can reach level (\d+) now").Groups[1].Value;
        _tourist.Tap("action");
        // The same button is tapped twice, first to get to the choice of teachers and then to
        // confirm it. The screen has to come to rest in between.
        _tourist.Settle();
        _tourist.Tap("action");
        // The dragon is looked up by its Uid on each check, so the wait sees the player's present
        // data and not the object picked before the lesson.
        _tourist.Until(() => $"{Tourist.Player.Dragons[pupil.Uid].FakeLevel}" == promised, $"level {promised}");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_is_said_of_sheep_before_the_first_have_come(bool hasCome)
    {
        _tourist.Arrive();
        MapWalks.GoTo(_tourist, 1, 1, 2, player =>
        {
            // The two cases stand on the same node and differ only in its state, before the battle
            // or after it is won.
            player.State.Exploration.CurrentNodeState = hasCome ? NodeState.BattleWon : NodeState.PreBattleDialogueSeen;
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            player.Game.Dragons.ForEach(static dragon => (dragon.Tier, dragon.Level) = (1, 1));
        });
        var dragon = Tourist.Player.Dragons.TrainableDragons.First(static dragon => !dragon.IsAtMaxLevel);
        DragonTooltips.Show(dragon);
        _tourist.Stage.Run();
        // The flag itself is the expected value: after the battle the words must be there, before
        // it they must not.
        Assert.Equal(hasCome, _tourist.Shows("DragonPreviewPanel", "Sheep bring it new levels"));
        // The tooltip is put away before the dragon's own screen opens, where the same rule is
        // checked on another label.
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();

        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(dragon.Uid, true);
        _tourist.WaitFor<NurturingView>();
        _tourist.Settle();

        Assert.Equal(hasCome, _tourist.Shows("info", "Level 2: power +"));
        Assert.Equal(hasCome, _tourist.Shows("info", "sheep for more levels"));
    }

    /// <summary>The small sheep would teach the second pupil only a part of its next level, and then its button would choose none.</summary>
    [Theory]
    [InlineData(1, 1, 1000, "Sheep bring it to level 4")]
    [InlineData(1, 1, 0, "Sheep bring it to level 4")]
    [InlineData(1, 3, 0, "Sheep bring it to level 8")]
    [InlineData(14, 1, 1000, "Win sheep for level 15")]
    public void Sheep_promise_the_level_that_they_bring(int level, int sheep, int fish, string told)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Wallet[ResourceType.Fish] = fish;
            // Sheep that the veteran already owns would raise the level told, so only those of the
            // case may remain.
            player.Game.Dragons.RemoveAll(static dragon => dragon.Id.StartsWith("sheep", StringComparison.Ordinal));
            player.Rewards.GiveDragon("twisw_gloamtail", level, 1);
            Enumerable.Range(0, sheep).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_1"));
        });

        // The level is compared too, so that another dragon of this kind in the veteran's roster
        // is not taken for the one just given.
        var pupil = Tourist.Player.Dragons.AllDragons.First(dragon => dragon.Id == "twisw_gloamtail" && dragon.Level == level);
        // The first two cases differ only in fish, 1000 against 0, and expect the same words, so
        // this advice does not depend on what the player can pay. One sheep leads from level 1 to
        // 4, three lead to 8.
        Assert.Equal(told, NurturingUtils.TellWayToLevel(pupil));
    }

    /// <summary>One of its own kind is sure to make its ability better.</summary>
    [Fact]
    public void A_level_for_which_dragons_would_have_to_go_is_told_together_with_them_and_all_the_power_that_they_bring()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            player.Rewards.GiveDragon("saisw_duskpennant", 1, 1);
            Enumerable.Range(0, 6).ToList().ForEach(_ => player.Rewards.GiveDragon("saisw_duskpennant"));
        });

        // The tier tells the pupil from the doubles, which are given without a level or tier of
        // their own.
        var pupil = Tourist.Player.Dragons.AllDragons.First(static dragon => dragon is { Id: "saisw_duskpennant", Tier: 1 });
        var lesson = Lesson.Find(pupil, Lesson.FindTeachers(), fish: 10_000)!;
        var preview = ReleasePreview.Of(pupil, lesson.Teachers);
        // This and the next check secure the premises of the case: a gain of at least two levels,
        // and a chance of 1 or more, so that the power told has to include the better ability.
        Assert.InRange(lesson.Level, pupil.Level + 2, int.MaxValue);
        Assert.InRange(preview.Yield.Chance, 1, double.MaxValue);
        Assert.Equal($"Spare dragons bring it to level {lesson.Level}: power +{preview.GetPowerGain(pupil)}", NurturingUtils.TellNextLevels(pupil));
    }

    /// <summary>The purple sheep would bring the yellow pupil as far, but a purple member of the team can still get a star. Most of what a huge one teaches would be lost.</summary>
    [Theory]
    [InlineData("sheep_2", "sheep_2")]
    [InlineData("sheep_5", "sheep_1")]
    public void Sheep_of_the_colour_of_another_member_stay_while_others_bring_the_same_level(string other, string chosen)
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            // With one kind for the whole team, only one colour is wanted by other members,
            // whatever team the veteran came with.
            player.Game.Dragons.ForEach(static dragon => dragon.Id = "foasw_inkripple");
        });
        var pupil = new PlayerDragonData { Uid = "pupil", Id = "kitwi_marigust", Tier = 1, Level = 11 };
        // Seven small sheep and one other, with their positions "0" to "7" as Uids. Neither they
        // nor the pupil are in the player's roster; Lesson.Find gets them directly.
        var flock = Enumerable.Repeat("sheep_1", 7).Append(other).Select(static (kind, at) => new PlayerDragonData { Uid = $"{at}", Id = kind, Level = 1 });

        // Distinct drops the number of teachers, so this checks that a single kind is chosen and
        // which, not how many of it.
        Assert.Equal([chosen], Lesson.Find(pupil, flock, fish: 10_000)!.Teachers.Select(static teacher => teacher.Id).Distinct());
    }

    /// <summary>A lesson has room for ten teachers, and so a second one would be needed for the rest of the sheep.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(14)]
    public void A_tip_promises_the_level_that_the_dragon_is_said_to_reach_where_it_leads(int moreSheep)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            Enumerable.Range(0, 6).ToList().ForEach(_ => player.Rewards.GiveDragon("saisw_duskpennant"));
            Enumerable.Range(0, moreSheep).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_3"));
        });
        var team = Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam).ToList();
        // Members that are ready for a star are left out. The others each get a new GrowthMeans,
        // so no tip depends on what was worked out for the member before.
        var tips = team.FindAll(static member => !member.IsReadyToTrain).ConvertAll(member => WayToGrow.To(member, new GrowthMeans().RaiseOnce(member, team)!));

        // The slice runs from "can reach" up to, but without, the last character. A tip that ends
        // in "can reach level 7." gives "can reach level 7 now", which has to occur in the text on
        // the dragon's page, where case is ignored.
        Assert.All(tips, static tip =>
            Assert.Contains($"{tip.Text[tip.Text.IndexOf("can reach", StringComparison.Ordinal)..^1]} now", NurturingUtils.TellNextLevels(tip.Dragon!), StringComparison.OrdinalIgnoreCase));
    }

    [Fact]
    public void Who_has_a_sheep_that_is_not_enough_is_still_told_what_doubles_could_teach()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Game.Dragons.RemoveAll(static dragon => dragon.Id.StartsWith("sheep", StringComparison.Ordinal));
            Enumerable.Range(0, 12).ToList().ForEach(_ => player.Rewards.GiveDragon("saisw_duskpennant"));
        });
        Assert.NotNull(RaiseNightvane());

        _tourist.Change(static player => player.Rewards.GiveDragon("sheep_1"));
        Assert.NotNull(RaiseNightvane());

        // A new GrowthMeans on each call makes the second answer rest on the roster with the sheep
        // and not on anything gathered for the first.
        static object? RaiseNightvane() => new GrowthMeans().Raise(Tourist.Player.Dragons.AllDragons.First(static dragon => dragon.Id == "vansw_nightvane"), []);
    }

    /// <summary>The small sheep are of the pupil's colour, but not enough. What a large one teaches beyond the pupil's limit is lost.</summary>
    [Theory]
    [InlineData("sheep_4", "sheep_1 sheep_1 sheep_4")]
    [InlineData("sheep_4", "sheep_1 sheep_1 sheep_4 sheep_5")]
    [InlineData("sheep_1 sheep_1 sheep_1", "sheep_1 sheep_1 sheep_1 sheep_1 sheep_4")]
    public void No_more_and_no_better_teachers_are_advised_than_the_level_takes(string advised, string teachers)
    {
        _tourist.Arrive();
        var pupil = new PlayerDragonData { Uid = "pupil", Id = "twisw_gloamtail", Tier = 1, Level = 13 };
        var flock = teachers.Split(' ').Select(static (kind, at) => new PlayerDragonData { Uid = $"{at}", Id = kind, Level = 1 });

        var lesson = Lesson.Find(pupil, flock, fish: 10_000)!;

        // Order sorts the ids, so the sequence in which teachers are chosen does not matter, only
        // which and how many. One sheep_4 is preferred to a mix with two sheep_1, but where four
        // sheep_1 are on hand, three of them do and the sheep_4 stays.
        Assert.Equal((pupil.NextTrainLevel, advised), (lesson.Level, string.Join(' ', lesson.Teachers.Select(static teacher => teacher.Id).Order())));
    }

    [Theory]
    [InlineData("2,294 XP will go unused", "sheep_4")]
    [InlineData("The sheep then trot home for good", "sheep_1 sheep_1 sheep_1")]
    public void Advice_tells_beforehand_when_much_of_the_lesson_would_be_lost(string told, string flock)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            player.Rewards.GiveDragon("twisw_gloamtail", 13, 1);
            flock.Split(' ').ToList().ForEach(sheep => player.Rewards.GiveDragon(sheep));
        });

        // The pupil was given at level 13, so little room is left to it, and one sheep_4 teaches
        // more than it can use.
        _tourist.CareFor("twisw_gloamtail");
        _tourist.Tap("action");
        _tourist.Settle();
        // The warning and the ordinary words share one label, so either case also shows which of
        // the two has precedence.
        Assert.Contains(told, _tourist.Read("chanceText"), StringComparison.Ordinal);
    }

    /// <summary>Below stands how far the first of the strip take it, and another level above that would contradict it.</summary>
    [Fact]
    public void While_nobody_is_chosen_the_bar_names_the_level_to_which_the_advice_leads()
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            player.Rewards.GiveDragon("twisw_gloamtail", 13, 1);
            player.Rewards.GiveDragon("sheep_4");
        });

        _tourist.CareFor("twisw_gloamtail");
        _tourist.Tap("action");
        _tourist.Settle();
        // Both labels are read in the same state of the screen, before any teacher is tapped, and
        // have to name the same level.
        Assert.Contains("sheep below: it brings level 15", _tourist.Read("chanceText"), StringComparison.Ordinal);
        Assert.Contains("Can reach level 15 now", _tourist.Read("info"), StringComparison.Ordinal);
    }

    /// <summary>
    /// A double would teach as well, but only the player can say that he doesn't need it, and fewer sheep go where it would take a double to use them all. Who
    /// clicks on and on in one place has sent nobody away.
    /// </summary>
    [Theory]
    [InlineData(1, "belfo_mosschime belfo_mosschime belfo_mosschime sheep_1 sheep_1", "sheep_1 sheep_1", "The sheep then trot home for good")]
    [InlineData(1, "belfo_mosschime belfo_mosschime belfo_mosschime", "", "Whoever helps then leaves you for good")]
    [InlineData(11, "saisw_duskpennant saisw_duskpennant sheep_1 sheep_1 sheep_1", "sheep_1 sheep_1", "The sheep then trot home for good")]
    [InlineData(1, "sheep_1", "sheep_1", "The sheep then trots home for good")]
    public void Sheep_that_a_level_takes_are_chosen_already_but_never_a_dragon(int level, string others, string chosen, string told)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            player.Rewards.GiveDragon("twisw_gloamtail", level, 1);
            others.Split(' ').ToList().ForEach(other => player.Rewards.GiveDragon(other));
        });

        _tourist.CareFor("twisw_gloamtail");
        _tourist.Settle();
        // The place is measured once, before the first click. TapAt hits whatever lies there at
        // that moment, so later clicks also reach anything that has come to lie where the button
        // was.
        var button = Inspection.MiddleOf(_tourist.FindAll("action")[0].Transform);
        for (var clicks = 0; clicks < 4; clicks++)
        {
            _tourist.TapAt(button);
            // A short run of 15 frames between clicks, in place of Settle, lets them fall while
            // the screen may still be moving.
            _tourist.Stage.Run(frames: 15);
        }

        _tourist.Settle();
        // After four clicks the sheep must still be only chosen. In the first case both sheep are
        // taken and the three doubles are not; without sheep the choice stays empty.
        Assert.Equal(chosen, string.Join(' ', ApplicationFacade.GetModel<NurturingModel>().ConsumedDragons.Select(static teacher => teacher.DragonId)));
        Assert.Contains(told, _tourist.Read("chanceText"), StringComparison.Ordinal);
    }

    /// <summary>
    /// The dragon starts at level 1 and tier 1. The rank is set on the returned object, which the
    /// tests then hand to Care.
    /// </summary>
    private static PlayerDragonData Give(KeptPlayer player, string kind, int abilityRank)
    {
        var dragon = player.Rewards.GiveDragon(kind, 1, 1);
        dragon.AbilityRank = abilityRank;
        return dragon;
    }

    /// <summary>
    /// Works from the dragon's values at the moment of the call, so calling it before and after an
    /// action gives the gain.
    /// </summary>
    private static int PowerOf(KeptPlayer player, PlayerDragonData dragon) => player.KindOf(dragon).GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank);
}
