/*
 * Pins where one key's share ends and the next begins in a weighted draw, for int, float and
 * double weights. FixedRandom replaces chance with a chosen draw.
 */
using Zodireru.Toolbox;

namespace Kelvar.Rules.Tests.Core;

public class RandomUtilsTests
{
    /// <summary>
    /// The weights 0, 1 and 3 add up to 4, so "a" owns the draws from 0 up to but not including
    /// 0.25 and "b" the rest. "never" comes first, yet even a draw of 0 passes it by.
    /// </summary>
    [Theory]
    [InlineData(0, "a")]
    [InlineData(0.24, "a")]
    [InlineData(0.25, "b")]
    [InlineData(0.99, "b")]
    public void Each_key_owns_its_share_of_the_range_and_one_without_weight_none(double draw, string expected)
    {
        var random = new FixedRandom(draw);

        Assert.Equal(expected, random.WeightedRandom(new Dictionary<string, int> { ["never"] = 0, ["a"] = 1, ["b"] = 3 }));
        Assert.Equal(expected, random.WeightedRandom(new Dictionary<string, float> { ["never"] = 0, ["a"] = 1, ["b"] = 3 }));
        Assert.Equal(expected, random.WeightedRandom(new Dictionary<string, double> { ["never"] = 0, ["a"] = 1, ["b"] = 3 }));
    }

    [Fact]
    public void Without_any_weight_whole_numbers_draw_nothing_and_fractions_the_first()
    {
        Assert.Null(new Random(1).WeightedRandom(new Dictionary<string, int> { ["a"] = 0 }));
        Assert.Equal("a", new Random(1).WeightedRandom(new Dictionary<string, double> { ["a"] = 0, ["b"] = 0 }));
    }

    private sealed class FixedRandom(double draw) : Random
    {
        protected override double Sample() => draw;
    }
}
