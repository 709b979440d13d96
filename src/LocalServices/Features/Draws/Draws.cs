/*
 * Runs a player's draws: it finds those that are on, charges for them, picks dragons by weighted
 * chance and gives them out. Buy goes from Find over the price to Pay, Give and Count, while
 * DrawForVideo spends a token and neither counts a purchase nor fills the meter. The purchases
 * kept in ShopState go into the prices and chances of later draws, and runes that are spent fill
 * Meter. Renew and Tell drop what has ended, so that neither the stored state nor the answer keeps
 * it.
 */
using System.Text.Json.Nodes;
using Kelvar.Data;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>Draws dragons from the tables whose odds the game shows: the standing draws and those of the calendar.</summary>
public sealed class Draws(Player player)
{
    private const string VideoPlacement = "FreeDraft";

    public DraftMeter Meter { get; } = new(player);

    public DraftBoxes Boxes { get; } = new(player);

    /// <summary>
    /// Created at the first access and stored in the game's state, so Meter, which reads it through
    /// here, works on the same object.
    /// </summary>
    public DraftsStateData State => player.Game.DraftsStateData ??= new();

    /// <summary>All that are on today, whatever the player's level.</summary>
    public IEnumerable<Gacha> Running
    {
        get
        {
            // The weekday is that of UTC, not of the player's own zone, because a time made from
            // Unix milliseconds has no offset.
            var (standing, today) = (player.Content.Shop.GetGacha(), DateTimeOffset.FromUnixTimeMilliseconds(player.Now).DayOfWeek);
            // A draw that the content lacks is null here and is dropped by OfType below.
            Gacha?[] always = [standing?.Daily, standing?.Epic, player.Content.Shop.GetTodaysGacha(today)];
            return always.OfType<Gacha>().Concat(player.Running("DraftEventV2").Select(live => Read(live.Data["obj"]!)));
        }
    }

    private ShopStateData Shop => player.Game.ShopState;

    /// <summary>What the game is told. It must not get back a box that it has seen end.</summary>
    public DraftsStateData Tell()
    {
        Boxes.ForgetEnded();
        return State;
    }

    /// <summary>Does what time has done to the draws.</summary>
    public void Renew()
    {
        // Gathered once into a set, since Running is built anew, live events included, whenever it
        // is enumerated.
        var running = Running.Select(gacha => gacha.Id).ToHashSet();
        // With its entry a draw loses its purchase counts and times, so one that comes back later
        // under the same id starts from none.
        Shop.Gachas.RemoveAll(entry => !running.Contains(entry.GachaID));
        Boxes.ForgetEnded();
        Meter.KeepGoing();
    }

    public RewardPayload Buy(string gachaId, bool isMulti = false)
    {
        var gacha = Find(gachaId);
        // The price is settled before anything is spent; where none applies, the player keeps his
        // resources.
        var price = gacha.FindPrice(isMulti, Shop, player.State.Exploration, resource => player.Wallet[resource], player.LatestNow)
            ?? throw new CommandException($"No price of {gachaId} applies.", ErrorType.GachaNotAvailable);
        Pay(price.Currency.ToResource(gacha.Type), price.GetCost(isMulti));
        // In the basic lesson a prepared gift can take the place of chance; when there is none,
        // the usual draw follows. Price and count are the same either way.
        var rewards = (player.Lessons.IsIn(Lessons.Basic) ? player.Lessons.GiveFor("first draw") : null) ?? Give(gacha, isMulti);
        // Counted last, so that the chances in Pick are worked out from the purchases before this
        // one.
        Count(gacha, price.Currency);
        return rewards;
    }

    /// <summary>Takes the token that a video has earned.</summary>
    public RewardPayload DrawForVideo(string gachaId, string placementId)
    {
        var gacha = Find(gachaId);
        if (gacha.Type != GachaType.Daily || placementId != VideoPlacement || player.Content.Options.GetPlacementById(placementId) is not { } placement)
        {
            throw new CommandException($"A video of \"{placementId}\" doesn't pay for {gachaId}.", ErrorType.GachaNotAvailable);
        }

        // One token pays for one draw. This goes past Pay and Count, so the limits and cooldowns
        // of bought draws aren't touched.
        player.Wallet.Spend(placement.ResourceId, 1, ErrorType.RewardVideoNotEnoughResource);
        return Give(gacha, isMulti: false);
    }

    /// <summary>
    /// Who comes out of the egg. A multiple draw brings nobody twice while others of his rarity are left who are as likely, which changes nobody's odds. Only when
    /// chance hasn't kept its promise, its last dragon is drawn again.
    /// </summary>
    public List<DragonData> Pick(Gacha gacha, bool isMulti)
    {
        var count = isMulti ? GachaTerms.MultiDrawPrices + GachaTerms.MultiDrawBonus : 1;
        var (table, drawn) = (new OrderedDictionary<string, double>(), new List<string>());
        for (var i = 0; i < count; i++)
        {
            // Whoever has just come is known to the next.
            List<string> known = [.. player.Game.OwnedDragons, .. drawn.Select(reward => KindOf(reward).Id!)];
            // Worked out anew for each dragon, as the ones just drawn may change the chances.
            // After the loop it holds the table of the last dragon, from which the promise below
            // is kept.
            table = gacha.GetChances(isMulti, Shop, known, player.Map.NextDragon, player.Content.Rewards);
            drawn.Add(DrawAnother(table, drawn));
        }

        var kinds = drawn.ConvertAll(KindOf);
        // If that table holds nobody of the promised rarity, the draw stays as chance made it.
        if (isMulti && !kinds.Exists(KeepsPromise) && table.Where(entry => KeepsPromise(KindOf(entry.Key))).ToList() is { Count: > 0 } promised)
        {
            kinds[^1] = KindOf(player.Random.WeightedRandom(promised));
        }

        return kinds;

        bool KeepsPromise(DragonData kind) => kind.Rarity >= gacha.GetGuaranteedRarity();
    }

