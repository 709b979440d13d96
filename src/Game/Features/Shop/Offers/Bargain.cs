using System.Globalization;
using Kelvar.Data;

namespace Kelvar;

/// <summary>By how much an offer is cheaper than the one that it replaces, or by how much it gives more.</summary>
public readonly record struct Bargain(bool IsDiscount, int Percent)
{
    public string Text => string.Create(CultureInfo.InvariantCulture, $"{(IsDiscount ? '-' : '+')}{Percent}<sup>%</sup>");

    /// <summary>None unless they differ either in price or in amount.</summary>
    public static Bargain? Between(Offer regular, Offer special)
    {
        var (regularPrice, specialPrice) = (ShopUtil.GetPriceText(regular), ShopUtil.GetPriceText(special));
        var (regularAmount, specialAmount) = (ShopUtil.GetAmountText(regular.Rewards), ShopUtil.GetAmountText(special.Rewards));
        return !ShopUtil.OfferIsOnPriceOrQty(regularPrice, regularAmount, specialPrice, specialAmount) ? null
            : ShopUtil.OfferIsOnPrice(regularPrice, specialPrice) ? new(true, ShopUtil.CalculateDiscountPerc(ShopUtil.GetCost(regular), ShopUtil.GetCost(special)))
            : new(false, ShopUtil.CalculateBonusQtyPerc(Read(regularAmount), Read(specialAmount)));
    }

    private static int Read(string amount) => int.TryParse(amount, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
