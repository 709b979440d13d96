using System.Text;
using System.Text.Json;
using Kelvar.Battle;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Desktop.Simulation;

/// <summary>
/// Many simulated battles. Each has a seed of its own, and they are summed up in their order, so the number of cores that
/// play them changes nothing but the time.
/// </summary>
internal sealed class SimulationRun(SimulationRun.PlayBattle play, int cores, TextWriter? trace)
{
    /// <summary>Plays the battle of a seed, and hands it out when it has started.</summary>
    public delegate SimulatedBattle PlayBattle(int seed, Action<BattleManager>? onStarted);

    /// <summary>Plays them all and describes how they went, in a line of JSON.</summary>
    public string Play(int battles, int seed)
    {
        var began = TimeProvider.System.GetTimestamp();
        var turns = new List<int>(battles);
        var wins = 0;
        var hash = BattleStateHash.Empty;
        foreach (var (battle, lines) in PlayEach(battles, seed))
        {
            turns.Add(battle.Turns);
            wins += battle.IsWon ? 1 : 0;
            hash = BattleStateHash.Add(hash, battle.StateHash);
            trace?.Write(lines);
        }

        turns.Sort();
        var seconds = TimeProvider.System.GetElapsedTime(began).TotalSeconds;
        return JsonSerializer.Serialize(new
        {
            battles,
            wins,
            medianTurns = turns[battles / 2],
            battlesPerSecond = Math.Round(battles / seconds),
            hash = $"{hash:x16}",
        });
    }

    private IEnumerable<(SimulatedBattle Battle, StringBuilder? Lines)> PlayEach(int battles, int seed)
    {
        var random = new Random(seed);
        var seeds = Enumerable.Range(0, battles).Select(number => (Number: number, Seed: random.Next()));
        return cores == 1
            ? seeds.Select(battle => PlayOne(battle.Number, battle.Seed))
            : seeds.AsParallel().AsOrdered().WithDegreeOfParallelism(cores).Select(battle => PlayOne(battle.Number, battle.Seed));
    }

    private (SimulatedBattle Battle, StringBuilder? Lines) PlayOne(int number, int seed)
    {
        if (trace is null)
        {
            return (play(seed, null), null);
        }

        var lines = new StringBuilder();
        return (play(seed, manager => _ = new BattleTrace(manager, number, lines)), lines);
    }
}
