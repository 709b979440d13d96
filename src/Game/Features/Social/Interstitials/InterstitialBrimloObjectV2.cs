using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Ombrel.Brimlo;
using OmbrelNet.Framework;
using static Kelvar.LocalizationAssetReference;

namespace Kelvar;

/// <summary>What an interstitial shows and does, and to whom.</summary>
[TemplateType("AE4F582A-DADF-46BB-A516-A9027D39748D")]
public sealed class InterstitialBrimloObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("temp")] public InterstitialTemplateAssetReference? Template { get; set; }
    [WireName("it")] public InterstitialEventType Type { get; set; } = InterstitialEventType.None;

    /// <summary>By the type: the id of a draw or an offer, or the address of a page.</summary>
    [WireName("fid")] public string? FeatureId { get; set; } = "";

    [WireName("excludecoppa")] public bool ExcludesCoppa { get; set; }
    [WireName("is_new")] public bool ShowNewTag { get; set; }
    [WireName("title")] public LocalizationAssetReference? TitleLocalizationField { get; set; }
    [WireName("titleFallback")] public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("subtitle")] public LocalizationAssetReference? SubtitleLocalizationField { get; set; }
    [WireName("subtitleFallback")] public string? SubtitleLocalizationFallback { get; set; } = "";
    [WireName("description")] public LocalizationAssetReference? DescriptionLocalizationField { get; set; }
    [WireName("descriptionFallback")] public string? DescriptionLocalizationFallback { get; set; } = "";
    [WireName("imageetc")] public Uri? ImageEtc { get; set; }
    [WireName("imagepvrtc")] public Uri? ImagePvrtc { get; set; }
    [WireName("drg")] public DragonDataReference? Dragon { get; set; }
    [WireName("aud")] public bool ContainsAudio { get; set; }
    [WireName("igb")] public bool InGameBrowser { get; set; }
    [WireName("con")] public RepeatContext RepeatContext { get; set; }
    [WireName("frq")] public int RepeatFrequency { get; set; }

    /// <summary>Higher comes first.</summary>
    [WireName("pri")] public int Priority { get; set; } = -1;

    /// <summary>Negative leaves it to the feature that the button leads to.</summary>
    [WireName("minlevel")] public int MinLevelOverride { get; set; } = -1;

    [WireName("maxlevel")] public int MaxLevelOverride { get; set; } = 999;

    public string TitleLocalization => GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    /// <summary>None when the event has no subtitle.</summary>
    public string? SubtitleLocalization => KeyIfAny(SubtitleLocalizationField, SubtitleLocalizationFallback);

    /// <summary>None when the event has no description.</summary>
    public string? DescriptionLocalization => KeyIfAny(DescriptionLocalizationField, DescriptionLocalizationFallback);

    public int MinLevel => MinLevelOverride >= 0 ? MinLevelOverride
        : GetRequiredFeature(Type) is { } feature ? PlayerModel.GetUnlockLevelForFeature(feature)
        : 0;

    public static Feature? GetRequiredFeature(InterstitialEventType type) => type == InterstitialEventType.Quest ? Feature.Quests : null;

    public string GetCdnImagePath() => MultiImagePath.GetImagePathByPlatform(ImageEtc, ImagePvrtc);

    public bool FeatureIdIsNecessary() => Type is InterstitialEventType.Gacha or InterstitialEventType.SpecialOffer or InterstitialEventType.OpenUrl;

    public bool IsValid(string? fallbackName) => Template != null
        && (string.IsNullOrEmpty(FeatureId) ? !FeatureIdIsNecessary() : Type != InterstitialEventType.None)
        && MaxLevelOverride >= MinLevel;

    private static string? KeyIfAny(LocalizationAssetReference? reference, string? fallback) =>
        string.IsNullOrEmpty(reference?.LocalizationKey) && string.IsNullOrEmpty(fallback) ? null : GetValueWithFallback(reference, fallback);
}
