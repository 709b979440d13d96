using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Schedules a popup that tells the player about something new.</summary>
[TemplateType("41C2D208-E70F-418B-B846-F17157B80BE9")]
public sealed class InterstitialEventV2 : BrimloEvent, ICdnValidatable, ISelfValidating, IIllustrated
{
    [WireName("interstitial"), Configurable] public InterstitialBrimloObjectV2? Interstitial { get; set; }

    /// <summary>None until the picture has arrived.</summary>
    public Sprite? DownloadedSprite { get; set; }

    public InterstitialEventType Type => Payload.Type;

    public string? FeatureId => Payload.FeatureId;

    public int Priority => Payload.Priority;

    public string TitleLocalizationId => Payload.TitleLocalization;

    public string? SubtitleLocalizationId => Payload.SubtitleLocalization;

    public string? DescriptionLocalizationId => Payload.DescriptionLocalization;

    public bool ShowNewTag => Payload.ShowNewTag;

    public int MinLevel => Payload.MinLevel;

    public int MaxLevel => Payload.MaxLevelOverride;

    public bool ExcludesCoppa => Payload.ExcludesCoppa;

    public RepeatSettings RepeatFrequency => new(Payload.RepeatContext, Payload.RepeatFrequency);

    /// <summary>Names the template that says which elements are seen.</summary>
    public string? TemplateId
    {
        get => Payload.Template?.TemplateId;
        set => Payload.Template = new() { TemplateId = value };
    }

    /// <summary>Empty when no dragon is featured.</summary>
    public string DragonId => Payload.Dragon.GetIdFromOptionalReference();

    public string OfferId => TitleLocalizationId;

    [Refers(To.ServedPicture)] public string OfferArt => GetCdnImagePath();

    string IIllustrated.ImagePath => GetCdnImagePath();

    private InterstitialBrimloObjectV2 Payload =>
        Interstitial ?? throw new InvalidOperationException($"The interstitial \"{Name}\" has no content. Only valid events can be shown.");

    public string GetCdnImagePath() => Payload.GetCdnImagePath();

    /// <summary>Empty for an offer, whose button shows its price, and where there is nothing to do.</summary>
    public string GetButtonText() =>
        Type is InterstitialEventType.SpecialOffer or InterstitialEventType.None ? "" : LocalizationManager.GetLocalizedValue("global_messagecenter_redirect");

    /// <summary>Whether the popup stays open after its button.</summary>
    public bool StayOnInterstitialRedirect() =>
        Type is InterstitialEventType.SpecialOffer or InterstitialEventType.OpenUrl or InterstitialEventType.Facebook;

    /// <summary>Whether the player is told when it ends.</summary>
    public bool DisplayEndsWith() => Type is InterstitialEventType.Gacha or InterstitialEventType.SpecialOffer or InterstitialEventType.Quest;

    public override string GetDescription() => "This is a Brimlo Interstital event";

    public bool IsValid(string? fallbackName) => GenericValidator.IsValid(Interstitial, fallbackName);
}
