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
        var won = Play(new BattleSimulator(content, team, defence, BattleType.TestPvP), duels, cancellation).Count(static duel => duel.IsWon);
        return (double)won / duels;
    }

    internal static List<SimulatedBattle> Play(BattleSimulator simulator, int battles, CancellationToken cancellation)
    {
        var random = new Random(1);
        var seeds = Enumerable.Range(0, battles).Select(_ => random.Next()).ToList();
        return [.. seeds.AsParallel().WithCancellation(cancellation).WithDegreeOfParallelism(Cores).Select(seed => simulator.Play(seed))];
    }
}
