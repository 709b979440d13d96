/*
 * Holds the title and description of a piece of news and the action of its popup button. Each text
 * is a localization reference with a fallback string, and the two read-only properties pass the
 * pair to GetValueWithFallback.
 */
using Ombrel.Brimlo;
using OmbrelNet.Framework;
using static Kelvar.LocalizationAssetReference;

namespace Kelvar;

/// <summary>What a piece of news says, and where the button of its popup leads.</summary>
[TemplateType("DACBBF42-2BD9-4A85-AB6E-9EB7E898725C")]
public sealed class NewsBrimloObjectV2 : BrimloObject
{
    [WireName("title")] public LocalizationAssetReference? TitleLocalizationField { get; set; }
    [WireName("titleFallback")] public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("description")] public LocalizationAssetReference? DescriptionLocalizationField { get; set; }
    [WireName("descriptionFallback")] public string? DescriptionLocalizationFallback { get; set; } = "";
    /// <summary>
    /// Stays None when nothing is set, and the popup then shows no button.
    /// </summary>
    [WireName("popupbuttonaction")] public NewsButtonActionType PopupButtonAction { get; set; }

    public string TitleLocalization => GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string DescriptionLocalization => GetValueWithFallback(DescriptionLocalizationField, DescriptionLocalizationFallback);
}
