/*
 * Holds the configured content of an interstitial: its texts, pictures, target, audience and
 * repeat rule, each under a short wire name. InterstitialEventV2 wraps it and passes the values on
 * to the rest of the game. The computed members turn the raw fields into what is used, such as a
 * text with its fallback or the lowest level. IsValid tells whether the fields fit together.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;
using static Kelvar.LocalizationAssetReference;

namespace Kelvar;

/// <summary>What an interstitial shows and does, and to whom.</summary>
[TemplateType("AE4F582A-DADF-46BB-A516-A9027D39748D")]
public sealed class InterstitialBrimloObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("temp"), Configurable] public InterstitialTemplateAssetReference? Template { get; set; }
    [WireName("it"), Configurable] public InterstitialEventType Type { get; set; } = InterstitialEventType.None;

    [WireName("fid"), Configurable, Tooltip("By the type: the id of a draw or an offer, or the address of a page.")]
    public string? FeatureId { get; set; } = "";

    [WireName("excludecoppa"), Configurable] public bool ExcludesCoppa { get; set; }
    [WireName("is_new"), Configurable] public bool ShowNewTag { get; set; }
    [WireName("title"), Configurable] public LocalizationAssetReference? TitleLocalizationField { get; set; }
    [WireName("titleFallback"), Configurable, Regex(@"[^\s]+")]
    public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("subtitle"), Configurable] public LocalizationAssetReference? SubtitleLocalizationField { get; set; }
    [WireName("subtitleFallback"), Configurable, Regex(@"[^\s]+")]
    public string? SubtitleLocalizationFallback { get; set; } = "";
    [WireName("description"), Configurable] public LocalizationAssetReference? DescriptionLocalizationField { get; set; }
    [WireName("descriptionFallback"), Configurable, Regex(@"[^\s]+")]
    public string? DescriptionLocalizationFallback { get; set; } = "";
    [WireName("imageetc"), Configurable] public Uri? ImageEtc { get; set; }
    [WireName("imagepvrtc"), Configurable] public Uri? ImagePvrtc { get; set; }
    [WireName("drg"), Configurable] public DragonDataReference? Dragon { get; set; }
    [WireName("aud"), Configurable] public bool ContainsAudio { get; set; }
    [WireName("igb"), Configurable] public bool InGameBrowser { get; set; }
    [WireName("con"), Configurable] public RepeatContext RepeatContext { get; set; }
    [WireName("frq"), Configurable, Range(1, 10)] public int RepeatFrequency { get; set; }

    /// <summary>
    /// InterstitialItemModelComparer sorts by the negated value: 1000 ranks as -1000, 0 as 0, and
    /// the default -1 as 1. An interstitial without a priority therefore comes after those that
    /// have one.
    /// </summary>
    [WireName("pri"), Configurable, Range(0, 1000), Tooltip("Higher comes first.")]
    public int Priority { get; set; } = -1;

    [WireName("minlevel"), Configurable, Refers(To.PlayerLevel), Tooltip("Negative leaves it to the feature that the button leads to.")]
    public int MinLevelOverride { get; set; } = -1;

    [WireName("maxlevel"), Configurable] public int MaxLevelOverride { get; set; } = 999;

    /// <summary>
    /// InterstitialEventV2 also uses this as its OfferId, so a change of title changes that id too.
    /// </summary>
    public string TitleLocalization => GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    /// <summary>None when the event has no subtitle.</summary>
    public string? SubtitleLocalization => KeyIfAny(SubtitleLocalizationField, SubtitleLocalizationFallback);

    /// <summary>None when the event has no description.</summary>
    public string? DescriptionLocalization => KeyIfAny(DescriptionLocalizationField, DescriptionLocalizationFallback);

    /// <summary>
    /// An override of 0 or more wins, so 0 lifts the limit even for a quest. With -1, a quest takes
    /// the unlock level of its feature, and the other types get 0.
    /// </summary>
    public int MinLevel => MinLevelOverride >= 0 ? MinLevelOverride
        : GetRequiredFeature(Type) is { } feature ? PlayerModel.GetUnlockLevelForFeature(feature)
        : 0;

    /// <summary>
    /// A new type that depends on a feature has to be added here, or its MinLevel falls to 0 when
    /// there is no override.
    /// </summary>
    public static Feature? GetRequiredFeature(InterstitialEventType type) => type == InterstitialEventType.Quest ? Feature.Quests : null;

    public string GetCdnImagePath() => MultiImagePath.GetImagePathByPlatform(ImageEtc, ImagePvrtc);

    public bool FeatureIdIsNecessary() => Type is InterstitialEventType.Gacha or InterstitialEventType.SpecialOffer or InterstitialEventType.OpenUrl;

    /// <summary>
    /// An empty id passes for News but not for Gacha, and a filled one passes for every type but
    /// None. The level check uses the computed MinLevel, so for a quest without an override it
    /// depends on the unlock level: a maximum of 10 fails if quests open at 12.
    /// </summary>
    public bool IsValid(string? fallbackName) => Template != null
        && (string.IsNullOrEmpty(FeatureId) ? !FeatureIdIsNecessary() : Type != InterstitialEventType.None)
        && MaxLevelOverride >= MinLevel;

    /// <summary>
    /// Null only if both the key and the fallback are empty; one of them is enough to get a text.
    /// </summary>
    private static string? KeyIfAny(LocalizationAssetReference? reference, string? fallback) =>
        string.IsNullOrEmpty(reference?.LocalizationKey) && string.IsNullOrEmpty(fallback) ? null : GetValueWithFallback(reference, fallback);
}
