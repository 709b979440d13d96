/*
 * Pins the engine's random generator to exact values, since battles can only be replayed if every
 * draw stays the same. The tests cover raw integers, bounded draws, floats, shuffles, copied state
 * and the number of draws a call uses up.
 */
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>Fixed values: a server draws the same ones, so none of them may ever change.</summary>
public class RandomTests
{
    /// <summary>
    /// The sign of a seed is ignored, as 42 and -42 show, and int.MinValue counts as int.MaxValue.
    /// That sequence starts like the one of seed 0 and parts from it at the third value, by 6.
    /// </summary>
    [Theory]
    [InlineData(0, 1559595546, 1755192844, 1649316166)]
    [InlineData(1, 534011718, 237820880, 1002897798)]
    [InlineData(42, 1434747710, 302596119, 269548474)]
    [InlineData(-42, 1434747710, 302596119, 269548474)]
    [InlineData(int.MinValue, 1559595546, 1755192844, 1649316172)]
    [InlineData(int.MaxValue, 1559595546, 1755192844, 1649316172)]
    public void A_seed_gives_its_sequence(int seed, int first, int second, int third)
    {
        var random = new Random(seed);

        Assert.Equal([first, second, third], [random.Next(), random.Next(), random.Next()]);
    }

    [Fact]
    public void Integers_are_those_of_the_classic_subtractive_generator()
    {
        var random = new Random(271828);
        var classic = new System.Random(271828);

        Assert.All(Enumerable.Range(0, 1000), _ => Assert.Equal(classic.Next(), random.Next()));
    }

    [Fact]
    public void Bounded_draws_floats_and_shuffles_are_exact()
    {
        var bounded = new Random(42);
        Assert.Equal([3, 0, 0, 2, 0, 1, 3, 2, 0, 3, 1, 1], Enumerable.Range(0, 12).Select(_ => bounded.Next(5)));

        var floats = new Random(42);
        // Compared bit by bit, so that not even a rounding difference passes.
        Assert.Equal([0x3F7780E7, 0x3F6A01D9, 0x3F699CFF],
            Enumerable.Range(0, 3).Select(_ => BitConverter.SingleToInt32Bits(floats.Next(0.9f, 1.0f))));

        List<int> list = [0, 1, 2, 3, 4];
        new Random(42).Shuffle(list);
        Assert.Equal([2, 1, 4, 0, 3], list);
    }

    [Fact]
    public void A_recorded_state_continues_the_sequence_and_a_clone_leaves_its_source_alone()
    {
        var random = new Random(7);
        random.Next();
        var restored = new Random(random.Inext, random.Inextp, random.GetSeedArray(), 7);
        var clone = random.Clone();
        // ToArray makes the clone draw first; if it shared state with its source, the source would
        // be 60 draws ahead below.
        var next = Enumerable.Range(0, 60).Select(_ => clone.Next()).ToArray();

        Assert.Equal(next, Enumerable.Range(0, 60).Select(_ => restored.Next()));
        Assert.Equal(next, Enumerable.Range(0, 60).Select(_ => random.Next()));
    }

    [Fact]
    public void A_bound_of_one_still_draws_and_a_wrong_bound_does_not()
    {
        var random = new Random(3);
        var expected = new Random(3);
        // One draw stands for Next(1), which uses one up though it can only give 0. The two calls
        // that throw use none, so both generators go on with the second value.
        expected.Next();

        Assert.Equal(0, random.Next(1));
        Assert.Throws<ArgumentOutOfRangeException>(() => random.Next(-1));
        Assert.Throws<ArgumentOutOfRangeException>(() => random.Next(2, 1));
        Assert.Equal(expected.Next(), random.Next());
    }
}
