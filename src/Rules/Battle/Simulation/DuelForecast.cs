using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>How a duel is likely to go. Power alone doesn't tell: of two defences that are equally strong, one is beaten by far more often.</summary>
public static class DuelForecast
{
    /// <summary>The others go on drawing the game.</summary>
    private static readonly int Cores = Math.Max(1, Environment.ProcessorCount / 2);

    /// <summary>
    /// Plays the duel many times, as somebody does who simply matches the most gems, so that nobody is promised too much: whoever looks at colours
    /// and targets wins some 15 more in a hundred. The same two teams always get the same answer.
    /// </summary>
    /// <returns>The share that he wins.</returns>
    public static double Foresee(BattleContent content, List<PlayerDragonData?> team, BattleData defence, int duels, CancellationToken cancellation = default)
    {
        var (simulator, random) = (new BattleSimulator(content, team, defence, BattleType.TestPvP), new Random(1));
        var seeds = Enumerable.Range(0, duels).Select(_ => random.Next()).ToList();
        var won = seeds.AsParallel().WithCancellation(cancellation).WithDegreeOfParallelism(Cores).Count(seed => simulator.Play(seed).IsWon);
        return (double)won / duels;
    }
}
