using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The offers of the shop that have a price in money. Each is the product of the same id.</summary>
internal sealed class ShopGoods : IStoreGoods
{
    private const long Foresight = 14 * ShopCounter.Day;

    public IEnumerable<StoreProduct> List(Player player)
    {
        var content = player.Content;
        var standing = content.Shop.GetAllOffers().Concat(content.DynamicOffers.AllOffers.Select(triggered => triggered.Offer!)).Select(Ware.Of);
        var scheduled = content.Calendar.Between(player.Now, player.Now + Foresight)
            .Where(live => live.Entry.Kind is ShopCounter.SpecialOffers or ShopCounter.MultiOffers)
            .Select(Ware.Of);
        return from offer in standing.Concat(scheduled)
               from ware in offer.Members.Append(offer)
               where ware is { IsSold: true, Currency: Currency.RealCash }
               select new StoreProduct(ware.Id, ware.Title, ware.Cost);
    }

    public RewardPayload Deliver(string productKey, Player player)
    {
        player.Shop.Restock();
        return player.Shop.Buy(productKey, player.Shop.ParentOf(productKey), isPaid: true);
    }
}
