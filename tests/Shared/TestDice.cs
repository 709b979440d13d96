using System.Globalization;

namespace Kelvar.Tests;

/// <summary>
/// Chance that comes again, for any number of threads. Each beginning has a sequence of its own: how often somebody has blinked before it, which
/// depends on the machine, decides nothing after it. Nor does it decide the seeds of battles and of their line-ups: a test meets the same ones at every
/// run. "SEED=7 ./test CLASS" looks whether the tests of a class hold by other chances too.
/// </summary>
public sealed class TestDice(int seed) : Random
{
    private static readonly int Luck = int.Parse(Environment.GetEnvironmentVariable("SEED") ?? "0", CultureInfo.InvariantCulture);

    private readonly Lock _drawing = new();
    private readonly int _seed = seed + (Luck * 1_000_003);
    private readonly Random _seeds = new(~(seed + (Luck * 1_000_003)));
    private Random _sequence = new(seed + (Luck * 1_000_003));
    private int _beginnings;

    public void BeginAnew()
    {
        lock (_drawing)
        {
            // Neighbouring seeds give first draws that lie in a row.
            _sequence = new Random(new Random(_seed + (++_beginnings * 7919)).Next());
        }
    }

    /// <summary>Whole numbers of any size are drawn for seeds, and for nothing that is seen.</summary>
    public override int Next()
    {
        lock (_drawing)
        {
            return _seeds.Next();
        }
    }

    public override int Next(int maxValue) => Draw(dice => dice.Next(maxValue));

    public override int Next(int minValue, int maxValue) => Draw(dice => dice.Next(minValue, maxValue));

    public override void NextBytes(byte[] buffer) => Draw(dice =>
    {
        dice.NextBytes(buffer);
        return 0;
    });

    protected override double Sample() => Draw(static dice => dice.NextDouble());

    private T Draw<T>(Func<Random, T> draw)
    {
        lock (_drawing)
        {
            return draw(_sequence);
        }
    }
}
