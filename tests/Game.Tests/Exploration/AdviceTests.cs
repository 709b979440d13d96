/*
 * Shows a defeat to a player in a known state and checks the tip he gets: its words, where its
 * button leads and which dragons it names. Lose strips the player of everything that could help,
 * lets Prepare give back one thing, and shows a made-up lost battle. LoseWith starts from an open
 * team screen instead, so that the tip can be held against the chances told there. The player has
 * to be changed before the tip is looked for, because the advice goes by what he has at that
 * moment.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Kelvar.Match3;
using Kelvar.Navigation;
using Ombrel.Match3Engine;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Exploration;

/// <summary>What a tip after a defeat promises can be done where its button leads, at once and with what the player has.</summary>
public sealed class AdviceTests : IDisposable
{
    /// <summary>
    /// Handed in as the reason for the defeat, so a test can see whether the tip repeats it.
    /// </summary>
    private const string Lesson = "Beat the healers first!";

    private readonly Tourist _tourist = new("veteran");

    public AdviceTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// Each state names a part of the tip's text and the view behind its button. A copy on a nest
    /// or in the team can't be given away, so those tips send the player to Practice Flight. With
    /// both a copy and a hatched dragon, the star goes first.
    /// </summary>
    [Theory]
    [InlineData("has hatched dragons", "A new dragon has hatched", typeof(RewardSequenceView))]
    [InlineData("has hatched dragons, but no room", "Practice Flight", typeof(TieredQuestView))]
    [InlineData("has the copy for a star", "can earn a star now", typeof(NurturingView))]
    [InlineData("has the copy for a star and hatched dragons", "can earn a star now", typeof(NurturingView))]
    [InlineData("has the copy for a star on a nest", "Practice Flight", typeof(TieredQuestView))]
    [InlineData("has the copy for a star in the team", "Practice Flight", typeof(TieredQuestView))]
    [InlineData("has sheep and grown dragons", "can reach level", typeof(NurturingView))]
    [InlineData("has doubles to spare", "can reach level 15", typeof(NurturingView))]
    public void Whoever_follows_a_tip_gets_what_it_says(string who, string told, Type place)
    {
        var tip = Lose(who);
        Assert.Contains(told, _tourist.Read(), StringComparison.Ordinal);
        // A tip with a plan has a button for each step, and the first is tapped. A tip with a
        // single way has just a yes.
        _tourist.Tap(tip.Plan == null ? "yes" : "MultiVerticalButtonsBlock/first");
        _tourist.Settle();

        Assert.IsType(place, Tourist.Screen.CurrentView);
        Assert.Null(Tourist.Screen.CurrentPopup);
        // A way that raises a dragon must open at that very dragon. Ways such as hatching name
        // none, and then there is nothing to compare.
        if (tip.Way!.Dragon is { } pupil)
        {
            Assert.Equal(pupil.Uid, ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData!.Uid);
        }
    }

    /// <summary>He needs nothing more, so he isn't sent to another battle for it.</summary>
    [Theory]
    [InlineData("has sheep and grown dragons", @"a team like yours usually wins here\. <sprite=\d+>\s\w+ can reach level")]
    [InlineData("has hatched dragons, but no room", @"a team like yours usually wins here\. Every board is new, so just try again!")]
    public void Who_only_had_bad_luck_hears_what_he_has_at_hand(string who, string told)
    {
        // With an outlook given, Lose looks for no plan, so the text has the comfort and at most
        // one thing that can be done at once.
        Lose(who, Chances.Risky);
        Assert.Matches(told, _tourist.Read());
    }

    [Fact]
    public void Who_has_just_lost_the_battle_for_a_sheep_is_not_sent_back_there_for_it()
    {
        // The team is weakened so that it loses the battle that is played below.
        BattleWalks.OpenTeamScreen(_tourist, 2, 4, 3, BattleWalks.Weaken);
        // Before the defeat this battle is the nearest way to a sheep. The same search after it
        // must name another place.
        Assert.Contains("Battle 21 ", WayToSheep.Find()!.Text, StringComparison.Ordinal);
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleDefeatScreen>(_tourist);
        _tourist.Tap("giveUp");
        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();

        Assert.Contains("Practice Flight", WayToSheep.Find()!.Text, StringComparison.Ordinal);
    }

    /// <summary>
    /// The quests bring fish from level 6 on, so level 5 gets the usual tip. Bad luck gets it at
    /// level 6 too, as that player's team is good enough.
    /// </summary>
    [Theory]
    [InlineData(5, false, typeof(DefeatRedirectionRosterPopupHandler))]
    [InlineData(6, false, typeof(DefeatRedirectionQuestsPopupHandler))]
    [InlineData(6, true, typeof(DefeatRedirectionRosterPopupHandler))]
    public void Who_has_no_fish_is_sent_to_the_quests_when_they_bring_some_unless_he_only_had_bad_luck(int level, bool wasBadLuck, Type tip)
    {
        // The quests are renewed last, when level and unlocked state are already set, so they fit
        // the level of the case.
        _tourist.Change(player =>
        {
            BattleWalks.Weaken(player);
            player.Wallet[ResourceType.Fish] = 0;
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(level);
            player.Quests.State.UnlockedState.Clear();
            player.Quests.Renew();
        });
        DefeatAdvice.Show(new LostBattle([]) { Outlook = wasBadLuck ? Chances.Risky : null }, static () => { });
        // Waits for any popup, so a wrong one fails at the type check and not by running out of
        // time.
        _tourist.Until(static () => Tourist.Screen.CurrentPopup != null);
        Assert.IsType(tip, Tourist.Screen.CurrentPopup!.CurrentHandler);
    }

    [Fact]
    public void Who_has_nothing_to_raise_anybody_with_is_told_to_try_again()
    {
        // No way is found at all, so the text has to do without one.
        Assert.Null(Lose("is new").Way);
        Assert.Contains("just try again", _tourist.Read(), StringComparison.Ordinal);
    }

    /// <summary>
    /// The same column is set off in both cases. It strikes the enemy in place 5 and misses the one
    /// in place 1, so the second player has struck nobody and is reminded.
    /// </summary>
    [Theory]
    [InlineData(5, false)]
    [InlineData(1, true)]
    public void Only_who_has_struck_nobody_is_reminded_of_dark_columns(int enemies, bool isReminded)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([enemies], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var outermost = fight.MakeSpecial(6, 2, TileType.Column);
        // Swapping a special tile with itself sets it off where it is.
        fight.Move(new TileSwap(outermost, outermost));
        fight.Rest();
        // Ends the battle as lost right after the one move, so that move is all there is to
        // remember.
        fight.Battle.InstanceData.End(isVictory: false, alphaDamage: 0);

        Assert.Equal(isReminded, DefeatAdvice.Encourage(LostBattle.Remember(fight.Battle.Model)!, "popup_post_battle_defeat_no_growth").Contains("Dark columns", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(3, "Decent chances", "A team like yours usually wins here.")]
    [InlineData(20, "Even chances", "Your team can win here.")]
    [InlineData(99, "Hardly a chance", "This battle is still far too hard for your team.")]
    public void A_defeat_is_judged_by_the_chances_that_were_told_before_the_battle(int levelsBehind, string before, string after)
    {
        // Dragons outside the team are removed, so nobody better can step in. Levels stop at 1: a
        // dragon of level 30 that is 20 behind fights at 10, and one that is 99 behind at 1.
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            player.Game.Dragons.ForEach(dragon => dragon.Level = Math.Max(dragon.Level - levelsBehind, 1));
        });
        Assert.Contains(before, ReadChances(), StringComparison.Ordinal);

        LoseWith([.. Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam)]);
        Assert.Contains(after, _tourist.Read(), StringComparison.Ordinal);
        // The lesson is left out when the battle is far too hard, since following it wouldn't
        // help.
        Assert.Equal(levelsBehind < 99, _tourist.Read().Contains(Lesson, StringComparison.Ordinal));
    }

    /// <summary>The team screen keeps its word when an exchange hardly matters, so it may have told more than the team does by itself.</summary>
    [Theory]
    [InlineData(0.9, "A team like yours usually wins here.")]
    [InlineData(0.6, "Your team can win here.")]
    public void A_defeat_is_no_harder_than_the_player_was_told_nor_any_easier(double victories, string verdict)
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, BattleWalks.Weaken);

        // The odds told before are handed in, and the verdict must follow them whatever the
        // weakened team would reach. The health is 0.7 in both cases, so the share of victories
        // decides.
        LoseWith([.. Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam)], told: new(victories, 0.7));
        Assert.Contains(verdict, _tourist.Read(), StringComparison.Ordinal);
    }

    /// <summary>
    /// Winning alone isn't enough for good chances: 0.9 with health 0.4 is just a team that can
    /// win, while 0.97 with 0.6 is good. From 0.9 to 0.92 the player would read the same as before,
    /// so nothing is promised.
    /// </summary>
    [Theory]
    [InlineData(0.9, 0.4, 0.97, 0.6, "After this, your chances are good:")]
    [InlineData(0.3, 0.1, 0.9, 0.4, "After this, your team can win:")]
    [InlineData(0.9, 0.4, 0.92, 0.42, null)]
    public void An_advice_promises_what_the_team_screen_will_say(double before, double healthBefore, double after, double healthAfter, string? promise) =>
        Assert.Equal(promise, new VictoryPlan([], []).Promise(new(before, healthBefore), new(after, healthAfter))?.Headline);

    [Fact]
    public void Who_has_trained_his_team_on_the_way_back_to_the_map_is_told_what_it_can_do_now()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3);
        // The beaten team is made of copies with the same Uids but at level 1. The player's own
        // dragons are far stronger, which looks as if they had been trained since the battle.
        LoseWith([.. Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam).Select(static dragon => new PlayerDragonData { Uid = dragon.Uid, Id = dragon.Id, Tier = 1, Level = 1 })]);

        Assert.Contains("Your team has grown and usually wins here now.", _tourist.Read(), StringComparison.Ordinal);
    }

    [Fact]
    public void The_team_screen_confirms_the_chances_that_an_advice_has_promised()
    {
        BattleWalks.OpenTeamScreen(_tourist, 4, 1, 3);
        // The weakest dragons have lost, so a better team is at hand and the plan can promise good
        // chances.
        LoseWith([.. Tourist.Player.Dragons.TrainableDragons.OrderBy(static dragon => dragon.GetPowerRating()).Take(PlayerTeamData.TeamSize)]);
        Assert.Contains("After this, your chances are good:", _tourist.Read(), StringComparison.Ordinal);

        _tourist.Tap("MultiVerticalButtonsBlock/first");
        _tourist.WaitFor<BattleInfoView>();
        // The step has been taken and the team screen is open. Its own estimate has to agree with
        // the promise.
        Assert.Equal("Good chances", ReadChances());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(7000)]
    public void Advice_for_a_battle_with_a_rule_speaks_of_those_that_may_fight_there(int enemyPower)
    {
        // A hatched dragon and a sheep are within reach, so there are also tips that could lead to
        // dragons the rule keeps out.
        _tourist.Change(player =>
        {
            BattleWalks.Weaken(player);
            Hatch(player);
            player.Rewards.GiveDragon("sheep_5");
        });
        var rule = BattleDatabase.Get().GetTeamRestrictionDataByName("three stars at most")!;
        // The beaten team keeps the rule itself, so a dragon that doesn't could come in through
        // the advice alone.
        var team = Tourist.Player.Dragons.TrainableDragons.Where(dragon => rule.Admits(dragon.Data!)).Take(PlayerTeamData.TeamSize).ToList();
        var lost = new LostBattle(team, Restriction: rule) { EnemyPower = enemyPower };
        DefeatAdvice.Show(lost, static () => { }, DefeatAdvice.FindPlan(lost, static () => { }));
        var tip = _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();

        // Checked first, because the assertion for all below would pass on an empty list.
        Assert.NotEmpty(tip.BestDragonsUids);
        // Looks at the dragons shown and at those named by the plan's steps, or by the single way
        // when there is no plan.
        Assert.All(tip.BestDragonsUids.Select(uid => Tourist.Player.Dragons[uid]).Concat((tip.Plan?.Steps ?? [tip.Way!]).Select(way => way.Dragon!)), dragon => Assert.True(rule.Admits(dragon.Data!), dragon.Id));
    }

    [Fact]
    public void Nobody_is_told_to_take_a_dragon_that_has_just_fought_in_the_stead_of_one_on_its_nest()
    {
        // The first member of the team goes to the nest, and at level 1 it is also the one that is
        // easiest to replace.
        _tourist.Change(static player =>
        {
            var nesting = player.Game.Dragons.Find(dragon => dragon.Uid == player.Game.TeamState.Teams[0].Dragons[0].Uid)!;
            (nesting.Tier, nesting.Level) = (1, 1);
            Nest(player, nesting);
        });
        var members = Tourist.Player.Dragons.AllDragons.Where(static dragon => dragon is { IsInTeam: true, BusySpot: null }).ToList();
        // Chosen by the same search that fills a team, so it is the dragon that would have stood
        // in for the nesting one in the battle.
        var standIn = BattleTeamSelection.FindBest(Tourist.Player.Dragons.TrainableDragons, new TeamRestrictionSlotData(), [.. members], enemies: null)!;
        DefeatAdvice.Show(new LostBattle([.. members, standIn]), static () => { });

        Assert.DoesNotContain($"Take {WayToGrow.Name(standIn)}", _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>().Way?.Text ?? "", StringComparison.Ordinal);
    }

    /// <summary>Nobody stood in the first place, and the rule speaks of the third.</summary>
    [Fact]
    public void A_team_that_is_filled_up_after_a_defeat_may_still_fight_there()
    {
        var rule = BattleDatabase.Get().GetTeamRestrictionDataByName("yellow in the middle")!;
        // One dragon of each kind, so that no kind stands in the team twice.
        var dragons = Tourist.Player.Dragons.TrainableDragons.DistinctBy(static dragon => dragon.Id).ToList();
        var yellow = dragons.First(dragon => rule.GetSlot(2).Admits(dragon.Data!));
        var others = dragons.FindAll(dragon => !rule.GetSlot(2).Admits(dragon.Data!));

        // Places count from zero, so the yellow dragon at index 2 stands third, as the rule wants.
        // The gap is in front of it, and closing it by moving the others up would break the rule.
        var plan = DefeatAdvice.FindPlan(new LostBattle([null, others[0], yellow, others[1], others[2]], Restriction: rule) { EnemyPower = 7000 }, static () => { })!;

        Assert.DoesNotContain(null, plan.Team);
        Assert.True(rule.IsMetBy(plan.Team, DragonDatabase.Get()));
    }

    [Fact]
    public void Who_was_almost_alone_in_a_battle_with_a_rule_hears_so_and_is_promised_the_team_that_he_finds_there()
    {
        BattleWalks.OpenTeamScreen(_tourist, 3, 1, 4);
        var battle = ApplicationFacade.GetModel<BattleModel>();
        // Noted before the battle's team is thinned out. This is what the player finds when he
        // comes back, and the plan must promise exactly that.
        var found = _tourist.FindAll<TeamPanel>().Single().GetCurrentlySelectedTeamDragons();
        // One dragon stays in its place and the rest are empty, so the reason for the defeat is
        // the room in the team.
        battle.PlayerTeam = [null, null, found[2], null, null];

        Assert.Equal("Your team still had room. Take more dragons along!", DefeatReason.Find(battle));
        var rule = BattleDatabase.Get().GetTeamRestrictionDataByName(battle.Data.RawData!.TeamRestrictionId);
        var lost = new LostBattle(battle.PlayerTeam, Restriction: rule) { EnemyPower = battle.SetupInfo.EnemyTeamPower, Enemies = EnemyColors.Of(battle) };
        Assert.Equal(found, DefeatAdvice.FindPlan(lost, static () => { })!.Team);
    }

    [Fact]
    public void Who_has_sent_a_guest_almost_alone_is_asked_to_fill_the_team_and_not_told_that_the_battle_is_too_hard()
    {
        var rule = BattleDatabase.Get().GetTeamRestrictionDataByName("nettles lanterns")!;
        // Keeps the guest and empties the other places without moving anybody, since the rule goes
        // by place.
        var lost = new LostBattle([.. BattleTeamSelection.FitTeam(rule, enemies: null).Select(static member => member is { IsGuest: true } ? member : null)], "There was room.", rule)
        {
            EnemyPower = 7000,
            Outlook = Chances.Hard,
            IsLostCause = true,
        };
        DefeatAdvice.Show(lost, static () => { });
        var tip = _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();

        // The battle was marked as hard and as a lost cause, yet no verdict is given: an almost
        // empty team says little about what a full one can do. The lesson stays.
        Assert.Equal(("Fill your team!", "There was room.", null), (tip.Way!.Text, tip.Lost!.Lesson, tip.Lost.Verdict));
    }

    /// <summary>A dragon that hatches now has no place there, or hardly one.</summary>
    [Theory]
    [InlineData("nettles lanterns", "is new", "just try again", 1)]
    [InlineData("nettles lanterns", "has hatched dragons", "Practice Flight", 1)]
    [InlineData("nettles lanterns", "has sheep and grown dragons", "can reach level", 1)]
    [InlineData("hales kites", "has hatched dragons", "Practice Flight", 2)]
    [InlineData("gloamtail of level 9", "has hatched dragons", "A new dragon has hatched", 4)]
    public void Who_has_lost_beside_guests_hears_what_helps_his_own_dragons_there(string battle, string who, string told, int own)
    {
        // The last number of each case is how many places the guests leave to the player's own
        // dragons. With four, a hatched dragon is worth having, while with one or two it is passed
        // over.
        var rule = BattleDatabase.Get().GetTeamRestrictionDataByName(battle)!;
        var tip = Lose(who, rule: rule);

        Assert.Contains(told, _tourist.Read(), StringComparison.Ordinal);
        // Guests aren't among the dragons shown, so the count must match the places that are the
        // player's own.
        Assert.Equal(own, tip.BestDragonsUids.Count);
        Assert.DoesNotContain("strongest", _tourist.Read(), StringComparison.Ordinal);
    }

    private string ReadChances()
    {
        // The chances are worked out after the screen has opened, so the plate is read when they
        // are there.
        BattleWalks.WaitForOutlook(_tourist);
        return _tourist.Read("outlookPlate");
    }

    /// <summary>Leaves the team screen, as if this team had just been beaten there.</summary>
    private void LoseWith(List<PlayerDragonData> team, Odds? told = null)
    {
        var battle = ApplicationFacade.GetModel<BattleModel>();
        _tourist.Back();
        _tourist.WaitFor<RootExplorationView>();
        DefeatAdvice.Offer(
            new LostBattle(team, Lesson) { EnemyPower = battle.SetupInfo.EnemyTeamPower, Enemies = EnemyColors.Of(battle), Rehearsal = new(battle.Content, battle.Data.RawData!), Foretold = told },
            static () => ApplicationFacade.GetManager<KelvarNavigationManager>().AddView<BattleInfoView>());
        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        _tourist.Settle();
    }

    /// <returns>What he is told then.</returns>
    private DefeatRedirectionRosterPopupHandler Lose(string who, Chances? outlook = null, TeamRestrictionData? rule = null)
    {
        // Closes the other ways to help first: spare dragons, eggs, tokens and the free draw of
        // the day. Prepare comes last, or what it gives would be cleared away again.
        _tourist.Change(player =>
        {
            BattleWalks.Weaken(player);
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            player.Game.Resources.FindAll(static resource => resource.Type is ResourceType.Egg or ResourceType.DragonTokenBasic or ResourceType.DragonTokenPremium).ForEach(static resource => resource.Amount = 0);
            player.Draws.Count(player.Content.Shop.GetGacha()!.Daily!, Currency.Free);
            Prepare(player, who);
        });
        MapWalks.Map.IsBarred = true;
        var team = rule != null ? BattleTeamSelection.FitTeam(rule, enemies: null) : [.. Tourist.Player.Dragons.AllDragons.Where(static dragon => dragon.IsInTeam)];
        var lost = new LostBattle(team, Restriction: rule) { EnemyPower = 7000 };
        // A plan is looked for when no outlook is given. With an outlook the defeat is judged by
        // that, and null goes in the plan's place.
        DefeatAdvice.Show(lost with { Outlook = outlook }, static () => { }, outlook == null ? DefeatAdvice.FindPlan(lost, static () => { }) : null);
        var tip = _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        _tourist.Settle();
        return tip;
    }

    /// <summary>
    /// The names are those of the test cases. One that isn't listed here changes nothing, so a
    /// misspelt case would run with the bare player.
    /// </summary>
    private static void Prepare(KeptPlayer player, string who)
    {
        switch (who)
        {
            case "is new": player.Wallet[ResourceType.Xp] = 0; break;
            case "has hatched dragons": Hatch(player); break;
            case "has hatched dragons, but no room": Hatch(player); FillRoster(player); break;
            case "has the copy for a star": GiveCopy(player); break;
            case "has the copy for a star and hatched dragons": GiveCopy(player); Hatch(player); break;
            case "has the copy for a star on a nest": Nest(player, GiveCopy(player)); break;
            // The copy takes the fifth place of the team by its Uid, which makes it a member that
            // can't be given away for a star.
            case "has the copy for a star in the team": player.Game.TeamState.Teams[0].Dragons[4].Uid = GiveCopy(player).Uid; break;
            case "has sheep and grown dragons": GiveSheepToGrown(player); break;
            case "has doubles to spare": Enumerable.Range(0, 25).ToList().ForEach(_ => player.Rewards.GiveDragon("skyfo_limeboat")); break;
        }
    }

    private static void Hatch(KeptPlayer player)
    {
        player.Wallet[ResourceType.Egg] = 1;
        player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().Find(static slot => slot.HatchType == HatchSlotType.Common)!.Guid!);
        // The eggs' time ended a minute ago, so they are ready as soon as the player looks.
        player.Nests.State.Slots[0].Rewards.ForEach(egg => egg.EndTime = player.Now - 60_000);
    }

    private static void FillRoster(KeptPlayer player)
    {
        // Each gift adds a dragon to the counted list, so this ends at 100. They are locked, as
        // unlocked doubles of this kind would be something to raise others with.
        while (player.Game.Dragons.Count < 100)
        {
            player.Rewards.GiveDragon("skyfo_limeboat").IsLocked = true;
        }
    }

    /// <returns>The copy that a member of the team needs for its fifth star, and nothing else.</returns>
    private static PlayerDragonData GiveCopy(KeptPlayer player)
    {
        // Takes the first dragon whose kind can reach a fifth star and puts it right before that,
        // at four stars and the level for the next. The scales below cover the rest of the price,
        // so the copy alone is missing.
        var star = player.Game.Dragons.First(dragon => player.KindOf(dragon).MaxTier >= 5);
        (star.Tier, star.Level) = (4, player.Content.GetTrainLevel(5));
        foreach (var scale in Enum.GetValues<ResourceType>().Where(static type => type.IsScale()))
        {
            player.Wallet[scale] = 100;
        }

        return player.Rewards.GiveDragon(star.Id, 30, 3);
    }

    private static void Nest(KeptPlayer player, PlayerDragonData dragon)
    {
        // Searches for the first kind that can breed with this dragon, as the nest takes a pair.
        // Starting it keeps both busy.
        var partner = player.Content.Dragons.AllDragons.First(kind => BreedingPair.Of(player.Content, player.KindOf(dragon), kind) != null);
        player.Breeding.Start(BreedingPair.SpotId, dragon, player.Rewards.GiveDragon(partner.Id!, 1, 1));
    }

    /// <summary>Only the last levels are left, which would hardly be felt in a battle.</summary>
    private static void GiveSheepToGrown(KeptPlayer player)
    {
        // All stand at their highest tier and at the level that GetTrainLevel gives for it, so
        // stars are out of the question and the sheep is left to raise them with.
        foreach (var dragon in player.Game.Dragons)
        {
            (dragon.Tier, dragon.Level) = (player.KindOf(dragon).MaxTier, player.Content.GetTrainLevel(player.KindOf(dragon).MaxTier));
        }

        player.Rewards.GiveDragon("sheep_5");
    }
}
