using System.Globalization;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A sticker that tells how much cheaper an offer is than the one it replaces, or how much more it gives for the same price.</summary>
public sealed partial class InterstitialSaleComponentBlock : ComponentBlockBase, IInterstitialElement
{
    private const string BonusFormat = "+{0}<sup>%</sup>";
    private const string DiscountFormat = "-{0}<sup>%</sup>";

    [Authored] private TextComponentBlock _text;

    /// <summary>The offer that the special one replaces.</summary>
    public static Offer? GetOffer(IBannerableOffer offer) => ApplicationFacade.GetModel<ShopModel>().GetOriginalOffer(offer);

    public void Show(InterstitialElementInfo info)
    {
        if (info.OptionalOffer is { } special && GetOffer(special) is { } original && Compare(original, special.Offer) is (var format, > 0 and var percent))
        {
            _text.Show(Numbers.Fill(format, percent));
            Show();
        }
        else
        {
            HideAndReset();
        }
    }

    public override void ResetState() => _text.ResetState();

    private static (string Format, int Percent) Compare(Offer original, Offer special) => PriceOf(original) == PriceOf(special)
        ? (BonusFormat, ShopUtil.CalculateBonusQtyPerc(QuantityOf(original), QuantityOf(special)))
        : (DiscountFormat, ShopUtil.CalculateDiscountPerc(PriceOf(original), PriceOf(special)));

    private static int PriceOf(Offer offer) => (int)Math.Round(offer.Price?.Amount ?? 0);

    private static int QuantityOf(Offer offer) =>
        int.TryParse(ShopUtil.GetAmountText(offer.Rewards), CultureInfo.InvariantCulture, out var quantity) ? quantity : 0;
}
