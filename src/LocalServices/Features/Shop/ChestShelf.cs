using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices.GameServer;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>The chests on sale: a few that are drawn by weight for the player's level, and those that are always there.</summary>
public sealed class ChestShelf(Player player)
{
    private const int DrawnChests = 3;

    private DirectChestStateData State => player.Game.ShopState.DirectChestStateData;

    private ShopConfig Config => player.Content.Options.ShopConfig ?? new();

    private bool IsDue => player.Now >= State.GetNextRefresh(Config);

    public void Restock()
    {
        if (IsDue)
        {
            State.Chests.Clear();
            Draw();
        }
    }

    /// <summary>Costs runes unless new chests are due anyway.</summary>
    public void Refresh()
    {
        if (IsDue)
        {
            Restock();
            return;
        }

        player.Shop.Pay(ResourceType.Rune, Config.DirectChestsRefreshCost);
        State.Chests.RemoveAll(entry => player.Content.DirectChests.GetDirectChestDataById(entry.OfferID) is not { IsAlwaysVisible: true });
        Draw();
    }

    public RewardPayload Buy(string chestId)
    {
        if (State.Chests.Find(entry => entry.OfferID == chestId) is not { } entry
            || player.Content.DirectChests.GetDirectChestDataById(chestId) is not { } chest
            || (chest.IsVip && !player.Game.SubscriptionData.IsSubscribed()))
        {
            throw new CommandException($"{chestId} is not on offer.", ErrorType.ShopNoSuchChest);
        }

        if (chest.PurchaseLimit > 0 && entry.BuyCount >= chest.PurchaseLimit)
        {
            throw new CommandException($"{chestId} is sold out.", ErrorType.ShopChestOutOfStock);
        }

        player.Shop.Pay(chest.CostResourceType, chest.GetCost(entry.BuyCount, player.Content.Curves));
        (entry.BuyCount, entry.Seen) = (entry.BuyCount + 1, true);
        player.Rewards.Source = RewardSource.Shop;
        return player.Lessons.Keep(player.Rewards.Give(chest.Rewards));
    }

    public void MarkSeen() => State.Chests.ForEach(entry => entry.Seen = true);

    private void Draw()
    {
        var hasMembers = player.Game.FeatureAvailability?.GetValueOrDefault(nameof(Feature.Subscription), true) != false;
        var chests = player.Content.DirectChests.AllChests
            .Where(chest => chest.IsSoldAt(player.PlayerLevel) && (hasMembers || !chest.IsVip))
            .ToLookup(chest => chest.IsAlwaysVisible);
        var weights = chests[false].ToDictionary(chest => chest.Id!, chest => (double)chest.Weight);
        var drawn = new List<string>();
        while (drawn.Count < DrawnChests && weights.Count > 0)
        {
            drawn.Add(player.Random.WeightedRandom(weights)!);
            weights.Remove(drawn[^1]);
        }

        State.Chests.AddRange(chests[false].Where(chest => drawn.Contains(chest.Id!)).OrderBy(chest => chest.DefaultCost)
            .Select(chest => new DirectChestOfferData { OfferID = chest.Id! }));
        var missing = chests[true].Select(chest => chest.Id!).Except(State.Chests.Select(entry => entry.OfferID)).ToList();
        State.Chests.AddRange(missing.Select(id => new DirectChestOfferData { OfferID = id, Seen = State.RefreshTime > 0 }));
        State.RefreshTime = player.Now;
    }
}
