/*
 * Sells early starts of quests that live events of one kind offer. Sale reads the terms from an
 * event's JSON, and both ways to buy end in Grant: BuyForRunes after taking runes, Goods.Deliver
 * for a store product. Grant enters the quest in EarlyAccessList, which IsStillToBuy consults and
 * KeepsBack through it, and gives the reward. A sale for runes has no product key, so no offer is
 * sold both ways.
 */
using System.Text.Json.Nodes;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Sells the right to start an event's quest line before it opens to everybody.</summary>
public sealed class EarlyAccessSales(Player player)
{
    private const string Kind = "EarlyAccessEventV2";
    /// <summary>
    /// Two weeks, 1,209,600,000 milliseconds. The store lists products this far ahead, but Deliver
    /// goes by running events only.
    /// </summary>
    private const long Foresight = 14 * TimeSpan.MillisecondsPerDay;

    /// <summary>
    /// Evaluated at each use, so it follows the events that are running at that moment.
    /// </summary>
    private IEnumerable<Sale> Running => player.Running(Kind).Select(live => new Sale(live));

    public bool IsStillToBuy(string questId) => !player.Quests.State.EarlyAccessList.Contains(questId) && Running.Any(sale => sale.QuestId == questId);

    /// <summary>Whoever is offered no early start of an event, and has none, hears of it when it opens to everybody.</summary>
    public bool KeepsBack(LiveEvent live) => Running
        .Any(sale => sale.Live.Entry.MinLevel > player.PlayerLevel && sale.Live.Entry.Campaign == live.Entry.Campaign && sale.Live.Round == live.Round && IsStillToBuy(sale.QuestId));

    public RewardPayload BuyForRunes(string questId, bool isVip)
    {
        var sale = Running.FirstOrDefault(sale => sale.QuestId == questId && sale.IsForRunes) ?? throw NotSold(questId);
        // Prices the time left until the event ends, with a curve and a highest cost that differ
        // for members.
        var cost = player.Quests.GetCostOfWait(sale.Live.End - player.Now, sale.GetCurveId(isVip), QuestRules.EarlyAccessCostFactor, sale.GetMaxCost(isVip));
        player.Wallet.Spend(ResourceType.Rune, cost, ErrorType.ShopNotEnoughRunes);
        return Grant(questId, isVip);
    }

    /// <summary>Gives the access and what comes with it, once.</summary>
    internal RewardPayload Grant(string questId, bool isVip)
    {
        // Comes before State is read, so that the check and the entry below both use the renewed
        // state.
        player.Quests.Renew();
        if (!IsStillToBuy(questId) || (isVip && !player.Game.SubscriptionData.IsSubscribed()))
        {
            throw NotSold(questId);
        }

        // From here on IsStillToBuy is false for this quest, so a second grant is refused.
        player.Quests.State.EarlyAccessList.Add(questId);
        // Must be set before Give, which marks what overflows into the mailbox with this source.
        player.Rewards.Source = RewardSource.Shop;
        // First finds a sale here, as IsStillToBuy has just required a running one with this id.
        return player.Rewards.Give(Running.First(sale => sale.QuestId == questId).Reward);
    }

    private static CommandException NotSold(string what) => new($"The early access {what} is not on offer.", ErrorType.ShopNoSuchOffer);

    /// <summary>The early accesses that cost money, each with a second product for members.</summary>
    internal sealed class Goods : IStoreGoods
    {
        public IEnumerable<StoreProduct> List(Player player) => ProductsOf(player.Content.Calendar.Between(player.Now, player.Now + Foresight))
            .Select(product => new StoreProduct(product.Key, product.Sale.Title, product.Sale.GetMaxCost(product.IsVip)));

        /// <summary>
        /// When no key matches, FirstOrDefault gives a tuple whose Sale is null; the pattern then
        /// fails and the product is refused.
        /// </summary>
        public RewardPayload Deliver(string productKey, Player player) => ProductsOf(player.Running(Kind)).FirstOrDefault(product => product.Key == productKey) is ({ } sale, var isVip, _)
            ? player.Quests.EarlyAccess.Grant(sale.QuestId, isVip)
            : throw NotSold(productKey);

        /// <summary>
        /// Yields up to two products for an event, the regular one and the one for members, and
        /// drops those without a key.
        /// </summary>
        private static IEnumerable<(Sale Sale, bool IsVip, string Key)> ProductsOf(IEnumerable<LiveEvent> events) =>
            from live in events
            where live.Entry.Kind == Kind
            let sale = new Sale(live)
            from isVip in (bool[])[false, true]
            let key = sale.GetProductKey(isVip)
            where key != null
            select (sale, isVip, key);
    }

    private sealed record Sale(LiveEvent Live)
    {
        public string QuestId => LiveEvent.NameIn(Terms["earlyaccessid"]);

        public string Title => (string?)Terms["title"] ?? "";

        public string Reward => LiveEvent.NameIn(Terms["reward"]);

        public bool IsForRunes => (bool?)Terms["userunes"] ?? false;

        private JsonNode Terms => Live.Data["earlyaccess"]!;

        /// <summary>
        /// Falls back to the default curve when the terms name none for this kind of buyer.
        /// </summary>
        public string GetCurveId(bool isVip) => Terms[isVip ? "vipuccid" : "reguccid"] is { } curve ? LiveEvent.NameIn(curve) : QuestRules.DefaultCostCurveId;

        public int GetMaxCost(bool isVip) => (int?)Terms[isVip ? "vipunlockmaxcost" : "regunlockmaxcost"] ?? 0;

        /// <summary>
        /// For a member the key comes from "vipproduct", otherwise from "regularproduct"; it is
        /// null if that entry or its key is missing.
        /// </summary>
        public string? GetProductKey(bool isVip) => IsForRunes ? null : (string?)Terms[isVip ? "vipproduct" : "regularproduct"]?["productKey"];
    }
}
