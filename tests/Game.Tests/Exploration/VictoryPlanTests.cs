using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Game.Tests.Exploration;

/// <summary>What a player is told to do after a defeat wins the battle more often.</summary>
public sealed class VictoryPlanTests : IDisposable
{
    private const int Battles = 60;

    private readonly Tourist _tourist = new("veteran");

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Its_steps_win_more_battles()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 2, static player =>
        {
            player.Game.Dragons.RemoveAll(dragon => !player.Game.TeamState.Teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
            Enumerable.Range(0, 10).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_5", 1, 1));
        });
        var team = Tourist.Player.Dragons.TrainableDragons.ToList();
        for (var step = 1; step <= 4; step++)
        {
            team.ForEach(static dragon => dragon.Level -= 8);
            var plan = VictoryPlan.Find(team, Battle.SetupInfo.EnemyTeamPower, EnemyColors.Of(Battle), static () => { })!;
            var (before, after) = (CountVictories([.. team]), CountVictories(plan.Team));
            Assert.True(after >= before + (Battles / 10), $"{before} to {after} of {Battles}: {plan.Headline} {string.Join(' ', plan.Steps.Select(static way => way.Text))}");
        }
    }

    [Fact]
    public void A_team_that_was_strong_enough_and_one_that_nothing_helps_are_told_no_steps()
    {
        _tourist.Arrive();
        var team = Tourist.Player.Dragons.TrainableDragons.Take(PlayerTeamData.TeamSize).ToList();
        Assert.Null(VictoryPlan.Find(team, 100, enemies: null, static () => { }));
        Assert.Null(VictoryPlan.Find(team, 1_000_000, enemies: null, static () => { }));
    }

    [Fact]
    public void Free_places_are_filled_before_anybody_is_taught()
    {
        _tourist.Arrive();
        var team = Tourist.Player.Dragons.TrainableDragons.Take(2).ToList();
        var plan = VictoryPlan.Find(team, team.Sum(static member => member.GetPowerRating()) * 3, enemies: null, static () => { })!;
        Assert.Contains("Fill your team", plan.Steps[0].Text, StringComparison.Ordinal);
        Assert.Equal(PlayerTeamData.TeamSize, plan.Team.Distinct().Count());
    }

    private static int CountVictories(List<PlayerDragonData?> team)
    {
        var (simulator, random) = (new BattleSimulator(Battle.Content, team, Battle.Data.RawData!), new Random(1));
        return Enumerable.Range(0, Battles).Select(_ => random.Next()).ToList().AsParallel().WithDegreeOfParallelism(2).Count(seed => simulator.Play(seed).IsWon);
    }
}
