using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What things are worth in runes, learned from what the shop and the draws take for them. Most prices are sound, so an odd one stands out.</summary>
public sealed class Worth
{
    /// <summary>Between two packs of the same thing, and between them and its rate.</summary>
    private const int MostTimes = 4;

    private readonly GameContent _content;
    private readonly Dictionary<string, double> _things = new() { [$"{ResourceType.Rune}"] = 1 };
    private readonly Dictionary<Currency, double> _currencies = [];

    public Worth(GameContent content)
    {
        _content = content;
        foreach (var (resource, runes) in content.Options.CurrencyConversionConfig?.CurrencyConversion ?? [])
        {
            _things[$"{resource}"] = FindOddRate(content, resource, runes) ?? runes;
        }

        foreach (var draw in Fields.Within(content.Shop.GetGacha()).OfType<Gacha>())
        {
            var prices = (draw.Prices ?? []).ConvertAll(static step => step.Price);
            if (prices.Find(static price => price?.Currency == Currency.Token) is { } tokens && prices.Find(static price => price?.Currency == Currency.HardCash) is { } runes)
            {
                _things[$"{tokens.Currency.ToResource(draw.Type)}"] = runes.Amount / tokens.Amount;
            }
        }

        foreach (var currency in Enum.GetValues<Currency>())
        {
            if (_things.TryGetValue($"{currency.ToResource()}", out var runes))
            {
                _currencies[currency] = runes;
            }
        }

        // What is known of one currency tells of the next: runes of eggs, eggs of medals, and medals of dragons.
        var sold = OffersIn(content).Where(static sale => sale.Offer.Price is { Amount: > 0 }).Select(sale => (sale.Offer.Price!, ThingsIn(sale.Offer.Rewards))).ToList();
        while (LearnThings(sold) | LearnCurrencies(sold))
        {
        }
    }

    /// <summary>What the packs of the shop agree that a piece of a resource costs in runes, when that is far from its rate.</summary>
    public static double? FindOddRate(GameContent content, ResourceType resource, double rate)
    {
        var prices = (
            from sale in OffersIn(content)
            let goods = content.Rewards.GetEntity(sale.Offer.Rewards)
            where sale.Offer.Price is { Currency: Currency.HardCash, Amount: > 0 } && RewardsDatabase.GetResourceReward(goods)?.ResourceType == resource
            let amount = content.Rewards.GetCertainResources(goods).GetValueOrDefault(resource)
            where amount > 0
            select sale.Offer.Price!.Amount / amount).Order().ToList();
        return prices.Count > 1 && prices[^1] < MostTimes * prices[0] && (prices[0] > MostTimes * rate || rate > MostTimes * prices[^1]) ? prices[0] : null;
    }

    /// <summary>All offers, with the entries that they stand in.</summary>
    public static IEnumerable<(Entity Entry, Offer Offer)> OffersIn(GameContent content) =>
        from database in new EcsDatabase[] { content.Shop, content.DynamicOffers }
        from entry in database.GetAllEntities()
        from offer in Fields.Within(entry.GetComponents()).OfType<Offer>()
        select (entry, offer);

    /// <summary>The usual price of a reward in a currency, and whether all that it holds is counted in it. None where nobody can tell.</summary>
    public (double Amount, bool IsWhole)? PriceOf(string? reward, Currency currency)
    {
        if (!_currencies.TryGetValue(currency, out var rate))
        {
            return null;
        }

        var things = ThingsIn(reward);
        return (things.Sum(thing => _things.GetValueOrDefault(thing.Key) * thing.Value) / rate, things.Count > 0 && things.Keys.All(_things.ContainsKey));
    }

    /// <summary>The one resource in a bundle that is worth most, with its usual price in a currency.</summary>
    public (ResourceType Resource, double Amount)? FindDearest(string? reward, Currency currency) => !_currencies.TryGetValue(currency, out var rate) || ThingsIn(reward) is not { Count: > 1 } things ? null : (
        from thing in things
        where Enum.TryParse<ResourceType>(thing.Key, out _)
        let amount = _things.GetValueOrDefault(thing.Key) * thing.Value / rate
        orderby amount descending
        select ((ResourceType, double)?)(Enum.Parse<ResourceType>(thing.Key), amount)).FirstOrDefault();

    private bool LearnThings(List<(Price Price, Dictionary<string, double> Things)> sold) => Learn(
        _things,
        from sale in sold
        where _currencies.ContainsKey(sale.Price.Currency) && sale.Things.Count == 1 && sale.Things.Values.Single() > 0
        select (sale.Things.Keys.Single(), sale.Price.Amount * _currencies[sale.Price.Currency] / sale.Things.Values.Single()));

    private bool LearnCurrencies(List<(Price Price, Dictionary<string, double> Things)> sold) => Learn(
        _currencies,
        from sale in sold
        where !_currencies.ContainsKey(sale.Price.Currency) && sale.Things.Count > 0 && sale.Things.Keys.All(_things.ContainsKey)
        select (sale.Price.Currency, sale.Things.Sum(thing => _things[thing.Key] * thing.Value) / sale.Price.Amount));

    /// <summary>Takes the middle one of the values of each new key.</summary>
    private static bool Learn<T>(Dictionary<T, double> known, IEnumerable<(T Key, double Value)> found) where T : notnull
    {
        var news = found.Where(value => !known.ContainsKey(value.Key)).GroupBy(static value => value.Key, static value => value.Value).ToList();
        news.ForEach(values => known[values.Key] = values.Order().ElementAt(values.Count() / 2));
        return news.Count > 0;
    }

    /// <summary>What a reward gives on average, chests opened. Dragons count by their rarity.</summary>
    private Dictionary<string, double> ThingsIn(string? reward)
    {
        var things = new Dictionary<string, double>();
        Add(_content.Rewards.GetEntity(reward), 1, things);
        return things;
    }

    private void Add(Entity? reward, double times, Dictionary<string, double> things)
    {
        if (RewardsDatabase.GetRewardTypeData(reward) is not { } head)
        {
            return;
        }

        times *= AmountOf(head);
        var drawn = RewardsDatabase.GetWeightedReward(reward)?.RewardGuids;
        foreach (var part in RewardsDatabase.GetListReward(reward)?.RewardGuids ?? [])
        {
            Add(_content.Rewards.GetEntity(part), times, things);
        }

        foreach (var (option, weight) in drawn ?? [])
        {
            Add(_content.Rewards.GetEntity(option), times * weight / drawn!.Values.Sum(), things);
        }

        var thing = head.RewardType switch
        {
            RewardType.Resource => $"{RewardsDatabase.GetResourceReward(reward)?.ResourceType}",
            RewardType.Sheep => RewardsDatabase.GetSheepReward(reward)?.SheepGuid,
            RewardType.Trust => $"trust of {_content.Dragons.GetDragonById(RewardsDatabase.GetTrustReward(reward)?.DragonId)?.Rarity}",
            RewardType.Dragon => $"{_content.Dragons.GetDragonByEntityGuid(RewardsDatabase.GetDragonReward(reward)?.DragonGuid)?.Rarity} dragon",
            _ => null,
        };
        if (thing != null)
        {
            things[thing] = things.GetValueOrDefault(thing) + times;
        }
    }

    private double AmountOf(RewardTypeData head) => head.Amount switch
    {
        null => 1,
        { AmountType: AmountType.Curve } amount => _content.Curves.GetIntCurve(amount.AmountCurveGuid)?.Curve?.Average() ?? 0,
        var amount => (amount.MinAmount + amount.MaxAmount) / 2d,
    };
}
