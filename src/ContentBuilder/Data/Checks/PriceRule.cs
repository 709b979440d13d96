using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Prices go by what is sold. One that is out of all proportion has a zero too many or too few, or another currency.</summary>
public sealed class PriceRule : Rule
{
    /// <summary>Good offers are a few times as cheap as others, and bad ones as dear. Beyond that a zero is missing, or one too many.</summary>
    public const double MostTimes = 8;

    /// <summary>What a single resource in a bundle is worth at most, in prices of the bundle. For play money it is less than its whole price.</summary>
    private const int MostTimesOfPart = 2;
    private const int MostTimesOfPartForPlayMoney = 1;

    /// <summary>Of what chests of one size cost.</summary>
    private const int MostTimesOfSize = 4;

    /// <summary>Nobody gives away more than so many of the largest packs that are sold, or dearest draws.</summary>
    private const int MostPacks = 2;

    /// <summary>What is won in many places. Of the rest a single piece more is much.</summary>
    private static readonly ResourceType[] Common = [ResourceType.Rune, ResourceType.Coin, ResourceType.Fish, ResourceType.Egg];

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var (resource, rate) in content.Options.CurrencyConversionConfig?.CurrencyConversion ?? [])
        {
            if (Worth.FindOddRate(content, resource, rate) is { } price)
            {
                yield return (null, $"options: CurrencyConversionConfig.CurrencyConversion: One {resource} is worth {rate} runes there, and costs {price:0.###} in the shop. Check the rate.");
            }
        }

        var worth = new Worth(content);
        foreach (var (entry, offer) in Worth.OffersIn(content))
        {
            if (FindOddity(worth, offer.Rewards, offer.Price?.Currency ?? Currency.Free, offer.Price?.Amount ?? 0) is { } oddity)
            {
                yield return (entry, $"{offer.Id}: {oddity}");
            }
        }

        foreach (var (entry, chest) in All<DirectChestData>(content.DirectChests).Where(static chest => chest.Component.CostResourceType == ResourceType.Rune))
        {
            if (FindOddity(worth, chest.Rewards, Currency.HardCash, chest.DefaultCost) is { } oddity)
            {
                yield return (entry, oddity);
            }
        }

        foreach (var alike in All<DirectChestData>(content.DirectChests).GroupBy(static chest => (chest.Component.ChestSize, chest.Component.CostResourceType)))
        {
            var usual = alike.Select(static chest => chest.Component.DefaultCost).Order().ElementAt(alike.Count() / 2);
            foreach (var (entry, chest) in alike.Where(chest => chest.Component.DefaultCost > MostTimesOfSize * usual || chest.Component.DefaultCost * MostTimesOfSize < usual))
            {
                yield return (entry, $"It costs {chest.DefaultCost}, and other {chest.ChestSize} chests about {usual}. Check its defaultCost and chestSize.");
            }
        }

        foreach (var drop in FindLavishDrops(content))
        {
            yield return drop;
        }

        var packs = Worth.OffersIn(content).SelectMany(sale => content.Rewards.GetCertainResources(content.Rewards.GetEntity(sale.Offer.Rewards))).GroupBy(static part => part.Key, static part => part.Value)
            .ToDictionary(static parts => parts.Key, static parts => parts.Max());

        var draws = (
            from draw in Fields.Within(content.Shop.GetGacha()).OfType<Gacha>()
            from step in draw.Prices ?? []
            where step.Price is { Amount: > 0 }
            group (draw.Id, step.Price!.Amount) by (draw.Type, step.Price!.Currency)).ToList();

        // Runes are won rather than sold, so they are measured by what they buy.
        var dearest = draws.Where(static prices => prices.Key.Currency == Currency.HardCash).SelectMany(static prices => prices).Select(static price => (int)price.Amount).DefaultIfEmpty().Max();
        packs[ResourceType.Rune] = Math.Max(packs.GetValueOrDefault(ResourceType.Rune), dearest);
        foreach (var (entry, gift) in All<ResourceRewardData>(content.Rewards).Where(static reward => Array.Exists(Common, resource => resource == reward.Component.ResourceType)))
        {
            if (entry.GetComponent<RewardTypeData>()?.Amount?.MaxAmount is { } amount && packs.TryGetValue(gift.ResourceType, out var largest) && amount > MostPacks * largest)
            {
                yield return (entry, $"It gives {amount} {gift.ResourceType}, too much beside {largest}, the largest pack of the shop or price of a draw. Check the amount.");
            }
        }

        var costs =
            from part in Fields.Within(content.Options)
            from field in Fields.Of(part.GetType())
            where field.Name.EndsWith("Cost", StringComparison.Ordinal) && !field.Name.StartsWith("Min", StringComparison.Ordinal) && field.PropertyType == typeof(int)
            select (Name: $"{part.GetType().Name}.{field.Name}", Cost: (int)field.GetValue(part)!);
        foreach (var (name, cost) in costs.Where(cost => packs.TryGetValue(ResourceType.Rune, out var largest) && cost.Cost > largest))
        {
            yield return (null, $"options: {name} is {cost}, and the largest pack of runes or price of a draw {packs[ResourceType.Rune]}. Check the cost.");
        }

        foreach (var prices in draws)
        {
            var usual = prices.Select(static price => price.Amount).Order().ElementAt(prices.Count() / 2);
            foreach (var (id, amount) in prices.Where(price => price.Amount > usual * MostTimes || price.Amount * MostTimes < usual).Distinct())
            {
                yield return (content.Shop.GetEntity(content.Shop.GetGacha()!), $"The draw {id} costs {amount:0.##} {prices.Key.Currency}, and others of its kind {usual:0.##}. Check its price.");
            }
        }
    }

    /// <summary>What enemies leave behind is less than the smallest pack, or nobody would buy that.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindLavishDrops(GameContent content)
    {
        var packs =
            from sale in Worth.OffersIn(content)
            let goods = content.Rewards.GetEntity(sale.Offer.Rewards)
            where sale.Offer.Price is { Amount: > 0 } && RewardsDatabase.GetResourceReward(goods) is not null
            from part in content.Rewards.GetCertainResources(goods)
            group part.Value by part.Key;
        var smallest = packs.ToDictionary(static amounts => amounts.Key, static amounts => amounts.Min());
        return
            from table in All<RareLootTableData>(content.Rewards)
            from drop in table.Component.Entries ?? []
            from part in content.Rewards.GetCertainResources(content.Rewards.GetEntity(drop.RewardId))
            where Common.Contains(part.Key) && part.Value * drop.Quantity > smallest.GetValueOrDefault(part.Key, int.MaxValue)
            select ((Entity?)table.Entry, $"Enemies drop {part.Value * drop.Quantity} {part.Key} with \"{drop.RewardId}\", and the smallest pack of the shop has {smallest[part.Key]}. Check the amount.");
    }

    /// <summary>What is wrong with a price, when something is.</summary>
    public static string? FindOddity(Worth worth, string? reward, Currency currency, double price) => worth.PriceOf(reward, currency) switch
    {
        _ when price <= 0 => null,
        (var usual, _) when usual > price * MostTimes => $"It costs {price:0.##} {currency}, and what it holds about {usual:0} elsewhere. Check its price, currency and amounts.",
        (var usual, true) when usual * MostTimes < price => $"It costs {price:0.##} {currency}, and what it holds only about {usual:0.##} elsewhere. Check its price, currency and amounts.",
        _ when worth.FindDearest(reward, currency) is var (resource, part) && part > price * (currency == Currency.RealCash ? MostTimesOfPartForPlayMoney : MostTimesOfPart) => $"It costs {price:0.##} {currency}, and its {resource} alone about {part:0.##} elsewhere. Check its price and amounts.",
        _ => null,
    };
}
