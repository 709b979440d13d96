/*
 * Holds the configured content of a piece of news: its texts, pictures, button actions and the
 * levels it is meant for. Each text is a localization reference with a fallback string, joined by
 * a property that passes both to GetValueWithFallback. MinLevel is derived from the buttons unless
 * it is set by hand. IsValid both repairs the button actions and checks the rest, so it changes
 * the object it is called on.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;
using static Kelvar.LocalizationAssetReference;

namespace Kelvar;

/// <summary>What a piece of news says, to whom, and where its buttons lead.</summary>
[TemplateType("DACBBF42-2BD9-4A85-AB6E-9EB7E898725C")]
public sealed class NewsBrimloObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("type"), Configurable] public NewsType Type { get; set; } = NewsType.SpecialEvent;

    [WireName("pinned"), Configurable] public bool IsPinned { get; set; }

    [WireName("excludecoppa"), Configurable] public bool ExcludesCoppa { get; set; }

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

    [WireName("url"), Configurable, Refers(To.Page)] public string? Url { get; set; }

    [WireName("ingamebrowser"), Configurable] public bool UseInGameBrowser { get; set; }

    [WireName("containsaudio"), Configurable] public bool MuteOtherSounds { get; set; }

    [WireName("mainbuttonaction"), Configurable, Tooltip("What a tap on its entry in the list does.")]
    public NewsButtonActionType MainButtonAction { get; set; }

    [WireName("popupbuttonaction"), Configurable] public NewsButtonActionType PopupButtonAction { get; set; }

    [WireName("minlevel"), Configurable, Refers(To.PlayerLevel), Tooltip("Negative leaves it to the feature that the buttons lead to.")]
    public int MinLevelOverride { get; set; } = -1;

    [WireName("maxlevel"), Configurable] public int MaxLevelOverride { get; set; } = 999;

    public string TitleLocalization => GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string SubtitleLocalization => GetValueWithFallback(SubtitleLocalizationField, SubtitleLocalizationFallback);

    public string DescriptionLocalization => GetValueWithFallback(DescriptionLocalizationField, DescriptionLocalizationFallback);

    /// <summary>
    /// The two addresses are the same picture in two texture formats, and the platform decides
    /// which is used.
    /// </summary>
    [Refers(To.ServedPicture)] public string CdnImagePath => MultiImagePath.GetImagePathByPlatform(ImageEtc, ImagePvrtc);

    /// <summary>
    /// Zero counts as set by hand and lifts the lower limit. With -1, a main action of
    /// OpenNewsPopup and a popup action of GoToQuest, the level is the one that unlocks Quests;
    /// with OpenUrl it is 0, as no feature is required.
    /// </summary>
    public int MinLevel => MinLevelOverride >= 0 ? MinLevelOverride
        : GetRequiredFeature(GetActiveButtonAction()) is { } feature ? PlayerModel.GetUnlockLevelForFeature(feature)
        : 0;

    /// <summary>
    /// An action that is missing here sets no level, so a new target that has to be unlocked needs
    /// its own arm.
    /// </summary>
    public static Feature? GetRequiredFeature(NewsButtonActionType action) => action switch
    {
        NewsButtonActionType.GoToQuest => Feature.Quests,
        NewsButtonActionType.GoToArenaShop => Feature.Arena,
        _ => null,
    };

    /// <summary>
    /// The action that leads out of the news: the main button's if it goes further than the popup,
    /// otherwise the popup's. This relies on None and OpenNewsPopup having the lowest enum values.
    /// </summary>
    public NewsButtonActionType GetActiveButtonAction() => MainButtonAction > NewsButtonActionType.OpenNewsPopup ? MainButtonAction : PopupButtonAction;

    /// <summary>Also puts the buttons in order: a popup with a button can be reached, and its button doesn't open it again.</summary>
    public bool IsValid(string? fallbackName)
    {
        // Has to run before the next step. With None on the entry and OpenNewsPopup in the popup,
        // the entry becomes OpenNewsPopup and then the popup None; the other way round both would
        // end as None and the popup could not be reached.
        if (PopupButtonAction != NewsButtonActionType.None && MainButtonAction == NewsButtonActionType.None)
        {
            MainButtonAction = NewsButtonActionType.OpenNewsPopup;
        }

        if (PopupButtonAction == NewsButtonActionType.OpenNewsPopup)
        {
            PopupButtonAction = NewsButtonActionType.None;
        }

        var opensPage = MainButtonAction == NewsButtonActionType.OpenUrl || PopupButtonAction == NewsButtonActionType.OpenUrl;
        // The address must be there exactly when a button opens a page: a missing one fails, and
        // so does one that no button uses. The two browser flags are likewise refused without a
        // page. The upper level is held against the derived MinLevel, so a feature that unlocks
        // later than it also fails.
        return opensPage != string.IsNullOrEmpty(Url) && (opensPage || !(UseInGameBrowser || MuteOtherSounds)) && MaxLevelOverride >= MinLevel;
    }
}
