using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>Names a product of the store.</summary>
[TemplateType("25D56AEB-6C85-4EF5-8590-37BD4F6E7F93")]
public sealed class ProductKeyObject : BrimloObject
{
    [WireName("productKey"), Configurable] public string? ProductKey { get; set; } = "";
}

/// <summary>What the offer of a live event costs, and how often it can be bought.</summary>
[TemplateType("68190640-3809-4D97-B899-5670AE41D477")]
public sealed class PricePriorityObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("currency"), Configurable] public Currency Currency { get; set; } = Currency.Invalid;
    [WireName("cost"), Configurable] public int Cost { get; set; }
    [WireName("productKey"), Configurable] public ProductKeyObject? ProductKey { get; set; }

    [WireName("buyLimit"), Configurable, Tooltip("There is no limit unless this is above 0.")]
    public int BuyLimit { get; set; } = -1;

    [WireName("buyLimitCooldown"), Configurable, Tooltip("The hours after which the limit begins anew, if above 0.")]
    public int BuyLimitCooldown { get; set; } = -1;

    /// <summary>Also tidies the price: real money has a product and no cost, the game's currencies have a cost and no product.</summary>
    public bool IsValid(string? fallbackName)
    {
        switch (Currency)
        {
            case Currency.Free:
                return ProductKey == null && Cost <= 0;
            case Currency.RealCash or Currency.Invalid when ProductKey == null:
                return false;
            case Currency.RealCash or Currency.Invalid:
                (Currency, Cost) = (Currency.RealCash, 0);
                return true;
            default:
                ProductKey?.ProductKey = "";
                return Cost >= 1;
        }
    }
}
