/*
 * Ranks the kinds of reward that a video can give with fixed numbers, which SortRewardHelper
 * compares through the base class. Places run from 0 to 26 without a gap or a repeat, so moving
 * one kind means renumbering those it passes.
 */
namespace Kelvar;

/// <summary>The order of what a video can give: the finest scales stand together.</summary>
public sealed class SortRewardVideoRewards : SortRewardsBase
{
    public override int TrustPoint => 0;
    public override int Dragon => 1;
    public override int Rune => 2;
    public override int Sheep => 3;
    public override int PremiumToken => 4;
    public override int BasicToken => 5;
    /// <summary>
    /// Scales take places 6 to 20, five in a row for each quality, with the classes in the same
    /// order inside each five. A flawless valorous scale (10) thus comes before a polished defender
    /// one (11).
    /// </summary>
    public override int ScaleDefenderFlawless => 6;
    public override int ScaleTacticalFlawless => 7;
    public override int ScaleSavageFlawless => 8;
    public override int ScaleCunningFlawless => 9;
    public override int ScaleValorousFlawless => 10;
    public override int ScaleDefenderPolished => 11;
    public override int ScaleTacticalPolished => 12;
    public override int ScaleSavagePolished => 13;
    public override int ScaleCunningPolished => 14;
    public override int ScaleValorousPolished => 15;
    public override int ScaleDefenderStandard => 16;
    public override int ScaleTacticalStandard => 17;
    public override int ScaleSavageStandard => 18;
    public override int ScaleCunningStandard => 19;
    public override int ScaleValorousStandard => 20;
    public override int AlphaEnergy => 21;
    public override int PuzzleEnergy => 22;
    public override int Egg => 23;
    public override int Coin => 24;
    public override int Fish => 25;
    public override int Invalid => 26;
}
