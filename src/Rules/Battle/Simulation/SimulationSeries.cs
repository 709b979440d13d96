using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>Plays battles many times each, to see how hard they are for a team.</summary>
/// <param name="simulationCount">How often each battle is played.</param>
/// <param name="seed">Begins the chances of every battle, so that none depends on the others.</param>
public sealed class SimulationSeries(
    BattleContent content, List<PlayerDragonData?> team, int simulationCount, int seed, int cores)
{
    private const string PvpBattle = "PvpBattle";

    /// <summary>How many percent of its simulations the team won, by the id of the battle.</summary>
    public OrderedDictionary<string, double> SimulationResult { get; } = [];

    /// <summary>Plays battles of the map. Those against an alpha go on until it falls, so they have no result.</summary>
    public void Play(IEnumerable<BattleData> battles)
    {
        foreach (var battle in battles)
        {
            var simulator = new BattleSimulator(content, team, battle);
            if (!simulator.IsAlphaBattle)
            {
                SimulationResult[battle.Id ?? ""] = GetWinPercentage(simulator);
            }
        }
    }

    /// <summary>Plays against another team, as in the arena.</summary>
    public void PlayPvp(List<BattlePvpEnemy> enemies)
    {
        var battle = new BattleData { PvpEnemies = enemies, Waves = [new WaveInfo { EnemyCount = enemies.Count }] };
        SimulationResult[PvpBattle] = GetWinPercentage(new BattleSimulator(content, team, battle, BattleType.TestPvP));
    }

    private float GetWinPercentage(BattleSimulator simulator)
    {
        var seeds = BattleSimulator.DrawSeeds(seed, simulationCount);
        var won = seeds.AsParallel().WithDegreeOfParallelism(cores).Count(each => simulator.Play(each).IsWon);
        return won * 100f / simulationCount;
    }
}
