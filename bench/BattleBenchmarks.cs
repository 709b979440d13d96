using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Benchmarks;

/// <summary>How fast battles play themselves, and what a turn allocates. Ends with the share of the steps that would show it.</summary>
[MemoryDiagnoser]
[Config(typeof(BesideTheContent))]
public class BattleBenchmarks
{
    private const int ManyTurns = 1000;

    private BattleSimulator _simulator = null!;
    private int _seed;

    [GlobalSetup]
    public void SetUp()
    {
        var game = GameContent.Load();
        var battle = game.Battles.GetBattleById("R1C1N5")!;
        _simulator = new BattleSimulator(new BattleContent(game), SimulationTeam.Create(game, level: 5), battle);
    }

    [Benchmark]
    public SimulatedBattle Battle() => _simulator.Play(_seed++);

    [Benchmark(OperationsPerInvoke = ManyTurns)]
    public void Turn()
    {
        for (var turns = 0; turns < ManyTurns;)
        {
            turns += _simulator.Play(_seed++).Turns;
        }
    }

    [GlobalCleanup]
    public void PrintMemory() => Console.WriteLine(BattleMemory.Measure(_simulator));

    /// <summary>The content lies beside this program only, so the benchmarks run in its process.</summary>
    private sealed class BesideTheContent : ManualConfig
    {
        public BesideTheContent() => AddJob(Job.ShortRun.WithToolchain(new InProcessEmitToolchain(logOutput: true)));
    }
}
