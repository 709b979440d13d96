using Kelvar.Data;

namespace Kelvar;

/// <summary>What a draw costs and promises. A request names no price, so the game and the server must come to the same one.</summary>
public static class GachaTerms
{
    /// <summary>A multiple draw costs so many prices.</summary>
    public const int MultiDrawPrices = 10;

    /// <summary>And gives so many dragons more than were paid for.</summary>
    public const int MultiDrawBonus = 1;

    /// <summary>So many draws of the day rather bring dragons that the player has never had.</summary>
    private const int DrawsForNewcomers = 6;

    /// <summary>One dragon of a multiple draw is at least so rare.</summary>
    public static DragonRarity GetGuaranteedRarity(this Gacha gacha) => gacha.Type == GachaType.Daily ? DragonRarity.Rare : DragonRarity.Epic;

    /// <summary>The daily draw is free only after the first node of the map's second chapter.</summary>
    public static bool IsReqMet(this IGacha gacha, ExplorationState? map) =>
        gacha.Type != GachaType.Daily
        || map is { CurrentExplorationMode: ExplorationMode.Vuzezovid } or { CurrentRegionNumber: > 1 } or { CurrentChapterIndex: > 1 }
            or { CurrentChapterIndex: 1, CurrentNodeIndex: > 0 };

    /// <summary>Whom the next draw can bring, by their rewards, and how likely each is.</summary>
    /// <param name="known">The kinds that the player has ever had.</param>
    /// <param name="promised">The one that he is about to win on the map. The draw of the day leaves it there.</param>
    public static OrderedDictionary<string, double> GetChances(
        this Gacha gacha, bool isMulti, ShopStateData? shop, IReadOnlyCollection<string> known, string? promised, RewardsDatabase rewards) =>
        rewards.GetWeightsSwapping(
            gacha.PrefersNewcomers(shop, isMulti) ? known : [], gacha.Type == GachaType.Daily ? promised : null, rewards.GetEntity(gacha.Rewards));

    /// <summary>Whether the next draw rather brings somebody new. Whoever has saved for the royal one is spared what he has, also when he makes ten at once.</summary>
    public static bool PrefersNewcomers(this Gacha gacha, ShopStateData? shop, bool isMulti) =>
        gacha.Type == GachaType.Epic
        || (!isMulti && gacha.Type == GachaType.Daily && (shop?.Gachas.Find(entry => entry.GachaID == gacha.Id)?.PriceList.Sum(static entry => entry.BuyCount) ?? 0) < DrawsForNewcomers);

    /// <summary>The price of one draw by the first step that applies, if any does.</summary>
    /// <param name="amountOf">What the player has of a resource.</param>
    public static Price? FindPrice(this Gacha gacha, bool isMulti, ShopStateData? shop, ExplorationState? map, Func<ResourceType, int> amountOf, long now)
    {
        return gacha.Prices?.Find(Applies)?.Price;

        bool Applies(PricePriority step) =>
            step.Price is { } price
            && !(step.HasPurchaseLimit && (gacha.FindPurchases(shop, price.Currency)?.BuyCount ?? 0) >= step.PurchaseLimit)
            && price.Currency switch
            {
                Currency.Free => !isMulti && gacha.IsReqMet(map) && now >= ReadyTime(gacha, shop, step),
                Currency.Token => !isMulti && price.Currency.ToResource(gacha.Type) is not ResourceType.Invalid and var token && amountOf(token) > 0,
                _ => price.Currency.ToResource() != ResourceType.Invalid,
            };
    }

    public static int GetCost(this Price price, bool isMulti) =>
        price.Currency == Currency.Free ? 0 : (int)Math.Round(price.Amount * (isMulti ? MultiDrawPrices : 1));

    /// <summary>When it is free again, in Unix milliseconds. 0 for one that never is.</summary>
    public static long GetFreeTime(this Gacha gacha, ShopStateData? shop) =>
        gacha.Prices?.Find(static step => step.Price?.Currency == Currency.Free) is { } free ? ReadyTime(gacha, shop, free) : 0;

    /// <summary>Steps of the same currency share one count.</summary>
    public static ShopStateData.GachaPrice? FindPurchases(this Gacha gacha, ShopStateData? shop, Currency currency) =>
        shop?.Gachas.Find(entry => entry.GachaID == gacha.Id)?.PriceList
            .Find(entry => entry.GachaPriceID.Equals(currency.ToString(), StringComparison.OrdinalIgnoreCase));

    private static long ReadyTime(Gacha gacha, ShopStateData? shop, PricePriority free) =>
        (gacha.FindPurchases(shop, Currency.Free)?.LastBuyTime ?? 0) + (long)(free.Cooldown * TimeSpan.MillisecondsPerHour);
}
