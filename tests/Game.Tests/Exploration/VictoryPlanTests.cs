/*
 * Checks the advice that VictoryPlan.Find gives after a defeat. From the lost team, the enemy's
 * power and, if known, the enemies' colors it makes a plan with a team and the steps that lead
 * there, or null when nothing helps. The tests read the steps' texts, run a step's Go and look at
 * the player's teams from the callback that Go ends with, or let a BattleSimulator count victories
 * before and after. Player data is there only once the tourist has arrived, so every test begins
 * with that.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Breeding;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Game.Tests.Exploration;

/// <summary>What a player is told to do after a defeat wins the battle more often.</summary>
public sealed class VictoryPlanTests : IDisposable
{
    /// <summary>
    /// Battles played for each team. It also bounds the gain that is demanded, to 60 / 10 = 6
    /// victories.
    /// </summary>
    private const int Battles = 60;
    private const string Newcomer = "skytu_bobbin";

    private readonly Tourist _tourist = new("veteran");

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Its_steps_win_more_battles()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 2, static player =>
        {
            // Whoever stands outside the first team goes, so that the trainable dragons read below
            // can serve as the team that has lost.
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            Enumerable.Range(0, 10).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_5", 1, 1));
        });
        var team = Tourist.Player.Dragons.TrainableDragons.ToList();
        for (var step = 1; step <= 4; step++)
        {
            // The levels are not given back between the passes, so the team stands 8, 16, 24 and
            // at last 32 levels below its start.
            team.ForEach(static dragon => dragon.Level -= 8);
            var plan = VictoryPlan.Find(team, Battle.SetupInfo.EnemyTeamPower, EnemyColors.Of(Battle), static () => { })!;
            var (before, after) = (CountVictories([.. team]), CountVictories(plan.Team));
            // Half of the defeats must turn into victories, but no more than 6 are asked for. From
            // 40 victories the gain is min(6, 10) = 6, from 56 it is min(6, 2) = 2, and a team
            // that wins all 60 need only stay as good.
            var gain = Math.Min(Battles / 10, (Battles - before) / 2);
            Assert.True(after >= before + gain, $"{before} to {after} of {Battles}: {string.Join(' ', plan.Steps.Select(static way => way.Text))}");
        }
    }

    [Fact]
    public void A_team_that_nothing_helps_is_told_no_steps()
    {
        _tourist.Arrive();
        var team = Tourist.Player.Dragons.TrainableDragons.Take(PlayerTeamData.TeamSize).ToList();
        // No step brings a team near such a power. The plan is null then, not a plan with an empty
        // list of steps.
        Assert.Null(VictoryPlan.Find(team, 1_000_000, enemies: null, static () => { }));
    }

    [Fact]
    public void Free_places_are_filled_before_anybody_is_taught()
    {
        _tourist.Arrive();
        // Only the member at position 2 stays in each team, which leaves free places both before
        // and behind it.
        Tourist.Player.GetTeams().ToList().ForEach(static team => team.Dragons.RemoveAll(static member => member.Position != 2));
        var team = SelectedTeam().OfType<PlayerDragonData>().ToList();
        // Filled by the callback when Go runs it, so it shows the team as the player would find it
        // on the screen that opens.
        List<PlayerDragonData?>? opened = null;
        var plan = VictoryPlan.Find(team, team.Sum(static member => member.GetPowerRating()) * 3, enemies: null, () => opened = SelectedTeam())!;
        Assert.Contains("Fill your team", plan.Steps[0].Text, StringComparison.Ordinal);
        // Distinct, because a plan that fills two places with the same dragon would also have the
        // full count.
        Assert.Equal(PlayerTeamData.TeamSize, plan.Team.Distinct().Count());

        plan.Steps[0].Go();
        // Sorted, since the newcomers may stand in other places than in the plan. Only the one who
        // was there before has to keep his place, which the next check looks at.
        Assert.Equal(plan.Team.Select(static member => member!.Uid).Order(), opened!.Select(static member => member?.Uid).Order());
        Assert.Equal(team[0], opened![2]);
    }

    [Fact]
    public void A_team_that_is_filled_takes_nobodys_place_in_another_that_has_more_of_the_same_dragons()
    {
        _tourist.Arrive();
        Tourist.Player.GetTeams().ToList().ForEach(static team => team.Dragons.RemoveAll(static member => member.Position > 1));
        var team = SelectedTeam().OfType<PlayerDragonData>().ToList();
        var plan = VictoryPlan.Find(team, team.Sum(static member => member.GetPowerRating()) * 3, enemies: null, static () => { })!;
        // The stranger is of a kind that the plan doesn't use, so the second team can be told from
        // the one that is about to be filled.
        var stranger = Tourist.Player.Dragons.TrainableDragons.First(dragon => !plan.Team.Exists(member => member!.Id == dragon.Id));
        // The second team gets all of the plan's members but the first, and the stranger. It looks
        // much like the wanted team, and Go must still fill the selected one and leave this one as
        // it was written.
        List<string> second = [.. plan.Team.Skip(1).Select(static member => member!.Uid), stranger.Uid];
        AbsentMembers.Write(1, second);

        plan.Steps[0].Go();
        Assert.Equal(second, Tourist.Player.GetTeams()[1].Dragons.Select(static member => member.Uid));
        Assert.Equal(PlayerTeamData.TeamSize, SelectedTeam().Count(static member => member != null));
    }

    [Fact]
    public void Who_takes_the_advised_dragon_finds_it_in_the_team()
    {
        _tourist.Arrive();
        // The second member is cut down to one star and level 1, which makes him the one to
        // replace. The enemy's power is summed up after that, so it equals the weakened team's.
        var team = SelectedTeam().OfType<PlayerDragonData>().ToList();
        (team[1].Tier, team[1].Level) = (1, 1);
        List<PlayerDragonData?>? opened = null;
        var plan = VictoryPlan.Find(team, team.Sum(static member => member.GetPowerRating()), enemies: null, () => opened = SelectedTeam())!;
        Assert.Contains("instead of", plan.Steps[0].Text, StringComparison.Ordinal);

        // He has looked at another team since the defeat.
        Tourist.Player.CurrentlySelectedTeamIndex = 1;
        plan.Steps[0].Go();
        // Intersect yields in the order of the opened team, so this also checks that the others
        // have kept their order.
        Assert.Equal(team.Where(member => member != team[1]), opened!.Intersect(team));
        Assert.DoesNotContain(null, opened!);
        // Go has to select the team that lost before it changes anything, or the advised dragon
        // would land in the team the player looked at last.
        Assert.Equal(0, Tourist.Player.CurrentlySelectedTeamIndex);
    }

    [Fact]
    public void Who_has_lost_with_his_second_team_is_led_to_the_first_when_that_is_stronger()
    {
        _tourist.Arrive();
        var first = Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam).ToList();
        // The four weakest dragons are handed over as the team that lost, and the enemy is just as
        // strong as the first team. Changing the team is then enough, and the plan has a single
        // step.
        var second = Tourist.Player.Dragons.TrainableDragons.OrderBy(static dragon => dragon.GetPowerRating()).Take(4).ToList();
        Tourist.Player.CurrentlySelectedTeamIndex = 1;
        int? chosen = null;
        var plan = VictoryPlan.Find(second, first.Sum(static member => member.GetPowerRating()), enemies: null, () => chosen = Tourist.Player.CurrentlySelectedTeamIndex)!;
        plan.Steps[0].Go();
        Assert.Equal(("Take Team 1, it is stronger!", 0), (Assert.Single(plan.Steps).Text, chosen));
    }

    [Fact]
    public void A_newcomer_is_raised_as_far_as_was_said_and_then_asked_into_the_team()
    {
        _tourist.Arrive();
        // Prepares the kept player so that raising the newcomer is the best advice; see
        // GiveNewcomer.
        BattleWalks.OpenTeamScreen(_tourist, 3, 1, 2, GiveNewcomer);
        BattleWalks.WaitForOutlook(_tourist);
        BattleWalks.WaitForAdvice(_tourist, "Bobbin to level 15");

        _tourist.Tap("growth");
        _tourist.WaitFor<NurturingView>();
        _tourist.Settle();
        Assert.Contains("level 15", _tourist.Read("progressText"), StringComparison.Ordinal);
        _tourist.Tap("action");
        _tourist.Settle();
        // Asks Lesson for the teachers that fit the pupil and picks just these, so the lesson ends
        // at the level that was advised and not beyond it.
        Lesson.Find(Tourist.Player.Dragons.AllDragons.Single(static dragon => dragon.Id == Newcomer), Lesson.FindTeachers(), fish: 1000)!.Teachers.ForEach(teacher => _tourist.Pick(teacher.Id!));
        _tourist.Tap("action");
        _tourist.WaitForPopup<LevelUpPopupHandler>();
        _tourist.Pass(1);
        _tourist.Tap("button");
        _tourist.ClosePopups();
        _tourist.Back();

        Assert.Equal(15, Tourist.Player.Dragons.AllDragons.Single(static dragon => dragon.Id == Newcomer).Level);
        // The same dragon is now worth a place, so the advice goes over from raising it to taking
        // it in.
        BattleWalks.WaitForAdvice(_tourist, "Bobbin instead of");
    }

    [Fact]
    public void Nobody_is_taught_whose_place_in_the_team_a_better_one_is_about_to_take()
    {
        _tourist.Arrive();
        // Everybody in the first team gets the highest level and stars, then one falls back to
        // level 1 and gets a rival of its own kind at level 8. The rival is about to take that
        // place, so lessons for the weak one would be wasted.
        _tourist.Change(static player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            player.Game.Dragons.ForEach(dragon => (dragon.Level, dragon.Tier) = (player.KindOf(dragon).MaxLevel, player.KindOf(dragon).MaxTier));
            var weakest = player.Game.Dragons[0];
            (weakest.Level, weakest.Tier) = (1, 1);
            player.Rewards.GiveDragon(weakest.Id, 8, 1);
            Enumerable.Range(0, 10).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_5", 1, 1));
        });
        var team = Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam).ToList();
        var plan = VictoryPlan.Find(team, team.Sum(static member => member.GetPowerRating()), enemies: null, static () => { })!;

        // The level tells the two of the same kind apart: 8 is the rival, 1 the member who has to
        // go.
        Assert.Equal(8, plan.Steps[0].Dragon!.Level);
    }

    /// <summary>
    /// Without a star the star comes first. With the stars of the goal, the goal's level is named,
    /// as in 1 to 3. When the goal has one more star, the way there is split: from level 9 the
    /// advice stops at 15 although the goal is 18, and from level 16 it asks for the star.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 1, 3, "New for the team: get {0} a star!")]
    [InlineData(1, 1, 1, 3, "New for the team: raise {0} to level 3!")]
    [InlineData(1, 9, 2, 18, "New for the team: raise {0} to level 15!")]
    [InlineData(1, 16, 2, 18, "New for the team: get {0} a star!")]
    public void Who_may_join_the_team_once_it_has_grown_is_told_the_next_step(int stars, int level, int starsThen, int levelThen, string advice)
    {
        _tourist.Arrive();
        PlayerDragonData dragon = new() { Uid = "new", Id = "kitvo_poppytail", Tier = stars, Level = level };
        PlayerDragonData grown = new() { Uid = "new", Id = "kitvo_poppytail", Tier = starsThen, Level = levelThen };
        Assert.Equal(Numbers.Fill(advice, WayToGrow.Name(dragon)), WayToGrow.ToJoin(dragon, grown).Text);
    }

    [Fact]
    public void Whom_the_player_was_told_to_raise_is_named_everywhere_until_its_next_star()
    {
        _tourist.Arrive();
        _tourist.Change(static player => Enumerable.Range(0, 10).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_5", 1, 1)));
        var team = Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam).ToList();
        // Far enough down that several members are worth teaching; the plan has to offer two to
        // choose from.
        team.ForEach(static dragon => dragon.Level -= 24);
        var pupils = Plan().ConvertAll(static step => step.Dragon!);
        Assert.Equal(2, pupils.Count);
        // Each pass remembers another pupil, and the later one takes over from the earlier. Both
        // the plan and FindPupil must put him first, or the screens would name different dragons.
        foreach (var pupil in pupils)
        {
            Protege.Remember(pupil);
            Assert.Equal(pupil, Plan()[0].Dragon);
            Assert.Equal(pupil, WayToGrow.FindPupil(team));
        }

        // One more star fulfils the advice, and the remembered pupil is let go.
        pupils[1].Tier++;
        Assert.Null(Protege.Find());

        // Now he follows a plan of his own.
        Protege.Adopt(pupils[0]);
        // Unlike Remember, a second Adopt does not push out the pupil who is already followed, so
        // the plan still begins with the first.
        Protege.Adopt(pupils[1]);
        Assert.Equal(pupils[0], Plan()[0].Dragon);

        // Finds the plan anew at each call, so that it sees who is remembered by now. The enemy
        // has twice the team's present power.
        List<WayToGrow> Plan() => [.. VictoryPlan.Find(team, team.Sum(static member => member.GetPowerRating()) * 2, enemies: null, changeTeam: null)!.Steps];
    }

    [Fact]
    public void The_dragons_below_an_advice_are_those_that_stand_in_the_team_where_it_leads()
    {
        _tourist.Arrive();
        _tourist.Change(GiveNewcomer);
        // With one place free, the first step fills the team and the second raises somebody. The
        // popup must show the team as it is after the first step.
        Tourist.Player.GetTeams().ToList().ForEach(static team => team.Dragons.RemoveAll(static member => member.Position == 2));
        var team = SelectedTeam().OfType<PlayerDragonData>().ToList();
        List<PlayerDragonData?>? opened = null;
        // Twice the power of the team with its gap, so that filling the place alone is not enough
        // and a second step follows.
        var lost = new LostBattle(team) { EnemyPower = team.Sum(static member => member.GetPowerRating()) * 2 };
        void TryAgain() => opened = SelectedTeam();
        DefeatAdvice.Show(lost, TryAgain, DefeatAdvice.FindPlan(lost, TryAgain));
        var tip = _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        Assert.Contains("raise", tip.Plan!.Steps[1].Text, StringComparison.Ordinal);

        tip.Plan.Steps[0].Go();
        // The order doesn't matter here, only that the dragons in the popup are those the player
        // then finds in his team.
        Assert.Equal(tip.BestDragonsUids.Order(), opened!.Select(static member => member!.Uid).Order());
    }

    /// <summary>
    /// Leaves the first team at level 10 with one star, without scales, and gives the newcomer at
    /// level 1 and sheep of five sizes.
    /// </summary>
    private static void GiveNewcomer(KeptPlayer player)
    {
        player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
        player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (10, 1));
        // The first team must hold a dragon of the newcomer's kind. It becomes another kind, so
        // that the one given below is the only one and the tests can find it with Single.
        player.Game.Dragons.Find(static dragon => dragon.Id == Newcomer)!.Id = "saitu_merrymast";
        player.Game.Resources.FindAll(static resource => resource.Type.IsScale()).ForEach(static resource => resource.Amount = 0);
        player.Rewards.GiveDragon(Newcomer, 1, 1);
        Enumerable.Range(1, 5).ToList().ForEach(size => player.Rewards.GiveDragon($"sheep_{size}", 1, 1));
    }

    /// <summary>
    /// The selected team by places, with null where nobody stands. Callers who need only the
    /// members filter with OfType.
    /// </summary>
    private static List<PlayerDragonData?> SelectedTeam() =>
        BattleUtil.GetBattleTeamsFromPlayerTeamData(Tourist.Player.GetTeams())[Tourist.Player.CurrentlySelectedTeamIndex];

    private static int CountVictories(List<PlayerDragonData?> team)
    {
        // Both teams of a comparison get seeds drawn with the same arguments and meet the same
        // enemies. One simulator serves two threads, and the result lies between 0 and Battles.
        var simulator = new BattleSimulator(Battle.Content, team, Battle.Data.RawData!);
        return BattleSimulator.DrawSeeds(1, Battles).AsParallel().WithDegreeOfParallelism(2).Count(seed => simulator.Play(seed).IsWon);
    }
}
