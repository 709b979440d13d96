using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <summary>A kind that a pair may have, with its chance in percent as the player reads it.</summary>
/// <param name="Bonus">How much of that is owed to the boost and to a live event.</param>
/// <param name="IsPromo">Whether a live event favours it.</param>
public readonly record struct OffspringOdds(DragonData Kind, float Total, float Bonus, bool IsPromo)
{
    /// <summary>Hybrids first, and within a species the rarest.</summary>
    public static List<OffspringOdds> Of(BreedingPair pair, BreedingModel model)
    {
        var boosted = model.GetFinalBreedingWeights(pair.Weights, pair.HasTwoSpecies, giveBoost: true).FinalWeights;
        var plain = model.GetFinalBreedingWeights(pair.Weights, pair.HasTwoSpecies, giveBoost: false).FinalWeights;
        var step = (float)OrvaneConfig.BreedBoostIncrement;
        var odds = pair.Children.ConvertAll(child =>
        {
            var total = RoundWeights(boosted[child.Type], step)[child.Kind.Rarity];
            var isPromo = child.Type == BreedingOffspringType.Crossbreed && pair.Weights.DominantOdds != null && model.GetCrossbreedBonusPerc() > 0;
            return new OffspringOdds(child.Kind, total, total - RoundWeights(plain[child.Type], step)[child.Kind.Rarity], isPromo);
        });
        RoundTheWhole(odds, step);
        odds.Sort(SortPreview);
        return odds;
    }

    /// <summary>Each species is rounded by itself, and so the whole may miss a little or have too much. The most likely kinds show it least.</summary>
    private static void RoundTheWhole(List<OffspringOdds> odds, float step)
    {
        odds.Sort(static (left, right) => right.Total.CompareTo(left.Total));
        var missing = (int)MathF.Round((100 - odds.Sum(static child => child.Total)) / step);
        for (var i = 0; i < Math.Min(Math.Abs(missing), odds.Count); i++)
        {
            odds[i] = odds[i] with { Total = odds[i].Total + (Math.Sign(missing) * step) };
        }
    }

    /// <summary>Rounds down to steps, and gives what that has cost back to the most common rarities.</summary>
    public static SortedDictionary<DragonRarity, float> RoundWeights(SortedDictionary<DragonRarity, float> weights, float step)
    {
        var rounded = new SortedDictionary<DragonRarity, float>(
            weights.ToDictionary(entry => entry.Key, entry => entry.Value - step >= MathF.Floor(entry.Value) ? MathF.Ceiling(entry.Value) - step : MathF.Floor(entry.Value)));
        var missing = (float)Math.Round(weights.Values.Sum(), 1) - rounded.Values.Sum();
        foreach (var rarity in weights.Keys.TakeWhile((_, given) => missing - (given * step) >= step))
        {
            rounded[rarity] += step;
        }

        return rounded;
    }

    private static int SortPreview(OffspringOdds left, OffspringOdds right) =>
        (right.Kind.Species, right.Kind.Rarity).CompareTo((left.Kind.Species, left.Kind.Rarity));
}
