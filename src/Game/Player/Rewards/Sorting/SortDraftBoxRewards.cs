/*
 * Ranks the kinds of reward for the draft boxes with fixed numbers, which SortRewardHelper
 * compares through the base class. Places run from 0 to 26 without a gap or a repeat, so no two
 * kinds tie.
 */
namespace Kelvar;

/// <summary>The order on the draft boxes: scales stand together by the class of dragon.</summary>
public sealed class SortDraftBoxRewards : SortRewardsBase
{
    public override int TrustPoint => 0;
    public override int Dragon => 1;
    public override int Rune => 2;
    public override int PremiumToken => 3;
    public override int BasicToken => 4;
    public override int Sheep => 5;
    /// <summary>
    /// Scales take places 6 to 20, three in a row for each class, from flawless to standard. A
    /// standard defender scale (8) thus comes before a flawless tactical one (9) in ascending
    /// order.
    /// </summary>
    public override int ScaleDefenderFlawless => 6;
    public override int ScaleDefenderPolished => 7;
    public override int ScaleDefenderStandard => 8;
    public override int ScaleTacticalFlawless => 9;
    public override int ScaleTacticalPolished => 10;
    public override int ScaleTacticalStandard => 11;
    public override int ScaleSavageFlawless => 12;
    public override int ScaleSavagePolished => 13;
    public override int ScaleSavageStandard => 14;
    public override int ScaleCunningFlawless => 15;
    public override int ScaleCunningPolished => 16;
    public override int ScaleCunningStandard => 17;
    public override int ScaleValorousFlawless => 18;
    public override int ScaleValorousPolished => 19;
    public override int ScaleValorousStandard => 20;
    public override int AlphaEnergy => 21;
    public override int PuzzleEnergy => 22;
    public override int Egg => 23;
    public override int Coin => 24;
    public override int Fish => 25;
    public override int Invalid => 26;
}
