/*
 * Holds the wire data of a timed draw: an event that carries one draw object, whose properties
 * start with defaults. The object keeps texts and art in several variants, and its computed
 * properties pick the one to show. IsValid asks for an id, a main reward and at least one price
 * that passes GenericValidator. GachaConversions copies the object into a Gacha.
 */
using Kelvar;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Brimlo;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>Schedules a draw that is there for a few days.</summary>
[TemplateType("BB20D2AB-40B7-4FFD-9F5D-70580662E933")]
public sealed class DraftEventV2 : BrimloEvent
{
    [WireName("dummy")] public int Dummy { get; set; }
    [WireName("obj")] public DraftObjectV2? DraftObject { get; set; }

    public override string GetDescription() => "This is a Brimlo Draft Event V2";
}

/// <summary>All that makes up the draw of an event.</summary>
[TemplateType("824DA61D-0F7E-42FB-B27D-6CA20064A233")]
public sealed class DraftObjectV2 : BrimloObject, ISelfValidating
{
    /// <summary>
    /// The channels run from 0 to 1, so 129 of 255 becomes about 0.506 and 61 about 0.239. Without
    /// the f suffix the integer division would make them 0.
    /// </summary>
    private static readonly Color UsualColor = new(129 / 255f, 61 / 255f, 61 / 255f);

    /// <summary>
    /// The empty default counts as missing, so a draw that brings no id fails IsValid.
    /// </summary>
    [WireName("uniqueId")] public string? UniqueId { get; set; } = "";
    [WireName("title")] public LocalizationAssetReference? TitleLocalizationField { get; set; } = new();
    [WireName("titleFallback")] public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("description")] public LocalizationAssetReference? DescriptionLocalizationField { get; set; } = new();
    [WireName("descriptionFallback")] public string? DescriptionLocalizationFallback { get; set; } = "";
    [WireName("artEtc")] public Uri? ArtEtc { get; set; }
    [WireName("artPvrtc")] public Uri? ArtPvrtc { get; set; }
    [WireName("glowColor")] public Color GlowColor { get; set; } = UsualColor;
    [WireName("backgroundColor")] public Color BackgroundColor { get; set; } = UsualColor;
    [WireName("priority")] public int Priority { get; set; } = -1;
    /// <summary>
    /// Null is read as an empty list, which fails IsValid. One bad price among good ones does not.
    /// </summary>
    [WireName("pricePriority")] public List<PricePriorityObjectV2>? PricePriority { get; set; } = [];

    /// <summary>The table that is drawn from.</summary>
    [WireName("reward")] public RewardsDatabaseReference? Reward { get; set; } = new();

    /// <summary>The trust that comes with a rare dragon.</summary>
    [WireName("rewardForRare")] public RewardsDatabaseReference? RewardForRareDragon { get; set; } = new();
    /// <summary>
    /// Unlike Reward, the rewards by rarity may be null without failing IsValid; the conversion
    /// then leaves an empty string for that rarity.
    /// </summary>
    [WireName("rewardForEpic")] public RewardsDatabaseReference? RewardForEpicDragon { get; set; } = new();
    [WireName("rewardForLegendary")] public RewardsDatabaseReference? RewardForLegendaryDragon { get; set; } = new();
    /// <summary>
    /// The conversion reads null as no dragons and drops entries without an id.
    /// </summary>
    [WireName("dragons")] public List<DragonDataReference>? PromoDragons { get; set; } = [];
    [WireName("levelLock")] public int LevelLock { get; set; } = 1;

    public string TitleLocalization => LocalizationAssetReference.GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string DescriptionLocalization => LocalizationAssetReference.GetValueWithFallback(DescriptionLocalizationField, DescriptionLocalizationFallback);

    public string ArtImage => MultiImagePath.GetImagePathByPlatform(ArtEtc, ArtPvrtc);

    /// <summary>Every price is asked, since that also tidies it.</summary>
    public bool IsValid(string? fallbackName) =>
        (PricePriority ?? []).FindAll(price => GenericValidator.IsValid(price, fallbackName)).Count > 0 && !string.IsNullOrEmpty(UniqueId) && Reward != null;
}