    /// <summary>
    /// Notes one purchase under the draw and its currency, making both entries when they are
    /// missing. A multiple draw counts as one purchase, and its time is that of the player's clock.
    /// </summary>
    internal void Count(Gacha gacha, Currency currency)
    {
        var entry = Shop.Gachas.Find(entry => entry.GachaID == gacha.Id);
        if (entry == null)
        {
            Shop.Gachas.Add(entry = new() { GachaID = gacha.Id! });
        }

        var purchases = gacha.FindPurchases(Shop, currency);
        if (purchases == null)
        {
            entry.PriceList.Add(purchases = new() { GachaPriceID = currency.ToString() });
        }

        (purchases.BuyCount, purchases.LastBuyTime) = (purchases.BuyCount + 1, player.Now);
    }

    /// <summary>
    /// Turns a live event into a draw like the standing ones. Fields that are missing get a
    /// default: level 1, no purchase limit, no cooldown and a cost of 0.
    /// </summary>
    private static Gacha Read(JsonNode draft) => new()
    {
        Id = (string)draft["uniqueId"]!,
        Type = GachaType.Event,
        LevelLock = (int?)draft["levelLock"] ?? 1,
        Rewards = LiveEvent.NameIn(draft["reward"]),
        Prices =
        [
            .. from step in draft["pricePriority"]!.AsArray()
               let limit = (int?)step["buyLimit"] ?? 0
               select new PricePriority
               {
                   Price = new() { Currency = Ware.CurrencyOf((string?)step["currency"]), Amount = (int?)step["cost"] ?? 0 },
                   HasPurchaseLimit = limit > 0,
                   PurchaseLimit = limit,
                   Cooldown = Math.Max((int?)step["buyLimitCooldown"] ?? 0, 0),
               },
        ],
        RewardsByRarity = new()
        {
            [DragonRarity.Rare] = LiveEvent.NameIn(draft["rewardForRare"]),
            [DragonRarity.Epic] = LiveEvent.NameIn(draft["rewardForEpic"]),
            [DragonRarity.Legendary] = LiveEvent.NameIn(draft["rewardForLegendary"]),
        },
    };

    /// <summary>
    /// Tells a draw that isn't on from one that the player's level still locks, each with its own
    /// error.
    /// </summary>
    private Gacha Find(string gachaId)
    {
        var gacha = Running.FirstOrDefault(gacha => gacha.Id == gachaId) ?? throw new CommandException($"There is no draw {gachaId} now.", ErrorType.GachaNotExisting);
        return player.PlayerLevel >= gacha.LevelLock ? gacha : throw new CommandException($"{gachaId} opens at level {gacha.LevelLock}.", ErrorType.GachaNotAvailable);
    }

    /// <summary>
    /// Swaps a repeated dragon for one not drawn yet, if its chance and rarity are the same. With A
    /// and B at 10 and C at 5, all of one rarity, a second A becomes B; once B is drawn too, the
    /// second A stays.
    /// </summary>
    private string DrawAnother(OrderedDictionary<string, double> table, List<string> drawn)
    {
        var next = player.Random.WeightedRandom(table);
        var equals = drawn.Contains(next) ? table.Keys.Where(other => !drawn.Contains(other) && IsAsLikely(other)).ToList() : [];
        // An even choice is right here, because all the candidates have the same chance.
        return equals.Count == 0 ? next : equals[player.Random.Next(equals.Count)];

        bool IsAsLikely(string other) => table[other] == table[next] && KindOf(other).Rarity == KindOf(next).Rarity;
    }

    private DragonData KindOf(string reward) =>
        player.Content.Dragons.GetDragonByGuid(RewardsDatabase.GetDragonReward(player.Content.Rewards.GetEntity(reward))?.DragonGuid)
        ?? throw new InvalidDataException($"The table of a draw holds \"{reward}\", which is no dragon.");

    private void Pay(ResourceType resource, int cost)
    {
        // A free draw ends here, so it neither spends nor counts for the meter or a mission.
        if (cost == 0)
        {
            return;
        }

        player.Wallet.Spend(resource, cost, ErrorType.GachaNotEnoughResources);
        if (resource == ResourceType.Rune)
        {
            Meter.Fill(cost);
        }
        else if (resource is ResourceType.DragonTokenBasic or ResourceType.DragonTokenPremium)
        {
            player.Missions.Count(MissionType.SpendToken, cost);
        }
    }

    private RewardPayload Give(Gacha gacha, bool isMulti)
    {
        var kinds = Pick(gacha, isMulti);
        // Each dragon adds the trust reward of its rarity; a draw without such rewards passes
        // empty names.
        var trusts = player.Content.Rewards.SplitFlattenReward(kinds.Select(kind => gacha.RewardsByRarity?.GetValueOrDefault(kind.Rarity) ?? ""), player).Trusts;
        var boost = Shop.GetTrustBoost(player.Content.Options.GoToGachaConfig, gacha.Id, player.Now);
        // Dragons are given before trust. Math.Round takes halves to the even number: 3 with a
        // boost of 1.5 gives 4.5 and so 4, while 5 gives 7.5 and so 8.
        return kinds.Select(kind => new Gift { Dragon = kind.Id, Amount = 1 })
            .Concat(trusts.Select(trust => new Gift { Trust = trust.Key, Amount = (int)Math.Round(trust.Value * boost) }))
            .Select(player.Rewards.Give)
            .Aggregate(RewardPayload.Add);
    }
}
