/*
 * Holds what is configured for selling early access to a quest line: the quest, reward, products,
 * cost curves, texts and pictures. The upper properties are the stored settings, most of them
 * optional. The computed ones below turn these into plain values, filling in a default curve or a
 * fallback text, or choosing a picture for the platform. Code that only needs a value should read
 * those and not the raw references.
 */
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;
using Zodireru.Shop;
using static Kelvar.LocalizationAssetReference;

namespace Kelvar;

/// <summary>The right to start a quest line before everybody else. Subscribers pay a price of their own.</summary>
[TemplateType("CC1E8572-73EA-4278-9559-B70E14D6165F")]
public sealed class EarlyAccessBrimloObjectV2 : BrimloObject
{
    /// <summary>
    /// Stands in for either curve when none is configured, so changing it shifts the costs of all
    /// events that leave a curve empty.
    /// </summary>
    public const string DefaultUnlockCostCurveId = QuestRules.DefaultCostCurveId;

    /// <summary>
    /// Also the source of earlyAccessId, which is null while no quest is chosen.
    /// </summary>
    [WireName("earlyaccessid"), Configurable("Early Access ID (Quest ID)")] public TieredQuestData.TieredQuestDataReference? QuestId { get; set; }
    [WireName("reward"), Configurable("Reward ID")] public RewardsDatabase.RewardsDatabaseReference? Reward { get; set; }
    [WireName("regularproduct"), Configurable("Regular Product")] public ProductKeyObject? RegularProduct { get; set; }
    [WireName("vipproduct"), Configurable("Vip Product")] public ProductKeyObject? VipProduct { get; set; }

    [WireName("userunes"), Configurable("Sell for runes?"), Tooltip("Otherwise it is sold for real money.")]
    public bool UsingRunes { get; set; }

    /// <summary>
    /// May stay empty. Read it through RegularUnlockCostCurveId, which then gives the default.
    /// </summary>
    [WireName("reguccid"), Configurable("Regular Unlock Cost Curve (default = 24H150)")] public IntCurveData.IntCurveDataReference? RegularUnlockCostCurve { get; set; }
    [WireName("vipuccid"), Configurable("VIP Unlock Cost Curve (default = 24H150)")] public IntCurveData.IntCurveDataReference? VipUnlockCostCurve { get; set; }
    [WireName("regunlockmaxcost"), Configurable("Regular Unlock Max Cost")] public int RegularUnlockMaxCost { get; set; }
    [WireName("vipunlockmaxcost"), Configurable("VIP Unlock Max Cost")] public int VipUnlockMaxCost { get; set; }
    /// <summary>
    /// The same background in two texture formats; Background picks between them.
    /// </summary>
    [WireName("backgroundetc"), Configurable("Background ETC")] public Uri? BackgroundEtc { get; set; }
    [WireName("backgroundpvrtc"), Configurable("Background PVRTC")] public Uri? BackgroundPvrtc { get; set; }
    [WireName("title"), Configurable("Title")] public LocalizationAssetReference? TitleLocalizationField { get; set; }
    /// <summary>
    /// Used together with the localized title by TitleLocalization. The pattern asks for at least
    /// one character that is not white space.
    /// </summary>
    [WireName("titleFallback"), Configurable("Title loc Fallback"), Regex(@"[^\s]+")]
    public string? TitleLocalizationFallback { get; set; } = "";
    /// <summary>
    /// Each description is paired by its number with a fallback text further down, and the two are
    /// joined in the computed property of that number.
    /// </summary>
    [WireName("description1"), Configurable("Description 1")] public LocalizationAssetReference? Description1Field { get; set; }
    [WireName("description2"), Configurable("Description 2")] public LocalizationAssetReference? Description2Field { get; set; }
    [WireName("description3"), Configurable("Description 3")] public LocalizationAssetReference? Description3Field { get; set; }
    [WireName("descriptionFallback1"), Configurable("Description 1 loc Fallback"), Regex(@"[^\s]+")]
    public string? DescriptionLocalizationFallback1 { get; set; } = "";
    [WireName("descriptionFallback2"), Configurable("Description 2 loc Fallback"), Regex(@"[^\s]+")]
    public string? DescriptionLocalizationFallback2 { get; set; } = "";
    [WireName("descriptionFallback3"), Configurable("Description 3 loc Fallback"), Regex(@"[^\s]+")]
    public string? DescriptionLocalizationFallback3 { get; set; } = "";
    [WireName("buttonimage"), Configurable("Button Image png")] public Uri? ButtonImagePath { get; set; }

    /// <summary>An early access is known everywhere by the quest line that it opens.</summary>
    public string? earlyAccessId => QuestId?.Id;

    /// <summary>
    /// Lets the curve be handled as a plain id. Setting it replaces the whole reference by a new
    /// one that carries only the id, so anything else held by the old reference is dropped.
    /// </summary>
    public string RegularUnlockCostCurveId
    {
        get => RegularUnlockCostCurve.GetIdFromOptionalReference(DefaultUnlockCostCurveId);
        set => RegularUnlockCostCurve = new() { Id = value };
    }

    /// <summary>
    /// Falls back on its own: with a regular curve set and no VIP one, this gives the default and
    /// not the regular curve.
    /// </summary>
    public string VipUnlockCostCurveId
    {
        get => VipUnlockCostCurve.GetIdFromOptionalReference(DefaultUnlockCostCurveId);
        set => VipUnlockCostCurve = new() { Id = value };
    }

    public string TitleLocalization => GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    /// <summary>
    /// The same value under a second name, so a change to TitleLocalization reaches the readers of
    /// both.
    /// </summary>
    public string TitleLocalizationKey => TitleLocalization;

    public string DescriptionLocalization1 => GetValueWithFallback(Description1Field, DescriptionLocalizationFallback1);

    public string DescriptionLocalization2 => GetValueWithFallback(Description2Field, DescriptionLocalizationFallback2);

    public string DescriptionLocalization3 => GetValueWithFallback(Description3Field, DescriptionLocalizationFallback3);

    [Refers(To.ServedPicture)] public string Background => MultiImagePath.GetImagePathByPlatform(BackgroundEtc, BackgroundPvrtc);

    /// <summary>
    /// There is a single picture for all platforms, so unlike Background it needs no choice.
    /// </summary>
    [Refers(To.ServedPicture)] public string ButtonImage => MultiImagePath.GetImagePath(ButtonImagePath);
}
