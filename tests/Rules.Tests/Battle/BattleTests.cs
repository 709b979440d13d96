/*
 * Simulates whole battles of the map and checks that teams of a given level win about as often as
 * intended. Play runs the same seeds for every call, so results differ only by battle, team and
 * way of playing.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>Whole battles of the map.</summary>
public class BattleTests
{
    private const int Battles = 100;

    /// <summary>
    /// Must stay above Content, since static fields are initialised in the order of the text.
    /// </summary>
    private static readonly GameContent Game = GameContent.Load();
    private static readonly BattleContent Content = new(Game);

    [Theory]
    [InlineData("R1C1N1", false, 95)]
    [InlineData("R1C1N2", false, 95)]
    [InlineData("R1C1N3", false, 95)]
    [InlineData("R1C1N4", true, 70)]
    [InlineData("R1C1N5", true, 70)]
    public void A_beginners_team_wins_the_first_battles_in_good_time(string battle, bool isThoughtful, int leastWins)
    {
        var played = Play(battle, level: 5, isThoughtful);

        Assert.InRange(played.Count(result => result.IsWon), leastWins, Battles);
        // The median length, counting lost battles too: element 50 of 100 sorted turn counts.
        Assert.InRange(played.Select(result => result.Turns).Order().ElementAt(Battles / 2), 6, 15);
    }

    [Fact]
    public void Later_battles_need_a_better_team()
    {
        Assert.InRange(Play("R2C3N5", level: 5).Count(result => result.IsWon), 0, Battles / 4);
        Assert.InRange(Play("R2C3N5", level: 40).Count(result => result.IsWon), Battles * 3 / 4, Battles);
    }

    private static List<SimulatedBattle> Play(string battle, int level, bool isThoughtful = false)
    {
        var simulator = new BattleSimulator(Content, SimulationTeam.Create(Game, level), Game.Battles.GetBattleById(battle)!) { IsThoughtful = isThoughtful };
        return [.. BattleSimulator.DrawSeeds(0, Battles).Select(seed => simulator.Play(seed))];
    }
}
