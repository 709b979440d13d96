/*
 * Checks the advice on the team screen: which step is named, when it is withheld, and whether the
 * chances rise for whoever follows it. The tests with a screen shape the player first, often in
 * the callback of OpenTeamScreen, and then wait for outlook and advice, which come some time after
 * the screen. FollowAdvice and ReadChances compare the gauge before and after a step. Others hand
 * ProvenAdvice.Seek a trial function and ready plans, and wait until its Way is set.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Draws;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Battles;

public sealed class ProvenAdviceTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test and each row of a theory, so no test
    /// sees what another has done to its beginner.
    /// </summary>
    private readonly Tourist _tourist = new("beginner");

    /// <summary>
    /// Looked up anew at each use, because a test may leave the screen and open it again. Single
    /// throws unless exactly one is found, so it needs an open team screen.
    /// </summary>
    private BattleTeamSelection Selection => _tourist.FindAll<BattleTeamSelection>().Single();

    public void Dispose() => _tourist.Dispose();

    /// <summary>A star for one of the babies would be cheaper, and change nothing in this battle.</summary>
    [Fact]
    public void Whoever_does_what_is_advised_before_a_battle_reads_better_chances()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 3, static player =>
        {
            player.Wallet[ResourceType.Fish] = 150;
            // Comes before the gifts, so that it resets only the dragons he already had.
            player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (1, 1));
            new[] { "saifo_fernspar", "belwi_brassabelle", "vantu_rainplume" }.ToList().ForEach(kind => player.Rewards.GiveDragon(kind, 1, 0));
            new[] { "sheep_1", "sheep_1" }.ToList().ForEach(kind => player.Rewards.GiveDragon(kind));
        });
        BattleWalks.WaitForOutlook(_tourist);
        BattleWalks.WaitForAdvice(_tourist);

        FollowAdvice();
    }

    /// <summary>Sheep leave for good, and here a lesson wins too few battles to change the word over the bar.</summary>
    [Theory]
    [InlineData(2, 3, 4)]
    [InlineData(3, 1, 2)]
    public void A_free_draw_goes_before_a_small_lesson_and_the_lesson_still_moves_the_bar(int region, int chapter, int node)
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, region, chapter, node, static player =>
        {
            player.Wallet[ResourceType.Fish] = 9000;
            player.Game.Dragons.Clear();
            // The team is built anew because clearing the dragons took away those whom it named.
            // Each member is given first, for only then is there a Uid to put in its place: the
            // one of level 26 gets place 0, the last one place 4.
            player.Game.TeamState.Teams[0].Dragons =
            [
                .. new[] { ("vansw_nightvane", 26), ("skytu_bobbin", 25), ("saivo_cinderjib", 24), ("belfo_mosschime", 22), ("ramwi_butterhoof", 22) }
                    .Select((member, place) => new PlayerTeamData.Member { Uid = player.Rewards.GiveDragon(member.Item1, member.Item2, 2).Uid, Position = place }),
            ];
            Enumerable.Range(0, 6).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_1"));
        });
        BattleWalks.WaitForOutlook(_tourist);
        BattleWalks.WaitForAdvice(_tourist);
        Assert.Equal("You can draw a dragon for free!", _tourist.Read("growthText"));

        // Marks the free draw of the day as used, which clears the way for the lesson that stood
        // behind it.
        _tourist.Change(static player => player.Draws.Count(new() { Id = "draw_daily" }, Currency.Free));
        BattleWalks.WaitForAdvice(_tourist, "can reach level");
        // FollowAdvice looks at the gauge and not at the word over it, so even a small gain
        // counts.
        FollowAdvice();
    }

    /// <summary>The sheep are purple, as is the only one that can still get a star. Any other would gain more for this battle, and then stop growing.</summary>
    [Fact]
    public void Sheep_are_advised_to_whom_they_suit_and_never_to_a_dragon_that_has_all_its_stars()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 3, static player =>
        {
            // With the free draw already used, it can't push the sheep out of the advice.
            player.Draws.Count(new() { Id = "draw_daily" }, Currency.Free);
            (player.Wallet[ResourceType.Fish], player.Wallet[ResourceType.Egg]) = (500, 0);
            player.Game.Dragons.Clear();
            player.Game.TeamState.Teams[0].Dragons =
            [
                .. new[] { ("foasw_inkripple", 8), ("kitwi_marigust", 1), ("ramvo_brandywool", 1), ("saitu_merrymast", 1), ("twifo_fenlight", 1) }
                    .Select((member, place) => new PlayerTeamData.Member { Uid = player.Rewards.GiveDragon(member.Item1, member.Item2, 1).Uid, Position = place }),
            ];
            Enumerable.Range(0, 4).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_1"));
        });
        BattleWalks.WaitForAdvice(_tourist, "can reach level");
        Assert.Contains("Inkripple", _tourist.Read("growthText"), StringComparison.Ordinal);

        var team = Selection.Dragons;
        // Asks for the plan directly, without trials, to see that its only step is for Inkripple
        // and not just the text on the screen.
        var plan = VictoryPlan.Find(team, enemyPower: 500, enemies: null, changeTeam: null)!;
        Assert.Equal("foasw_inkripple", Assert.Single(plan.Steps).Dragon!.Id);
        // Asked about any of the other four, BetterPupil points to Inkripple.
        Assert.All(team.Where(static member => member!.Id != "foasw_inkripple"), static member => Assert.Equal("foasw_inkripple", BetterPupil.Find(member!)!.Id));
    }

    /// <summary>It brings Inkripple no level yet, and the weakest of the others two. Whoever went there would be asked to teach Inkripple.</summary>
    [Fact]
    public void A_sheep_that_is_too_little_for_whom_it_suits_is_advised_to_nobody_else()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Wallet[ResourceType.Fish] = 3000;
            player.Game.Dragons.Clear();
            // All teams are emptied, not only the first, because the dragons are picked by
            // IsInTeam below and should be just the two that are given here.
            player.Game.TeamState.Teams.ForEach(static team => team.Dragons = []);
            player.Game.TeamState.Teams[0].Dragons =
            [
                .. new[] { ("foasw_inkripple", 13), ("kitwi_marigust", 1) }
                    .Select((member, place) => new PlayerTeamData.Member { Uid = player.Rewards.GiveDragon(member.Item1, member.Item2, 1).Uid, Position = place }),
            ];
            player.Rewards.GiveDragon("sheep_1");
        });

        var team = Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam).ToList();
        Assert.Equal("foasw_inkripple", BetterPupil.Find(team.Find(static member => member.Id == "kitwi_marigust")!)!.Id);
        // Ways without a dragon may still be found. What must not appear is one that sends him to
        // a dragon, be it Inkripple, who gains no level, or Marigust, who would pass him on to
        // Inkripple.
        Assert.DoesNotContain(WayToGrow.FindAll(team), static way => way.Dragon != null);
    }

    /// <summary>The next battle is far easier, and so no advice is looked for there.</summary>
    [Fact]
    public void A_star_that_was_advised_stays_on_the_team_screen_until_it_is_given()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 1, 4, static player =>
        {
            // Plenty of coins and of each kind of scale, so that a star can't fail for want of
            // means.
            Enum.GetValues<ResourceType>().Where(static type => type.IsScale()).Append(ResourceType.Coin).ToList().ForEach(type => player.Wallet[type] = 9000);
            player.Game.Dragons.ForEach(static dragon => (dragon.Id, dragon.Level, dragon.Tier) = ("foasw_inkripple", 15, 1));
        });
        BattleWalks.WaitForOutlook(_tourist);
        Assert.Equal("Good chances", _tourist.Read("outlookPlate"));
        var pupil = Selection.Dragons.OfType<PlayerDragonData>().First(GrowthMeans.HasStarFor);
        // The chances are good and nobody has been told of a star yet, so none is mentioned,
        // although one could be given.
        Assert.False(_tourist.Shows("growth", "star"));

        // Stands in for having read the advice elsewhere. The screen is then left and opened
        // again, and from here on the star is shown because it is remembered, not because the
        // battle calls for it.
        ToldStar.Remember(WayToGrow.To(pupil, RankUpInfo.Train(pupil)));
        _tourist.Back();
        _tourist.Tap("node4");
        _tourist.WaitFor<BattleInfoView>();
        _tourist.Until(() => _tourist.Shows("growth", "can earn a star now"));

        // The pupil comes from the game's own team, while the training is done to the player that
        // Change hands over, so the dragon is found there by its Uid.
        _tourist.Change(player => player.Care.Train(player.Game.Dragons.Find(dragon => dragon.Uid == pupil.Uid)!));
        _tourist.Until(() => !_tourist.Shows("growth", "can earn a star now"));
    }

    /// <summary>
    /// With no fish and all dragons at level 1, both battles lead to the free draw, whether the
    /// outlook calls the second one hopeless or leaves the first one some hope.
    /// </summary>
    [Theory]
    [InlineData(1, 2, false)]
    [InlineData(2, 1, true)]
    public void Who_has_nothing_for_his_team_is_led_to_a_new_dragon(int region, int chapter, bool isLostCause)
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, region, chapter, 2, static player =>
        {
            player.Wallet[ResourceType.Fish] = 0;
            player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (1, 1));
        });
        BattleWalks.WaitForOutlook(_tourist);
        Assert.Equal(isLostCause, _tourist.Read("outlookPlate").EndsWith("Hardly a chance", StringComparison.Ordinal));

        BattleWalks.WaitForAdvice(_tourist, "You can draw a dragon for free!");
    }

    /// <summary>Battles of the map bring sheep, this one too, but he wants to win it first.</summary>
    [Fact]
    public void Who_draws_a_dragon_as_he_was_advised_comes_back_to_his_battle_and_isn_t_sent_to_another()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2, static player =>
        {
            player.Wallet[ResourceType.Fish] = 100;
            player.Wallet[ResourceType.Egg] = 0;
            player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (1, 1));
        });
        BattleWalks.WaitForAdvice(_tourist, "You can draw a dragon for free!");

        // The tap on the advice leads to the draw itself, and a single Back must then end at the
        // battle and not on the map.
        _tourist.Tap("growth");
        _tourist.WaitFor<GachaView>();
        _tourist.Tap("single");
        _tourist.TakeRewards();
        _tourist.Back();
        _tourist.WaitFor<BattleInfoView>();

        var team = Selection.Dragons;
        // WayToGrow taken alone still names a battle that brings a sheep. That this way exists
        // gives the next check its meaning: FindNewcomer returns null all the same.
        Assert.Equal("Battle 7 brings a sheep for more levels!", Assert.Single(WayToGrow.FindAll(team.OfType<PlayerDragonData>())).Text);
        Assert.Null(ProvenAdvice.FindNewcomer(team));
    }

    /// <summary>
    /// The free draw is used, and there is one sheep and a little fish. Only the text is checked,
    /// and FollowAdvice isn't called, because it would wait for a gauge that needn't move after a
    /// single step.
    /// </summary>
    [Fact]
    public void Who_reads_bad_chances_is_told_a_beginning_where_no_single_step_makes_them_better()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 6, static player =>
        {
            player.Draws.Count(new() { Id = "draw_daily" }, Currency.Free);
            (player.Wallet[ResourceType.Fish], player.Wallet[ResourceType.Egg]) = (200, 0);
            player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (1, 1));
            player.Rewards.GiveDragon("sheep_1");
        });

        BattleWalks.WaitForAdvice(_tourist, "can reach level");
    }

    /// <summary>The one on the bench has more power and the missing colour, but the weaker one does better against these enemies.</summary>
    [Fact]
    public void Nobody_is_told_to_take_a_stronger_dragon_with_whom_he_would_do_worse()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 2, 2, 3, GiveStrongerDragonThatDoesWorse);

        BattleWalks.WaitForAdvice(_tourist, "can reach level");
        // The exchange is there to be found, so its absence from the advice comes from how it does
        // in battle and not from its being overlooked.
        Assert.Contains("instead of", Selection.FindHelpAtHand()!.Steps[0].Text, StringComparison.Ordinal);

        // Whoever taps the missing colour himself is told why the stronger dragon wasn't advised.
        _tourist.Tap("missing");
        _tourist.Until(() => _tourist.Shows("FloatingNotification", "this team would do worse here"));
    }

    /// <summary>His first dragons win easily, and he hasn't noticed how strong those are that have hatched since.</summary>
    [Fact]
    public void Who_does_well_is_told_once_of_a_stronger_dragon_of_the_same_colour_that_waits_and_then_only_of_one_that_is_far_stronger()
    {
        _tourist.Arrive();
        // Five dragons of level 10 form the team, and three more wait. OpenEasyBattle raises those
        // that wait bit by bit, so that each visit differs from the last only in what it names.
        _tourist.Change(static player =>
        {
            player.Game.Dragons.Clear();
            player.Game.TeamState.Teams[0].Dragons =
            [
                .. new[] { "skytu_bobbin", "vansw_nightvane", "saivo_cinderjib", "belfo_mosschime", "ramwi_butterhoof" }
                    .Select((member, place) => new PlayerTeamData.Member { Uid = player.Rewards.GiveDragon(member, 10).Uid, Position = place }),
            ];
            new[] { "kitvo_poppytail", "kitsw_violetwhirl", "lamfo_glowfern" }.ToList().ForEach(kind => player.Rewards.GiveDragon(kind));
        });

        // At level 10 Poppytail is no higher than the team, and nothing is said. One level more
        // also brings the second tier, and he is advised.
        OpenEasyBattle(("kitvo_poppytail", 10));
        Assert.Null(Selection.FindObviousHelp());

        OpenEasyBattle(("kitvo_poppytail", 11));
        BattleWalks.WaitForAdvice(_tourist, "Poppytail instead of");
        BattleWalks.Begin(_tourist).Leave();

        // He can't have read it so fast.
        OpenEasyBattle();
        BattleWalks.WaitForAdvice(_tourist, "instead of");
        // Now the advice has stood there long enough to count as read, unlike in the visit before,
        // which was left at once.
        _tourist.Pass(4);
        BattleWalks.Begin(_tourist).Leave();

        OpenEasyBattle(("kitvo_poppytail", 12), ("kitsw_violetwhirl", 12));
        // Help is still at hand, with two dragons that have grown to level 12, but having been
        // told once, he isn't bothered with it again.
        Assert.NotNull(Selection.FindHelpAtHand());
        Assert.Null(Selection.FindObviousHelp());

        // Level 40 is so far above the team that the advice comes back, and a tap on it takes the
        // dragon along.
        OpenEasyBattle(("lamfo_glowfern", 40));
        BattleWalks.WaitForAdvice(_tourist, "Glowfern instead of");
        _tourist.Tap("growth");
        _tourist.Until(() => Selection.Dragons.Exists(static member => member?.Id == "lamfo_glowfern"));

        // Opens the same battle with the named dragons raised first; without any, the levels stay
        // as they were. The tier follows from the level by whole division: 10 gives 1, 11 gives 2
        // and 40 gives 4. The good chances are checked at each visit, since the test is about
        // advice to somebody who doesn't need it.
        void OpenEasyBattle(params (string Kind, int Level)[] grown)
        {
            BattleWalks.OpenTeamScreen(_tourist, 1, 1, 5, player =>
            {
                foreach (var (kind, level) in grown)
                {
                    var dragon = player.Game.Dragons.Find(dragon => dragon.Id == kind)!;
                    (dragon.Level, dragon.Tier) = (level, (level + 9) / 10);
                }
            });
            BattleWalks.WaitForOutlook(_tourist);
            Assert.Equal("Good chances", _tourist.Read("outlookPlate"));
        }
    }

    /// <summary>The one on the bench has more power and the missing colour.</summary>
    [Fact]
    public void Whoever_follows_the_advice_for_a_free_place_does_no_worse_than_with_the_one_that_he_has_sent_home()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 2, 2, 3, GiveStrongerDragonThatDoesWorse);
        BattleWalks.WaitForOutlook(_tourist);
        // Read while the team is still full, as the measure for whoever fills the place later.
        var before = ReadChances();

        _tourist.FindAll<TeamPanel>().Single().RemoveDragonFromCurrentTeam(Selection.Dragons.Single(static member => member!.Id == "twitu_coldspark")!.Uid);
        // The dragon was taken out by a direct call and not by a tap, so the test itself announces
        // the change.
        Selection.Changed.Invoke();
        BattleWalks.WaitForAdvice(_tourist, "a place is free");
        _tourist.Tap("growth");
        // A full team isn't enough: while the outlook is still foreseeing, the gauge may not yet
        // show the chances of the new team.
        _tourist.Until(() => !Selection.HasRoomForMore && !_tourist.FindAll<BattleOutlook>().Single().IsForeseeing);
        Assert.True(ReadChances() >= before);
    }

    /// <summary>As the trials went: with the team as it is, and with each of those that might come. Where nobody helps, he hears of a free draw.</summary>
    [Theory]
    [InlineData(4, 0.6, new[] { 0.75, 0.9 }, 1)]
    [InlineData(4, 0.6, new[] { 0.59, 0.58 }, 0)]
    [InlineData(5, 0.6, new[] { 0.5, 0.8 }, 1)]
    [InlineData(5, 0.6, new[] { 0.6, 0.61 }, null)]
    public void The_one_who_does_best_is_advised_but_only_a_free_place_is_filled_for_nothing(int members, double now, double[] trials, int? advised)
    {
        _tourist.Arrive();
        var team = Enumerable.Range(0, members).Select(static _ => (PlayerDragonData?)new PlayerDragonData { Id = "kitvo_poppytail", Level = 10, Tier = 1 }).ToList();
        // Each plan keeps the first members, up to one less than a full team, and adds a newcomer.
        // A team of four is thus filled up, while in a team of five the last one makes room.
        var plans = trials.Select(trial => new VictoryPlan(
            [new WayToGrow($"{trial}", PlaceKey: null, static () => { })],
            [.. team.Take(PlayerTeamData.TeamSize - 1), new PlayerDragonData { Id = "kitvo_poppytail" }])).ToList();

        var advice = new ProvenAdvice();
        // The trial function recognises a plan by its very list, not by the dragons in it, and
        // takes any other list for the present team. So Seek has to pass on the Team of the plan
        // itself. From 0.6, a free place is filled even at 0.59, the better of two small losses,
        // but an exchange that brings only 0.61 is dropped.
        advice.Seek((tried, _) => Odds(plans.FindIndex(plan => plan.Team == tried)), team, new(now, now), restriction: null, enemies: null, plans, plan: null);
        _tourist.Until(() => advice.Way != null);
        // Null becomes -1, which is also what FindIndex returns when the way belongs to none of
        // the plans, as a free draw does.
        Assert.Equal(advised ?? -1, plans.FindIndex(plan => plan.Steps[0] == advice.Way));

        Odds Odds(int plan) => plan < 0 ? new(now, now) : new(trials[plan], trials[plan]);
    }

    /// <summary>There nobody reads chances, but how many attacks it takes.</summary>
    [Theory]
    [InlineData(14, true)]
    [InlineData(1, false)]
    public void An_exchange_against_a_great_dragon_is_only_advised_when_the_team_strikes_harder_with_it(int level, bool isAdvised)
    {
        _tourist.Arrive();
        var content = ApplicationFacade.GetModel<BattleModel>().Content;
        var kinds = new[] { "twivo_scorchkin", "kittu_skyribbon", "saifo_fernspar", "skywi_custard", "kitsw_violetwhirl" };
        List<PlayerDragonData?> team = [.. kinds.Select(static kind => new PlayerDragonData { Uid = kind, Id = kind, Level = 8, Tier = 1 })];
        // The first one leaves and another of the same kind comes, with a Uid of its own. Against
        // the level 8 of the one who left, level 14 should strike harder and level 1 weaker.
        List<PlayerDragonData?> changed = [.. team.Skip(1), new() { Uid = "other", Id = kinds[0], Level = level, Tier = 1 }];
        var help = new WayToGrow("Take the other along!", PlaceKey: null, static () => { });

        var advice = new ProvenAdvice();
        var battle = new AttackRehearsal(content, content.Game.Battles.GetBattleByNodeIdAndMode("R1C3N6", ExplorationMode.Normal)!, BattleType.Alpha, (0, 0), team);
        // No odds are told, as none are read against a great dragon. The trials of the rehearsal
        // have to decide alone.
        advice.Seek(battle.Try, team, told: null, restriction: null, enemies: null, [new VictoryPlan([help], changed)], plan: null);
        _tourist.Until(() => advice.Way != null);
        // Some way is found in both cases, so only its being this very help tells whether the
        // exchange was advised.
        Assert.Equal(isAdvised, advice.Way == help);
    }

    /// <summary>
    /// The team has no red dragon, and a red one of level 12 waits, stronger than the member of
    /// level 5. The sheep and the fish make a lesson possible, and the free draw is used, so that
    /// lesson and exchange are what is left to advise.
    /// </summary>
    private static void GiveStrongerDragonThatDoesWorse(KeptPlayer player)
    {
        player.Draws.Count(new() { Id = "draw_daily" }, Currency.Free);
        (player.Wallet[ResourceType.Fish], player.Wallet[ResourceType.Egg]) = (500, 0);
        player.Game.Dragons.Clear();
        player.Game.TeamState.Teams[0].Dragons =
        [
            .. new[] { ("skytu_bobbin", 14), ("belfo_mosschime", 12), ("ramwi_butterhoof", 11), ("kitsw_violetwhirl", 10), ("twitu_coldspark", 5) }
                .Select((member, place) => new PlayerTeamData.Member { Uid = player.Rewards.GiveDragon(member.Item1, member.Item2).Uid, Position = place }),
        ];
        player.Rewards.GiveDragon("saivo_cinderjib", 12);
        player.Rewards.GiveDragon("sheep_1");
    }

    /// <summary>
    /// Does to the player what the text promises and waits for the gauge to rise. It needs advice
    /// of the form "Name can reach level 12!" on the screen, and fails with the text that it found
    /// instead. Only the level changes; sheep and fish aren't spent.
    /// </summary>
    private void FollowAdvice()
    {
        var before = ReadChances();
        var advice = Regex.Match(_tourist.Read("growthText"), @"(\w+) can reach level (\d+)!");
        Assert.True(advice.Success, _tourist.Read("growthText"));
        _tourist.Change(player =>
        {
            var pupil = player.Game.Dragons.Find(dragon => LocalizationUtils.GetDragonName(dragon.Id) == advice.Groups[1].Value)!;
            // The advice speaks of the level that is shown, FakeLevel, so only the difference is
            // added to the real one: if 10 is shown and 12 promised, Level rises by 2, whatever it
            // was.
            pupil.Level += int.Parse(advice.Groups[2].Value, CultureInfo.InvariantCulture) - pupil.FakeLevel;
        });
        // The gauge follows the change with some delay, and it has to end strictly higher; equal
        // chances let the wait fail.
        _tourist.Until(() => ReadChances() > before, $"better chances than {before}");
    }

    /// <summary>
    /// Read from the gauge on the screen at each call, so a value kept from before a change can be
    /// compared with a later one.
    /// </summary>
    private float ReadChances() => _tourist.FindAll<ChancesGauge>().Single().Level;

    /// <summary>A team that hardly ever wins loses few dragons in its victories.</summary>
    [Fact]
    public void A_free_place_is_to_be_filled_where_that_wins_far_more_battles_though_it_costs_dragons()
    {
        _tourist.Arrive();
        var content = ApplicationFacade.GetModel<BattleModel>().Content;
        var quests = content.Game.TieredQuests.GetTable<TieredQuestBattleData>().SelectMany(static set => set.BattleDataList!);
        var battle = new Rehearsal(content, quests.First(static battle => battle.Id == "blue easy 28"));
        List<PlayerDragonData?> full =
        [
            .. new[] { "skytu_bobbin", "saivo_cinderjib", "ramwi_butterhoof", "kitsw_violetwhirl", "belfo_mosschime" }
                .Select(static kind => new PlayerDragonData { Uid = kind, Id = kind, Level = 19, Tier = 2 }),
        ];
        // The team is the full one without its last member, Mosschime, whom the help would bring
        // back.
        var (team, help) = (full[..^1], new WayToGrow("Take Mosschime along!", PlaceKey: null, static () => { }));
        var (odds, filled) = (battle.Try(team), battle.Try(full));

        var advice = new ProvenAdvice();
        // The same rehearsal yields the odds that are told and judges the plan, so both teams are
        // measured in the same battle.
        advice.Seek(battle.Try, team, odds, restriction: null, enemies: null, [new VictoryPlan([help], full)], plan: null);
        _tourist.Until(() => advice.Way != null);
        Assert.Equal(help, advice.Way);
    }
}
