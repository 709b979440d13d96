using Kelvar.Data;
using Ombrel.Brimlo;
using OmbrelNet.Framework;
using Zodireru.Shop;
using static Kelvar.LocalizationAssetReference;

namespace Kelvar;

/// <summary>The right to start a quest line before everybody else. Subscribers pay a price of their own.</summary>
[TemplateType("CC1E8572-73EA-4278-9559-B70E14D6165F")]
public sealed class EarlyAccessBrimloObjectV2 : BrimloObject
{
    public const string DefaultUnlockCostCurveId = QuestRules.DefaultCostCurveId;

    [WireName("earlyaccessid")] public TieredQuestDataReference? QuestId { get; set; }
    [WireName("reward")] public RewardsDatabaseReference? Reward { get; set; }
    [WireName("regularproduct")] public ProductKeyObject? RegularProduct { get; set; }
    [WireName("vipproduct")] public ProductKeyObject? VipProduct { get; set; }

    /// <summary>Otherwise it is sold for real money.</summary>
    [WireName("userunes")] public bool UsingRunes { get; set; }

    [WireName("reguccid")] public IntCurveDataReference? RegularUnlockCostCurve { get; set; }
    [WireName("vipuccid")] public IntCurveDataReference? VipUnlockCostCurve { get; set; }
    [WireName("regunlockmaxcost")] public int RegularUnlockMaxCost { get; set; }
    [WireName("vipunlockmaxcost")] public int VipUnlockMaxCost { get; set; }
    [WireName("backgroundetc")] public Uri? BackgroundEtc { get; set; }
    [WireName("backgroundpvrtc")] public Uri? BackgroundPvrtc { get; set; }
    [WireName("title")] public LocalizationAssetReference? TitleLocalizationField { get; set; }
    [WireName("titleFallback")] public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("description1")] public LocalizationAssetReference? Description1Field { get; set; }
    [WireName("description2")] public LocalizationAssetReference? Description2Field { get; set; }
    [WireName("description3")] public LocalizationAssetReference? Description3Field { get; set; }
    [WireName("descriptionFallback1")] public string? DescriptionLocalizationFallback1 { get; set; } = "";
    [WireName("descriptionFallback2")] public string? DescriptionLocalizationFallback2 { get; set; } = "";
    [WireName("descriptionFallback3")] public string? DescriptionLocalizationFallback3 { get; set; } = "";
    [WireName("buttonimage")] public Uri? ButtonImagePath { get; set; }

    /// <summary>An early access is known everywhere by the quest line that it opens.</summary>
    public string? earlyAccessId => QuestId?.Id;

    public string RegularUnlockCostCurveId
    {
        get => RegularUnlockCostCurve.IdOr(DefaultUnlockCostCurveId);
        set => RegularUnlockCostCurve = new() { Id = value };
    }

    public string VipUnlockCostCurveId
    {
        get => VipUnlockCostCurve.IdOr(DefaultUnlockCostCurveId);
        set => VipUnlockCostCurve = new() { Id = value };
    }

    public string TitleLocalization => GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string TitleLocalizationKey => TitleLocalization;

    public string DescriptionLocalization1 => GetValueWithFallback(Description1Field, DescriptionLocalizationFallback1);

    public string DescriptionLocalization2 => GetValueWithFallback(Description2Field, DescriptionLocalizationFallback2);

    public string DescriptionLocalization3 => GetValueWithFallback(Description3Field, DescriptionLocalizationFallback3);

    public string Background => MultiImagePath.GetImagePathByPlatform(BackgroundEtc, BackgroundPvrtc);

    public string ButtonImage => MultiImagePath.GetImagePath(ButtonImagePath);
}
