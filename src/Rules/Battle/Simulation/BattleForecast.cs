using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>How a battle is likely to go. Power alone doesn't tell: of two enemies that are equally strong, one is beaten by far more often.</summary>
public static class BattleForecast
{
    /// <summary>The others go on drawing the game.</summary>
    private static readonly int Cores = Math.Max(1, Environment.ProcessorCount / 2);

    /// <summary>
    /// Plays the duel many times, as most people do: where autoplay wins every other time, they may win only every third. The same two teams always get the same answer.
    /// </summary>
    /// <returns>The share that they win.</returns>
    public static double Foresee(BattleContent content, List<PlayerDragonData?> team, BattleData defence, int duels, CancellationToken cancellation = default) =>
        Foresee(new BattleSimulator(content, team, defence, BattleType.TestPvP) { IsCasual = true }, duels, cancellation);

    /// <summary>The same for any other battle, and however it is played.</summary>
    public static double Foresee(BattleSimulator simulator, int battles, CancellationToken cancellation = default) => Try(simulator, battles, cancellation).Victories;

    public static Odds Try(BattleSimulator simulator, int battles, CancellationToken cancellation = default)
    {
        var victories = Play(simulator, battles, cancellation).FindAll(static battle => battle.IsWon);
        var fallen = victories.Select(static battle => (int?)battle.Fallen).Order().ElementAtOrDefault((battles / 2) - 1);
        return new((double)victories.Count / battles, victories.Sum(static battle => battle.Health) / battles, fallen);
    }

    public static List<SimulatedBattle> Play(BattleSimulator simulator, int battles, CancellationToken cancellation)
    {
        var seeds = BattleSimulator.DrawSeeds(1, battles);
        return [.. seeds.AsParallel().WithCancellation(cancellation).WithDegreeOfParallelism(Cores).Select(seed => simulator.Play(seed))];
    }
}
