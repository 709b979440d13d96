/*
 * Lets one comparer serve several screens: each subclass supplies its own numbers, and
 * SortRewardHelper reads them by the kind of reward it finds. Only the relation between the
 * numbers matters, not their size. Two kinds given the same number would compare as equal and
 * could land in either order.
 */
namespace Kelvar;

/// <summary>The place of each kind of reward in a list. Lower places come first.</summary>
public abstract class SortRewardsBase
{
    public abstract int TrustPoint { get; }
    public abstract int Dragon { get; }
    public abstract int Sheep { get; }
    public abstract int PremiumToken { get; }
    public abstract int BasicToken { get; }
    public abstract int ScaleDefenderFlawless { get; }
    public abstract int ScaleDefenderPolished { get; }
    public abstract int ScaleDefenderStandard { get; }
    public abstract int ScaleTacticalFlawless { get; }
    public abstract int ScaleTacticalPolished { get; }
    public abstract int ScaleTacticalStandard { get; }
    public abstract int ScaleSavageFlawless { get; }
    public abstract int ScaleSavagePolished { get; }
    public abstract int ScaleSavageStandard { get; }
    public abstract int ScaleCunningFlawless { get; }
    public abstract int ScaleCunningPolished { get; }
    public abstract int ScaleCunningStandard { get; }
    public abstract int ScaleValorousFlawless { get; }
    public abstract int ScaleValorousPolished { get; }
    public abstract int ScaleValorousStandard { get; }
    public abstract int Rune { get; }
    public abstract int PuzzleEnergy { get; }
    public abstract int AlphaEnergy { get; }
    public abstract int Egg { get; }
    public abstract int Coin { get; }
    public abstract int Fish { get; }
    /// <summary>
    /// The place for whatever the comparer can't match to a kind, such as an empty container. Ids
    /// that aren't found at all don't use it, as they are put last without a number.
    /// </summary>
    public abstract int Invalid { get; }
}
