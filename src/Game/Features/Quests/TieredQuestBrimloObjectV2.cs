/*
 * Carries the editable settings of one event quest line: pictures, dragon, title, reset and
 * continue costs, locking and order. The wired properties hold optional references as they are
 * served, and the plain getters below them turn these into ids, texts and image paths, with
 * fallbacks where there are any. TieredQuestEventV2 holds such an object and takes its priority,
 * art and validity from it.
 */
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The looks and the rules of a quest line that runs as an event.</summary>
[TemplateType("1FF5EFAB-749B-40C8-AC56-147A4CA2F697")]
public sealed class TieredQuestBrimloObjectV2 : BrimloObject, ISelfValidating
{
    public const string DefaultResetCostCurveId = QuestRules.DefaultCostCurveId;

    [WireName("backgroundetc"), Configurable("Background image ETC")] public Uri? BackgroundImageEtc { get; set; }
    [WireName("backgroundpvrtc"), Configurable("Background image PVRTC")] public Uri? BackgroundImagePvrtc { get; set; }
    [WireName("buttonimage"), Configurable("Button image png")] public Uri? ButtonImagePath { get; set; }

    [WireName("dragonid"), Configurable("Dragon ID"), Tooltip("The dragon whose trust the quest line builds.")]
    public DragonDataReference? DragonReference { get; set; }

    [WireName("title"), Configurable("Title")] public LocalizationAssetReference? TitleLocalizationField { get; set; }
    [WireName("titleFallback"), Configurable("Title loc Fallback"), Regex(@"[^\s]+")]
    public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("enablereset"), Configurable("enable reset")] public bool EnableReset { get; set; }

    [WireName("rccid"), Configurable("Reset Cost Curve (default = 24H150)"), Tooltip("Runes by the hours that are left until the free reset.")]
    public IntCurveData.IntCurveDataReference? ResetCostCurve { get; set; }

    [WireName("resetmaxcost"), Configurable("Reset Max Cost"), Tooltip("The online options decide unless this is above 0.")]
    public int ResetMaxCost { get; set; }

    /// <summary>
    /// True by default, so content that doesn't mention it allows continuing.
    /// </summary>
    [WireName("iscontinuecost"), Configurable("Battle can be continued")] public bool CanBeContinued { get; set; } = true;
    [WireName("continuecostcurveid"), Configurable("Continue Cost Curve (default = 100)")] public IntCurveData.IntCurveDataReference? ContinueCostCurve { get; set; }
    [WireName("questid"), Configurable("Quest ID")] public TieredQuestData.TieredQuestDataReference? QuestId { get; set; }

    [WireName("locked"), Configurable("Locked"), Tooltip("Whether each tier waits for a victory in the one before.")]
    public bool Locked { get; set; }

    /// <summary>
    /// Used by TieredQuestEventV2.Priority unless the event brings an override of its own.
    /// </summary>
    [WireName("priority"), Configurable("Order priority (sorted by ascending)")] public int Priority { get; set; } = -1;

    public string? DragonId => DragonReference?.Id;

    public string TitleLocalization => LocalizationAssetReference.GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string TitleLocalizationKey => TitleLocalization;

    /// <summary>
    /// Both formats are given to the helper, which picks one by platform, so an event needs both
    /// pictures to show on each.
    /// </summary>
    [Refers(To.ServedPicture)] public string BackgroundImage => MultiImagePath.GetImagePathByPlatform(BackgroundImageEtc, BackgroundImagePvrtc);

    [Refers(To.ServedPicture)] public string ButtonImage => MultiImagePath.GetImagePath(ButtonImagePath);

    /// <summary>
    /// Reading falls back to the default curve when no reference is set. Writing replaces the whole
    /// reference with a new one that has just the id.
    /// </summary>
    public string ResetCostCurveId
    {
        get => ResetCostCurve.GetIdFromOptionalReference(DefaultResetCostCurveId);
        set => ResetCostCurve = new() { Id = value };
    }

    /// <summary>
    /// Unlike the reset curve this stays null without a reference, so the reader has to bring the
    /// default.
    /// </summary>
    public string? ContinueCostCurveId => ContinueCostCurve?.Id;

    /// <summary>
    /// The quest id is the one thing required; the fallback name plays no part.
    /// </summary>
    public bool IsValid(string? fallbackName) => !string.IsNullOrEmpty(QuestId?.Id);
}
