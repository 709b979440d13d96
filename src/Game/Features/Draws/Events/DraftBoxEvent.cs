/*
 * Describes when a draft box runs, what it looks like and what it costs, as data that is set up
 * outside the code. DraftBoxModel reads both classes and picks each term: it takes the event's
 * value if that is set and the box's value if not. The two costs and the refill amount differ in
 * what counts as set, so a change to a default or a range here also changes that choice.
 */
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Schedules a draft box. The terms that it names hold over those of the box.</summary>
[TemplateType("D3B5B90F-F77D-41FF-B51B-561DB17D6DB1")]
public sealed class DraftBoxEvent : BrimloEvent
{
    [WireName("draftbox"), Configurable] public DraftBoxObject? DraftBox { get; set; }
    /// <summary>
    /// Only a value above 0 replaces the cost of the box. With 0 here and 50 on the box, a draw
    /// costs 50; with 30 here it costs 30.
    /// </summary>
    [WireName("buyCost"), Configurable, Range(-1, 10000)] public int DraftBoxBuyCost { get; set; }
    [WireName("refreshCost"), Configurable, Range(-1, 10000)] public int DraftBoxRefreshCost { get; set; }
    /// <summary>
    /// Any value but 0 replaces that of the box, so -1 lifts the limit for this event even if the
    /// box has one. An event cannot forbid refills with 0, since that falls back to the box.
    /// </summary>
    [WireName("amount"), Configurable, Range(-1, 1000)] public int DraftBoxRefreshAmount { get; set; }

    public override string GetDescription() => "This is a draft box event";
}

/// <summary>A draft box with its look and its usual terms. Costs are runes.</summary>
[TemplateType("E8F90D2E-6475-43DF-BCEE-D0D02CFD7652")]
public sealed class DraftBoxObject : BrimloObject
{
    [WireName("draft_box"), Configurable] public DraftBoxReference? DraftBox { get; set; }
    [WireName("title"), Configurable] public LocalizationAssetReference? TitleLocalizationField { get; set; } = new();
    [WireName("titleFallback"), Configurable] public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("description"), Configurable] public LocalizationAssetReference? DescriptionLocalizationField { get; set; } = new();
    [WireName("descriptionFallback"), Configurable] public string? DescriptionLocalizationFallback { get; set; } = "";
    [WireName("artEtc"), Configurable] public Uri? ArtEtc { get; set; }
    [WireName("artPvrtc"), Configurable] public Uri? ArtPvrtc { get; set; }
    [WireName("buyCost"), Configurable, Range(-1, 10000)] public int DraftBoxBuyCost { get; set; }
    [WireName("cost"), Configurable, Range(-1, 10000)] public int DraftBoxRefreshCost { get; set; }

    [WireName("amount"), Configurable, Range(-1, 1000), Tooltip("How often it can be refilled; -1 for no limit.")]
    public int DraftBoxRefreshAmount { get; set; }
    /// <summary>
    /// DraftBoxModel passes it on to the shop's list, and uses a number of its own only when the
    /// event has no box.
    /// </summary>
    [WireName("priority"), Configurable, Range(-1, 1000)] public int Priority { get; set; }

    public string TitleLocalization => LocalizationAssetReference.GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string DescriptionLocalization => LocalizationAssetReference.GetValueWithFallback(DescriptionLocalizationField, DescriptionLocalizationFallback);

    /// <summary>
    /// One picture in two texture formats, of which the platform decides the one to load.
    /// </summary>
    [Refers(To.ServedPicture)] public string ArtImage => MultiImagePath.GetImagePathByPlatform(ArtEtc, ArtPvrtc);
}
