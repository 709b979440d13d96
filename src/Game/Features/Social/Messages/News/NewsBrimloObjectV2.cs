using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Ombrel.Brimlo;
using OmbrelNet.Framework;
using static Kelvar.LocalizationAssetReference;

namespace Kelvar;

/// <summary>What a piece of news says, to whom, and where its buttons lead.</summary>
[TemplateType("DACBBF42-2BD9-4A85-AB6E-9EB7E898725C")]
public sealed class NewsBrimloObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("type")] public NewsType Type { get; set; } = NewsType.SpecialEvent;

    [WireName("pinned")] public bool IsPinned { get; set; }

    [WireName("excludecoppa")] public bool ExcludesCoppa { get; set; }

    [WireName("title")] public LocalizationAssetReference? TitleLocalizationField { get; set; }

    [WireName("titleFallback")] public string? TitleLocalizationFallback { get; set; } = "";

    [WireName("subtitle")] public LocalizationAssetReference? SubtitleLocalizationField { get; set; }

    [WireName("subtitleFallback")] public string? SubtitleLocalizationFallback { get; set; } = "";

    [WireName("description")] public LocalizationAssetReference? DescriptionLocalizationField { get; set; }

    [WireName("descriptionFallback")] public string? DescriptionLocalizationFallback { get; set; } = "";

    [WireName("imageetc")] public Uri? ImageEtc { get; set; }

    [WireName("imagepvrtc")] public Uri? ImagePvrtc { get; set; }

    [WireName("url")] public string? Url { get; set; }

    [WireName("ingamebrowser")] public bool UseInGameBrowser { get; set; }

    [WireName("containsaudio")] public bool MuteOtherSounds { get; set; }

    /// <summary>What a tap on its entry in the list does.</summary>
    [WireName("mainbuttonaction")] public NewsButtonActionType MainButtonAction { get; set; }

    [WireName("popupbuttonaction")] public NewsButtonActionType PopupButtonAction { get; set; }

    /// <summary>Negative leaves it to the feature that the buttons lead to.</summary>
    [WireName("minlevel")] public int MinLevelOverride { get; set; } = -1;

    [WireName("maxlevel")] public int MaxLevelOverride { get; set; } = 999;

    public string TitleLocalization => GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string SubtitleLocalization => GetValueWithFallback(SubtitleLocalizationField, SubtitleLocalizationFallback);

    public string DescriptionLocalization => GetValueWithFallback(DescriptionLocalizationField, DescriptionLocalizationFallback);

    public string CdnImagePath => MultiImagePath.GetImagePathByPlatform(ImageEtc, ImagePvrtc);

    public int MinLevel => MinLevelOverride >= 0 ? MinLevelOverride
        : GetRequiredFeature(GetActiveButtonAction()) is { } feature ? PlayerModel.GetUnlockLevelForFeature(feature)
        : 0;

    public static Feature? GetRequiredFeature(NewsButtonActionType action) => action switch
    {
        NewsButtonActionType.GoToQuest => Feature.Quests,
        NewsButtonActionType.GoToArenaShop => Feature.Arena,
        _ => null,
    };

    public NewsButtonActionType GetActiveButtonAction() => MainButtonAction > NewsButtonActionType.OpenNewsPopup ? MainButtonAction : PopupButtonAction;

    /// <summary>Also puts the buttons in order: a popup with a button can be reached, and its button doesn't open it again.</summary>
    public bool IsValid(string? fallbackName)
    {
        if (PopupButtonAction != NewsButtonActionType.None && MainButtonAction == NewsButtonActionType.None)
        {
            MainButtonAction = NewsButtonActionType.OpenNewsPopup;
        }

        if (PopupButtonAction == NewsButtonActionType.OpenNewsPopup)
        {
            PopupButtonAction = NewsButtonActionType.None;
        }

        var opensPage = MainButtonAction == NewsButtonActionType.OpenUrl || PopupButtonAction == NewsButtonActionType.OpenUrl;
        return opensPage != string.IsNullOrEmpty(Url) && (opensPage || !(UseInGameBrowser || MuteOtherSounds)) && MaxLevelOverride >= MinLevel;
    }
}
