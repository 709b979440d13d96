/*
 * Describes a scheduled draw as data: the event holds the schedule, and the object it points to
 * holds the texts, pictures, prices and reward tables. IsValid decides whether the object can be
 * used. It wants at least one valid price, an id that is not empty, and a reward reference. The
 * other fields are not checked there, so code that reads them has to cope with their defaults or
 * with null.
 */
using Kelvar;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>Schedules a draw that is there for a few days.</summary>
[TemplateType("BB20D2AB-40B7-4FFD-9F5D-70580662E933")]
public sealed class DraftEventV2 : BrimloEvent
{
    [WireName("dummy")] public int Dummy { get; set; }
    [WireName("obj"), Configurable] public DraftObjectV2? DraftObject { get; set; }

    public override string GetDescription() => "This is a Brimlo Draft Event V2";
}

/// <summary>All that makes up the draw of an event.</summary>
[TemplateType("824DA61D-0F7E-42FB-B27D-6CA20064A233")]
public sealed class DraftObjectV2 : BrimloObject, ISelfValidating
{
    /// <summary>
    /// Color takes channels from 0 to 1, so the usual values of 0 to 255 are divided: 129 becomes
    /// about 0.51 and 61 about 0.24. The f keeps the division from being done in whole numbers,
    /// which would give 0.
    /// </summary>
    private static readonly Color UsualColor = new(129 / 255f, 61 / 255f, 61 / 255f);

    /// <summary>
    /// Empty by default, and an object left that way is not valid.
    /// </summary>
    [WireName("uniqueId"), Configurable] public string? UniqueId { get; set; } = "";
    [WireName("title"), Configurable] public LocalizationAssetReference? TitleLocalizationField { get; set; } = new();
    [WireName("titleFallback"), Configurable, Regex(@"[^\s]+")]
    public string? TitleLocalizationFallback { get; set; } = "";
    /// <summary>
    /// The localized text and its fallback go together, and DescriptionLocalization makes one
    /// string of them.
    /// </summary>
    [WireName("description"), Configurable] public LocalizationAssetReference? DescriptionLocalizationField { get; set; } = new();
    [WireName("descriptionFallback"), Configurable, Regex(@"[^\s]+")]
    public string? DescriptionLocalizationFallback { get; set; } = "";
    [WireName("artEtc"), Configurable] public Uri? ArtEtc { get; set; }
    [WireName("artPvrtc"), Configurable] public Uri? ArtPvrtc { get; set; }
    [WireName("glowColor"), Configurable] public Color GlowColor { get; set; } = UsualColor;
    [WireName("backgroundColor"), Configurable] public Color BackgroundColor { get; set; } = UsualColor;
    [WireName("priority"), Configurable] public int Priority { get; set; } = -1;
    /// <summary>
    /// Null counts as an empty list in IsValid, and an empty list makes the draw invalid. One valid
    /// price among several is enough.
    /// </summary>
    [WireName("pricePriority"), Configurable] public List<PricePriorityObjectV2>? PricePriority { get; set; } = [];

    [WireName("reward"), Configurable, Tooltip("The table that is drawn from.")]
    public RewardsDatabase.RewardsDatabaseReference? Reward { get; set; } = new();

    /// <summary>
    /// The three references by rarity take no part in IsValid, so a missing one does not make the
    /// draw invalid.
    /// </summary>
    [WireName("rewardForRare"), Configurable, Tooltip("The trust that comes with a rare dragon.")]
    public RewardsDatabase.RewardsDatabaseReference? RewardForRareDragon { get; set; } = new();
    [WireName("rewardForEpic"), Configurable] public RewardsDatabase.RewardsDatabaseReference? RewardForEpicDragon { get; set; } = new();
    [WireName("rewardForLegendary"), Configurable] public RewardsDatabase.RewardsDatabaseReference? RewardForLegendaryDragon { get; set; } = new();
    [WireName("dragons"), Configurable] public List<DragonDataReference>? PromoDragons { get; set; } = [];
    /// <summary>
    /// A draw that names no level gets 1.
    /// </summary>
    [WireName("levelLock"), Configurable, Refers(To.PlayerLevel)] public int LevelLock { get; set; } = 1;

    public string TitleLocalization => LocalizationAssetReference.GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string DescriptionLocalization => LocalizationAssetReference.GetValueWithFallback(DescriptionLocalizationField, DescriptionLocalizationFallback);

    /// <summary>
    /// Worked out anew at each read from the two addresses above, so it follows any change to them.
    /// </summary>
    [Refers(To.ServedPicture)] public string ArtImage => MultiImagePath.GetImagePathByPlatform(ArtEtc, ArtPvrtc);

    /// <summary>Every price is asked, since that also tidies it.</summary>
    public bool IsValid(string? fallbackName) =>
        (PricePriority ?? []).FindAll(price => GenericValidator.IsValid(price, fallbackName)).Count > 0 && !string.IsNullOrEmpty(UniqueId) && Reward != null;
}
