using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>What is sold for medals: a pool of featured offers that changes each midnight UTC, and supplies that last for a season.</summary>
public sealed class ArenaShelf(Player player)
{
    private ShopStateData State => player.Game.ShopState;

    private List<List<Offer>> Pools => player.Content.Shop.GetPvpPools()?.Offers ?? [];

    private IEnumerable<Ware> Supplies =>
        (player.Content.Shop.GetPvpSection()?.Offers ?? []).Select(Ware.Of).Concat(player.Running("PvpOfferEventV2").Select(Ware.Of));

    private long Today => player.Now / ShopCounter.Day;

    private bool IsDue => player.State.Shop.ArenaDay != Today;

    public void Restock()
    {
        State.PvpMisc.RemoveAll(entry => Supplies.All(ware => ware.Id != entry.Id));
        if (IsDue)
        {
            (player.State.Shop.ArenaDay, State.RefreshCount) = (Today, 0);
            TakeNextPool();
        }
    }

    /// <summary>Takes runes for other featured offers, more with each time in a day, unless a new day brings them anyway.</summary>
    public void Refresh()
    {
        if (IsDue)
        {
            Restock();
            return;
        }

        player.Shop.Pay(ResourceType.Rune, player.Content.Options.GetRuneCostForPvpShopFeaturedRefresh(State.RefreshCount++));
        TakeNextPool();
    }

    /// <summary>Fills up the supplies for a new season.</summary>
    public void Replenish() => State.PvpMisc.Clear();

    /// <summary>Counts a purchase. None for an offer that isn't the arena's.</summary>
    internal Ware? Take(string offerId) =>
        Take(offerId, Supplies, State.PvpMisc) ?? Take(offerId, Pools.ElementAtOrDefault(State.CurrentPool)?.Select(Ware.Of) ?? [], State.PvpPool);

    private Ware? Take(string offerId, IEnumerable<Ware> wares, List<ShopStateData.PvpOffer> entries)
    {
        if (wares.FirstOrDefault(ware => ware.Id == offerId) is not { } ware)
        {
            return null;
        }

        player.Arena.RequireOpen();
        var entry = entries.Find(entry => entry.Id == offerId);
        if (entry == null)
        {
            entries.Add(entry = new() { Id = offerId });
        }

        player.Missions.Count(MissionType.PvpShopBuyItem);
        return ware.IsSoldOut(entry.BuyCount++) ? throw ShopCounter.SoldOut(offerId) : ware;
    }

    private void TakeNextPool()
    {
        State.CurrentPool = (State.CurrentPool + 1) % Math.Max(Pools.Count, 1);
        State.PvpPool.Clear();
    }
}
