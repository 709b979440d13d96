using Kelvar.Data;
using Ombrel.Brimlo;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The looks and the rules of a quest line that runs as an event.</summary>
[TemplateType("1FF5EFAB-749B-40C8-AC56-147A4CA2F697")]
public sealed class TieredQuestBrimloObjectV2 : BrimloObject, ISelfValidating
{
    public const string DefaultResetCostCurveId = QuestRules.DefaultCostCurveId;

    [WireName("backgroundetc")] public Uri? BackgroundImageEtc { get; set; }
    [WireName("backgroundpvrtc")] public Uri? BackgroundImagePvrtc { get; set; }
    [WireName("buttonimage")] public Uri? ButtonImagePath { get; set; }

    /// <summary>The dragon whose trust the quest line builds.</summary>
    [WireName("dragonid")] public DragonDataReference? DragonReference { get; set; }

    [WireName("title")] public LocalizationAssetReference? TitleLocalizationField { get; set; }
    [WireName("titleFallback")] public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("enablereset")] public bool EnableReset { get; set; }

    /// <summary>Runes by the hours that are left until the free reset.</summary>
    [WireName("rccid")] public IntCurveDataReference? ResetCostCurve { get; set; }

    /// <summary>The online options decide unless this is above 0.</summary>
    [WireName("resetmaxcost")] public int ResetMaxCost { get; set; }

    [WireName("iscontinuecost")] public bool CanBeContinued { get; set; } = true;
    [WireName("continuecostcurveid")] public IntCurveDataReference? ContinueCostCurve { get; set; }
    [WireName("questid")] public TieredQuestDataReference? QuestId { get; set; }

    /// <summary>Whether each tier waits for a victory in the one before.</summary>
    [WireName("locked")] public bool Locked { get; set; }

    [WireName("priority")] public int Priority { get; set; } = -1;

    public string? DragonId => DragonReference?.Id;

    public string TitleLocalization => LocalizationAssetReference.GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string TitleLocalizationKey => TitleLocalization;

    public string BackgroundImage => MultiImagePath.GetImagePathByPlatform(BackgroundImageEtc, BackgroundImagePvrtc);

    public string ButtonImage => MultiImagePath.GetImagePath(ButtonImagePath);

    public string ResetCostCurveId
    {
        get => ResetCostCurve.IdOr(DefaultResetCostCurveId);
        set => ResetCostCurve = new() { Id = value };
    }

    public string? ContinueCostCurveId => ContinueCostCurve?.Id;

    public bool IsValid(string? fallbackName) => !string.IsNullOrEmpty(QuestId?.Id);
}
