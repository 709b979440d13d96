using Kelvar;
using Kelvar.Data;
using Ombrel.Brimlo;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>A special offer as it is scheduled: a banner of its own, or in the place of one of the shop's offers.</summary>
[TemplateType("61A10854-3B8F-4854-B7E0-1033FC69DB6B")]
public sealed class SpecialOfferObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("uniqueId")] public string? UniqueId { get; set; } = "";
    [WireName("title")] public LocalizationAssetReference? TitleLocalizationField { get; set; } = new();
    [WireName("titleFallback")] public string? TitleLocalizationFallback { get; set; } = "";

    /// <summary>The dragon whose name stands in the title.</summary>
    [WireName("titleDragon")] public DragonDataReference? TitleDragon { get; set; }

    [WireName("hideCards")] public bool HideCards { get; set; }
    [WireName("hideResources")] public bool HideResources { get; set; }
    [WireName("description")] public LocalizationAssetReference? DescriptionLocalizationField { get; set; } = new();
    [WireName("descriptionFallback")] public string? DescriptionLocalizationFallback { get; set; } = "";
    [WireName("art")] public string? Art { get; set; } = "";
    [WireName("size")] public Size Size { get; set; } = Size.Small;
    [WireName("rewardCount")] public int RewardCount { get; set; }
    [WireName("priority")] public int Priority { get; set; } = -1;
    [WireName("price")] public PricePriorityObjectV2? Price { get; set; }

    /// <summary>How good a deal it is, in thousandths.</summary>
    [WireName("value")] public int Value { get; set; } = -1;

    [WireName("target")] public ShopTarget Target { get; set; } = ShopTarget.RuneSpecial;

    /// <summary>The offer whose place this one takes.</summary>
    [WireName("slotId")] public ProductKeyObject? SlotId { get; set; }

    [WireName("sectionId")] public SectionReplacement SectionId { get; set; } = SectionReplacement.none;
    [WireName("featureType")] public OfferFeatureType FeatureType { get; set; } = OfferFeatureType.None;
    [WireName("resourceType")] public ResourceType ResourceType { get; set; }
    [WireName("iconEtc")] public Uri? IconEtc { get; set; }
    [WireName("iconPvrtc")] public Uri? IconPvrtc { get; set; }

    /// <summary>The reward that is sold.</summary>
    [WireName("storeId")] public RewardsDatabaseReference? StoreId { get; set; }

    public string TitleLocalization => LocalizationAssetReference.GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    public string DescriptionLocalization =>
        LocalizationAssetReference.GetValueWithFallback(DescriptionLocalizationField, DescriptionLocalizationFallback);

    public string ProductKey => SlotId?.ProductKey ?? "";

    public string IconImage => MultiImagePath.GetImagePathByPlatform(IconEtc, IconPvrtc);

    public bool IsValid(string? fallbackName) => GenericValidator.IsValid(Price, fallbackName) && !string.IsNullOrEmpty(UniqueId) && StoreId != null;
}
