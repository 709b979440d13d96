using Kelvar.Battle;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>Whole battles.</summary>
public class BattleTests
{
    [Fact]
    public void A_beginners_team_wins_the_first_battle()
    {
        var content = new StarterContent().Build();
        var turns = new List<int>();
        var wins = 0;
        for (var seed = 0; seed < 200; seed++)
        {
            var battle = new SimulatorBattleManager(StarterContent.Model(content), seed);
            battle.StartBattle();
            battle.StartSimulation();
            turns.Add(battle.BattleSystem.CurrentTurn);
            wins += battle.InstanceData.CurrentState == BattleGameState.Won ? 1 : 0;
        }

        turns.Sort();
        Assert.True(wins > 190, $"{wins} won");
        Assert.InRange(turns[100], 8, 15);
    }
}
