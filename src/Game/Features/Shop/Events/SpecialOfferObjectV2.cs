/*
 * Holds the settings of one special offer and derives from them the values that can be shown or
 * looked up directly. Title and description each exist twice, as a localization reference and as a
 * plain fallback, and a computed property settles on one text. The icon is chosen in the same way
 * from two addresses. IsValid looks at the price, the id and the reward, so an offer without a
 * title, art or slot can still pass.
 */
using Kelvar;
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>A special offer as it is scheduled: a banner of its own, or in the place of one of the shop's offers.</summary>
[TemplateType("61A10854-3B8F-4854-B7E0-1033FC69DB6B")]
public sealed class SpecialOfferObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("uniqueId"), Configurable] public string? UniqueId { get; set; } = "";
    [WireName("title"), Configurable] public LocalizationAssetReference? TitleLocalizationField { get; set; } = new();
    [WireName("titleFallback"), Configurable, Regex(@"[^\s]+")]
    public string? TitleLocalizationFallback { get; set; } = "";

    [WireName("titleDragon"), Configurable, Tooltip("The dragon whose name stands in the title.")]
    public DragonDataReference? TitleDragon { get; set; }

    [WireName("hideCards"), Configurable] public bool HideCards { get; set; }
    [WireName("hideResources"), Configurable] public bool HideResources { get; set; }
    [WireName("description"), Configurable] public LocalizationAssetReference? DescriptionLocalizationField { get; set; } = new();
    [WireName("descriptionFallback"), Configurable, Regex(@"[^\s]+")]
    public string? DescriptionLocalizationFallback { get; set; } = "";
    [WireName("art"), Configurable, Refers(To.ServedOfferPicture)] public string? Art { get; set; } = "";
    [WireName("size"), Configurable] public Size Size { get; set; } = Size.Small;
    [WireName("rewardCount"), Configurable] public int RewardCount { get; set; }
    [WireName("priority"), Configurable] public int Priority { get; set; } = -1;
    [WireName("price"), Configurable] public PricePriorityObjectV2? Price { get; set; }

    /// <summary>
    /// A value of 1500 stands for 1.5. A new object starts at -1, which keeps "not set" apart from
    /// a real 0.
    /// </summary>
    [WireName("value"), Configurable, Tooltip("How good a deal it is, in thousandths.")]
    public int Value { get; set; } = -1;

    [WireName("target"), Configurable] public ShopTarget Target { get; set; } = ShopTarget.RuneSpecial;

    [WireName("slotId"), Configurable, Tooltip("The offer whose place this one takes.")]
    public ProductKeyObject? SlotId { get; set; }

    [WireName("sectionId"), Configurable] public SectionReplacement SectionId { get; set; } = SectionReplacement.none;
    [WireName("featureType"), Configurable] public OfferFeatureType FeatureType { get; set; } = OfferFeatureType.None;
    [WireName("resourceType"), Configurable] public ResourceType ResourceType { get; set; } = ResourceType.Invalid;
    [WireName("iconEtc"), Configurable] public Uri? IconEtc { get; set; }
    [WireName("iconPvrtc"), Configurable] public Uri? IconPvrtc { get; set; }

    [WireName("storeId"), Configurable, Tooltip("The reward that is sold.")]
    public RewardsDatabase.RewardsDatabaseReference? StoreId { get; set; }

    /// <summary>
    /// Worked out at each read and not stored, so it follows later changes to either field.
    /// </summary>
    public string TitleLocalization => LocalizationAssetReference.GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string DescriptionLocalization =>
        LocalizationAssetReference.GetValueWithFallback(DescriptionLocalizationField, DescriptionLocalizationFallback);

    /// <summary>
    /// Empty both when no slot is given and when the slot's key is null, so callers have one case
    /// to test and need no null check.
    /// </summary>
    public string ProductKey => SlotId?.ProductKey ?? "";

    /// <summary>
    /// Either address may be null, and the platform decides which of them counts.
    /// </summary>
    [Refers(To.ServedPicture)] public string IconImage => MultiImagePath.GetImagePathByPlatform(IconEtc, IconPvrtc);

    /// <summary>
    /// Unlike an arena offer, this one isn't tied to medals. The price's own IsValid may also
    /// change it: a product with the currency Invalid and a cost of 5 becomes RealCash with a cost
    /// of 0.
    /// </summary>
    public bool IsValid(string? fallbackName) => GenericValidator.IsValid(Price, fallbackName) && !string.IsNullOrEmpty(UniqueId) && StoreId != null;
}
