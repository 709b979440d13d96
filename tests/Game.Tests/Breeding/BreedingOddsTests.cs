/*
 * Checks how the weights of dominant, recessive and hybrid young become shares in percent, and how
 * luck shifts them. Both tests build their input with Weights and Odds and read the result from
 * FinalBreedingWeights, with no game or server behind it.
 */
using Kelvar.Data;

namespace Kelvar.Game.Tests.Breeding;

/// <summary>The reckoning of a pair's odds, by itself.</summary>
public sealed class BreedingOddsTests
{
    /// <summary>
    /// In the first row the bonus adds 5 to the 20 of the hybrids, and the remaining 75 are split
    /// 50 to 30, which makes 46.875 and 28.125. A pair without hybrid odds gets no bonus.
    /// </summary>
    [Theory]
    [InlineData(50, 30, 20, 0.05f, 46.875, 28.125, 25)]
    [InlineData(1, 1, 98, 0.05f, 0, 0, 100)]
    [InlineData(60, 40, 0, 0.05f, 60, 40, 0)]
    public void An_event_takes_its_bonus_for_hybrids_from_both_parents(
        int dominant, int recessive, int cross, float bonus, double dominantShare, double recessiveShare, double crossShare)
    {
        var shares = new FinalBreedingWeights(Weights(dominant, recessive, cross), differentSpecies: true, new BreedingLuck(bonus, 0)).TotalWeights;

        Assert.Equal(dominantShare, shares[BreedingOffspringType.Dominant], 0.001);
        Assert.Equal(recessiveShare, shares[BreedingOffspringType.Recessive], 0.001);
        Assert.Equal(crossShare, shares[BreedingOffspringType.Crossbreed], 0.001);
    }

    [Fact]
    public void The_boost_raises_the_highest_rarity_at_the_cost_of_the_others()
    {
        // Tier weights of 2 to 1 split the 60 into 40 and 20. The boost of 4 lifts the 20 to 24
        // and the 40 falls to 37.33.
        var boosted = new FinalBreedingWeights(Weights(60, 40, 0), differentSpecies: true, new BreedingLuck(0, 4)).FinalWeights[BreedingOffspringType.Dominant];
        var overdone = new FinalBreedingWeights(Weights(60, 30, 10), differentSpecies: false, new BreedingLuck(1, 500)).FinalWeights;

        Assert.Equal([37.33, 24], boosted.Values.Select(chance => Math.Round(chance, 2)));
        Assert.Equal(100, overdone[BreedingOffspringType.Dominant][DragonRarity.Rare]);
        Assert.Empty(overdone[BreedingOffspringType.Recessive].Concat(overdone[BreedingOffspringType.Crossbreed]));
    }

    private static BreedingWeightData Weights(int dominant, int recessive, int cross) =>
        new() { DominantOdds = Odds(dominant), RecessiveOdds = Odds(recessive), CrossOdds = cross > 0 ? Odds(cross) : null };

    private static BreedingOdds Odds(int weight) => new() { Weight = weight, TierWeights = [2, 0, 1, 0, 0] };
}
