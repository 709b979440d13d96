/*
 * Turns the raw weights of a pair into percentages in two stages. FillShares divides 100 percent
 * among the offspring types, including the event bonus for hybrids, and FillFinalBreedingOdds
 * splits each share by rarity. Boost then raises the top rarity within each type. The constructor
 * must keep this order, because each stage reads what the one before has written.
 */
using Kelvar.Data;

namespace Kelvar;

/// <summary>Whose species a child has.</summary>
public enum BreedingOffspringType
{
    Recessive = 0,
    Dominant = 1,
    Crossbreed = 2,
}

/// <summary>What makes a pair's odds better than usual.</summary>
/// <param name="Crossbreed">What a live event adds to the share of hybrids, from 0 to 1.</param>
/// <param name="Boost">The percent that the boost adds to the highest rarity of each species.</param>
public readonly record struct BreedingLuck(float Crossbreed, float Boost);

/// <summary>The chances of a pair's children in percent, by whose species they have and by rarity.</summary>
public sealed class FinalBreedingWeights
{
    private const float Certain = 100;

    public FinalBreedingWeights(BreedingWeightData weightData, bool differentSpecies, BreedingLuck luck)
    {
        var isCross = differentSpecies && weightData.CrossOdds is not null;
        FillShares(weightData, differentSpecies, isCross, luck.Crossbreed);
        FillFinalBreedingOdds(BreedingOffspringType.Dominant, weightData.DominantOdds);
        FillFinalBreedingOdds(BreedingOffspringType.Recessive, differentSpecies ? weightData.RecessiveOdds : null);
        FillFinalBreedingOdds(BreedingOffspringType.Crossbreed, isCross ? weightData.CrossOdds : null);
        // Types without chances are skipped, since Boost looks for a highest key and would throw
        // on an empty dictionary.
        foreach (var (type, chances) in FinalWeights.Where(entry => luck.Boost > 0 && entry.Value.Count > 0))
        {
            Boost(chances, TotalWeights[type], luck.Boost);
        }
    }

    /// <summary>
    /// Shares before the boost, which reads them but doesn't change them.
    /// </summary>
    public Dictionary<BreedingOffspringType, float> TotalWeights { get; } = [];

    /// <summary>
    /// Each type has an entry from the start, so filling needs no check; one that cannot occur
    /// stays empty.
    /// </summary>
    public Dictionary<BreedingOffspringType, SortedDictionary<DragonRarity, float>> FinalWeights { get; } =
        Enum.GetValues<BreedingOffspringType>().ToDictionary(type => type, _ => new SortedDictionary<DragonRarity, float>());

    private static void Boost(SortedDictionary<DragonRarity, float> chances, float share, float step)
    {
        var top = chances.Keys.Max();
        var old = chances[top];
        chances[top] = MathF.Min(Certain, old + step);
        // The rise after the cap: 98 with a step of 5 becomes 100, so only 2 is passed on to the
        // others.
        var delta = chances[top] - old;
        // The list is needed because writing to the dictionary while its keys are enumerated would
        // throw. With a share of 40 and a rise of 5, a chance of 30 loses 5 * 30 / 40 = 3.75.
        foreach (var rarity in chances.Keys.Where(rarity => rarity != top && share > 0).ToList())
        {
            chances[rarity] = MathF.Max(chances[rarity] - (delta * chances[rarity] / share), 0);
        }
    }

    private void FillShares(BreedingWeightData weightData, bool differentSpecies, bool isCross, float bonus)
    {
        float dominantWeight = weightData.DominantOdds?.Weight ?? 0;
        float recessiveWeight = weightData.RecessiveOdds?.Weight ?? 0;
        float crossWeight = isCross ? weightData.CrossOdds!.Weight : 0;
        var total = differentSpecies ? dominantWeight + recessiveWeight + crossWeight : dominantWeight;
        var (dominant, recessive, cross) = (dominantWeight / total, recessiveWeight / total, crossWeight / total);
        // A cross share below 1 also means that the other two weights aren't both zero, so the
        // divisions below have a divisor.
        if (isCross && bonus > 0 && cross < 1)
        {
            // Hybrids gain at most what is left up to 1, and the other two give it up in
            // proportion to their weights. Shares of 0.4, 0.4 and 0.2 with a bonus of 0.1 become
            // 0.35, 0.35 and 0.3.
            var delta = MathF.Min(cross + bonus, 1) - cross;
            dominant -= dominantWeight / (dominantWeight + recessiveWeight) * delta;
            recessive -= recessiveWeight / (dominantWeight + recessiveWeight) * delta;
            cross += delta;
        }

        TotalWeights[BreedingOffspringType.Dominant] = dominant * Certain;
        TotalWeights[BreedingOffspringType.Recessive] = recessive * Certain;
        TotalWeights[BreedingOffspringType.Crossbreed] = cross * Certain;
    }

    private void FillFinalBreedingOdds(BreedingOffspringType type, BreedingOdds? odds)
    {
        var weights = odds?.TierWeights ?? [];
        float sum = weights.Sum();
        foreach (var (rarity, weight) in weights.Index().Where(entry => entry.Item > 0))
        {
            // The place in the list is the rarity. Weights 0, 3, 1 in a share of 40 give rarity 1
            // a chance of 30 and rarity 2 one of 10; rarity 0 gets no entry.
            FinalWeights[type][(DragonRarity)rarity] = weight / sum * TotalWeights[type];
        }
    }
}
