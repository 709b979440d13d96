using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Zodireru.Shop;

/// <summary>What an offer costs.</summary>
public sealed partial class Price
{
    [Authored] public Currency Currency { get; set; }

    [Authored] public double Amount { get; set; }
}

/// <summary>An offer on its way from a live event to the record that the shop shows and sells.</summary>
public class Offer : IGuiListable
{
    public string? Id { get; set; }

    /// <summary>The multi-offer of which this one is a part.</summary>
    public string? ParentId { get; set; }

    /// <summary>The key of the title.</summary>
    public string? Title { get; set; }

    public Price Price { get; set; } = new();

    public bool HasPurchaseLimit { get; set; }

    public int PurchaseLimit { get; set; }

    public bool HasCooldown { get; set; }

    /// <summary>The hours after which the limit begins anew.</summary>
    public double Cooldown { get; set; }

    public Tag Tags { get; set; }

    public double OnSalePercent { get; set; }

    public double Value { get; set; }

    public bool Featured { get; set; }

    public OfferFeatureType FeatureType { get; set; }

    public ResourceType ResourceType { get; set; }

    public string? IconImage { get; set; }

    public bool HideCards { get; set; }

    public bool HideResources { get; set; }

    public string DisplayName => Id ?? "";

    public string? ReadableName => Id;

    public string? UniqueId => Id;

    public bool IsHidden => false;

    /// <summary>Takes over a price with its limits. For real money the store has the last word.</summary>
    protected void SetTerms(PricePriorityObjectV2? terms)
    {
        if (terms == null)
        {
            return;
        }

        var product = terms is { Currency: Currency.RealCash, ProductKey: { } key }
            ? ApplicationFacade.GetModel<ShopModel>().Products.Find(product => product.ProductKey == key.ProductKey)
            : null;
        Price = new() { Currency = terms.Currency, Amount = product?.PriceInCent / 100.0 ?? terms.Cost };
        (HasPurchaseLimit, PurchaseLimit) = (terms.BuyLimit > 0, terms.BuyLimit);
        (HasCooldown, Cooldown) = (terms.BuyLimitCooldown > 0, terms.BuyLimitCooldown);
    }
}
