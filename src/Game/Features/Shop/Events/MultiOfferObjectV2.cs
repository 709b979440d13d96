using Kelvar;
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>One of the offers of a multi-offer. A locked one can be bought after the others.</summary>
[TemplateType("1E13BA2B-DD6C-431A-808C-55DBF0EE8EE2")]
public sealed class LockableOfferObjectV2 : BrimloObject
{
    [WireName("specialOffer"), Configurable] public SpecialOfferObjectV2? SpecialOfferObject { get; set; }
    [WireName("locked"), Configurable] public bool Locked { get; set; }
}

/// <summary>Several special offers on one panel, which may also be sold all at once.</summary>
[TemplateType("745925B9-8610-4F4F-BB3C-816B027EFFD4")]
public sealed class MultiOfferObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("uniqueId"), Configurable] public string? UniqueId { get; set; } = "";
    [WireName("canBuyAll"), Configurable] public bool CanBuyAll { get; set; }
    [WireName("title"), Configurable] public LocalizationAssetReference? TitleLocalizationField { get; set; } = new();
    [WireName("titleFallback"), Configurable("Title loc Fallback"), Regex(@"[^\s]+")]
    public string? TitleLocalizationFallback { get; set; } = "";
    [WireName("art"), Configurable, Refers(To.ServedOfferPicture)] public string? Art { get; set; } = "";
    [WireName("priority"), Configurable] public int Priority { get; set; } = -1;
    [WireName("lockableOffers"), Configurable("Offers")] public List<LockableOfferObjectV2?>? LockableOfferObjects { get; set; } = [];

    [WireName("price"), Configurable, Tooltip("For all offers at once.")]
    public PricePriorityObjectV2? Price { get; set; }

    public string TitleLocalization => LocalizationAssetReference.GetValueWithFallback(TitleLocalizationField, TitleLocalizationFallback);

    /// <summary>Asks every part, whatever the others have said: prices tidy themselves when they are asked.</summary>
    public bool IsValid(string? fallbackName)
    {
        var hasId = !string.IsNullOrEmpty(UniqueId);
        var isPriced = !CanBuyAll || GenericValidator.IsValid(Price, hasId ? UniqueId : fallbackName);
        var faultyOffers = LockableOfferObjects?.Count(offer => !GenericValidator.IsValid(offer?.SpecialOfferObject, fallbackName));
        return hasId && isPriced && faultyOffers == 0;
    }
}
