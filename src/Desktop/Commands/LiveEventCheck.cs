/*
 * Tests the payloads of the calendar by themselves, against the content they name, and against
 * each other. FindMistakes parses every turn of every entry once, gathers the ids that can be led
 * to, sets up a query for each kind of mistake and joins the results. For a single payload, Check
 * has the game's own classes read it and then walks both the event and its JSON, while the rules
 * for prices, sales, bundles and notices work on the JSON alone. Weekly events are compared by
 * their days in the cycle, seasons by the day of the year.
 */
using System.Globalization;
using System.Runtime.Serialization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;

namespace Kelvar.Desktop.Commands;

/// <summary>The game can read every live event of the calendar, and passes over nothing that is written there.</summary>
internal sealed class LiveEventCheck : IContentCheck
{
    /// <summary>
    /// A price in usdcash below this is taken for one written in dollars by mistake. Exactly 50
    /// passes.
    /// </summary>
    private const int FewestCents = 50;
    /// <summary>
    /// Compared with a cost after it has been divided by the converter's scale. A cost written as a
    /// whole number becomes tiny by that and stays below, while one written with a point comes back
    /// as it was written and is reported.
    /// </summary>
    private const double LeastFraction = 0.1;

    /// <summary>Below this the game writes "&lt; 1%".</summary>
    private const double LeastPromise = 0.01;

    /// <summary>What 1.0 arrives as.</summary>
    private const int Whole = 10_000_000;
    /// <summary>
    /// Tells plain numbers from scaled fractions in the parts of a colour. A part of 255 lies
    /// between 1 and this and is reported; 0.5 arrives as 5,000,000, which lies between this and
    /// Whole, and passes.
    /// </summary>
    private const int LargestNumber = 1000;
    private const int DaysInYear = 365;
    private const int DaysInWeek = 7;

    /// <summary>How events write the shop's currencies, and in how many parts of one.</summary>
    private static readonly Dictionary<string, (Currency Currency, double Parts)> Currencies = new()
    {
        ["usdcash"] = (Currency.RealCash, 100),
        ["hardcash"] = (Currency.HardCash, 1),
        ["medalcash"] = (Currency.Medal, 1),
        ["softcash"] = (Currency.SoftCash, 1),
    };

    /// <summary>The fields that say where a message leads, and the features behind what stands there.</summary>
    private static readonly string[] Leading = ["mainbuttonaction", "popupbuttonaction", "it"];

    /// <summary>What notices lead to that tell how long it is still there.</summary>
    private static readonly string[] CountingDown = ["gac", "spe", "que"];
    /// <summary>
    /// FindClosed judges just the targets listed here, and case matters. A message without a
    /// minlevel counts as one for level 1, so it is reported as soon as its feature opens later
    /// than that.
    /// </summary>
    private static readonly Dictionary<string, Feature> Targets = new() { ["arenaShop"] = Feature.Arena, ["quest"] = Feature.Quests, ["que"] = Feature.Quests };

    public string What => "live events";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        BrimloController.RegisterBrimloTypeConverters();
        var draft = folder.Draft;
        // One pair for each turn, so an entry with three turns appears three times. It is a list
        // because the queries below go through it again and again, and notices are compared with
        // all the other events.
        var events = draft.Content.Calendar.Entries.SelectMany(entry => entry.Turns.Select(payload => (entry, Payload: Parse(payload)))).ToList();
        // Ids from all events and from the shop's lasting draws together, since a notice may lead
        // to the offer of another event as well as to a draw that is always there.
        var targets = events.SelectMany(scheduled => IdsIn(scheduled.Payload)).Concat(DrawsIn(draft.Content)).ToHashSet();
        var worth = new Worth(draft.Content);
        // DaysOf names a day twice when two rounds overlap. An entry of 9 days that begins on
        // Monday in weeks 0 and 1 covers days 0 to 8 and 7 to 15, so days 7 and 8 come up twice.
        // Entries without a weekday have no such days and pass.
        var endless =
            from entry in draft.Content.Calendar.Entries
            where DaysOf(entry).CountBy(static day => day).Any(static day => day.Value > 1)
            select draft.PlacesOfEvents[entry.Name].Mistake($"{entry.Name}: It begins anew before its {entry.Days} days are over. Check its \"days\" and \"weeks\".").Message;
        // A cost with a point is told alone, and the other tests wait until it is corrected: its
        // amount is in the wrong measure, so comparisons of worth and price would add messages
        // that follow from the same slip.
        var faulty =
            from scheduled in events
            let fractions = FindFractions(scheduled.Payload).ToList()
            from mistake in fractions.Count > 0 ? fractions : Check(scheduled.entry, scheduled.Payload, draft, targets).Concat(FindOddPrices(scheduled.Payload, worth)).Concat(FindDearSales(scheduled.Payload, draft.Content.Shop, worth)).Concat(FindEarly(scheduled, events)).Concat(FindUnlocked(scheduled.Payload, worth)).Concat(FindClosed(scheduled.Payload, draft.Content))
                .Concat(FindStranger(scheduled.Payload["interstitial"], events.Select(static scheduled => scheduled.Payload["obj"]), draft.Content))
            select draft.PlacesOfEvents[scheduled.entry.Name].MistakeWithin($"{scheduled.entry.Name}: {mistake}").Message;
        // Compares the gifts within one entry, one from the "res" of each turn. Turns without it
        // are left out. FindLavish takes the middle amount of each resource as the usual one, so a
        // single large gift doesn't shift what it is measured by.
        var lavish =
            from entry in draft.Content.Calendar.Entries
            let gifts = events.Where(scheduled => scheduled.entry == entry).Select(static scheduled => scheduled.Payload["res"]?.ToString()).OfType<string>()
            from mistake in FindLavish(gifts, draft.Content.Rewards)
            select draft.PlacesOfEvents[entry.Name].MistakeWithin($"{entry.Name}: {mistake}").Message;
        // The distance goes round the end of the year: a season that starts on day 350 for 30 days
        // meets one on day 10, as (10 - 350 + 365) % 365 is 25. If several begin within it, its
        // own length is the likelier mistake and it is named; with a single one, the message goes
        // to that one.
        var seasons =
            from season in Seasons(draft.Content)
            let interrupting = Seasons(draft.Content).Where(next => next != season && (next.Date.DayOfYear - season.Date.DayOfYear + DaysInYear) % DaysInYear < season.Days).ToList()
            from next in interrupting.Take(1)
            select interrupting.Count > 1
                ? draft.PlacesOfEvents[season.Name].Mistake($"{season.Name}: It goes on for {season.Days} days, and {interrupting.Count} other seasons begin before it is over, such as \"{next.Name}\". Check its days.").Message
                : draft.PlacesOfEvents[next.Name].Mistake($"{next.Name}: It begins before the season \"{season.Name}\" is over, and the village wears one dress at a time.").Message;
        // Seasons are alike if the text of their first turn is the same, character by character.
        // The last of them gets the message and the first is named in it, so three alike seasons
        // give one line.
        var alike =
            from season in Seasons(draft.Content)
            group season by season.Turns[0] into dressed
            where dressed.Skip(1).Any()
            select draft.PlacesOfEvents[dressed.Last().Name].Mistake($"{dressed.Last().Name}: The village is dressed as in the season \"{dressed.First().Name}\". Check its skin.").Message;
        var hasty =
            from season in Seasons(draft.Content)
            where season.Days < DaysInWeek
            select draft.PlacesOfEvents[season.Name].MistakeWithin($"{season.Name}: The village changes its dress after {season.Days} days again. Check its days: {DaysInWeek} or more.").Message;
        // The pattern matches just when there is a pair. For null the other branch gives an empty
        // list, so the two names are read only where they are set.
        var misplaced = FindMisplaced([.. Seasons(draft.Content)]) is var (one, other)
            ? new[] { draft.PlacesOfEvents[one.Name].Mistake($"{one.Name}: It comes in {MonthOf(one)}, and \"{other.Name}\" in {MonthOf(other)}, but the seasons stand in the order of the year. Check both.").Message }
            : [];
        // The owner is the other entry whose name stands in Campaign. One day outside the owner's
        // days is enough for a message. Without a weekday on the owner there is nothing to
        // compare, and an entry without one has no days that could lie outside.
        var stray =
            from entry in draft.Content.Calendar.Entries
            let owner = draft.Content.Calendar.Entries.Find(owner => owner != entry && owner.Name == entry.Campaign)
            where owner?.Weekday is not null && DaysOf(entry).Except(DaysOf(owner)).Any()
            select draft.PlacesOfEvents[entry.Name].Mistake($"{entry.Name}: It belongs to \"{owner.Name}\", which isn't there on all of its days. Compare their \"from\", \"days\" and \"weeks\".").Message;
        // Distinct works on all turns of an entry together, so its own turns may share an id, and
        // just different entries can clash. The turns are parsed as they stand, so a round mark
        // stays in the id here, while Parse puts a number in its place.
        var doubled =
            from entry in draft.Content.Calendar.Entries
            from id in entry.Turns.SelectMany(static turn => IdsIn(JsonNode.Parse(turn))).Distinct()
            group entry by id into owners
            where owners.Skip(1).Any()
            select draft.PlacesOfEvents[owners.Last().Name].MistakeWithin($"{owners.Last().Name}: Its uniqueId \"{owners.Key}\" is that of \"{owners.First().Name}\", and the game takes one for the other. Give it one of its own.").Message;
        // Each of the two fields names a folder of its own: a "skin" is looked for under
        // environments/homescreen and a "nurt" under nursery. A payload without the field is
        // passed over.
        var undressed =
            from scheduled in events
            from place in new[] { (Field: "skin", Folder: "environments/homescreen"), (Field: "nurt", Folder: "nursery") }
            let skin = scheduled.Payload[place.Field]?.ToString()
            where skin is not null && !Directory.Exists($"{folder.Path}/templates/{place.Folder}/{skin}")
            select draft.PlacesOfEvents[scheduled.entry.Name].MistakeWithin($"{scheduled.entry.Name}: There is nothing in templates/{place.Folder}/{skin}, so all stays as it is. Check the {place.Field}.").Message;
        // Every turn is checked by itself, so a fault in all four turns of an entry would be told
        // four times without Distinct. The order here is the order in which the mistakes are told.
        return undressed.Concat(faulty.Distinct()).Concat(doubled).Concat(stray).Concat(lavish).Concat(alike).Concat(hasty).Concat(seasons).Concat(misplaced).Concat(endless);
    }

    /// <summary>The two seasons of which one goes against the way round the year.</summary>
    private static (CalendarEntry One, CalendarEntry Other)? FindMisplaced(List<CalendarEntry> seasons)
    {
        // Collects the seasons without which the others would be in order. For days 100, 10, 200,
        // 300 that is true of the first and of the second, and not of the last two, so the pair of
        // 100 and 10 is returned. If the order is right to begin with, nothing is collected.
        var odd = IsRound(seasons) ? [] : seasons.FindAll(season => IsRound([.. seasons.Where(other => other != season)]));
        return odd.Count > 1 ? (odd[0], odd[^1]) : null;

        // Compares each season with the next one, and the last with the first. Going round the
        // year may step back once, wherever the list begins: 300, 10, 100, 200 does so just from
        // 300 to 10. In 100, 10, 200, 300 it happens twice, from 100 to 10 and from 300 to 100.
        // Seasons on the same day are no step back.
        static bool IsRound(List<CalendarEntry> seasons) => seasons.Zip(seasons.Skip(1).Concat(seasons.Take(1))).Count(static pair => pair.Second.Date.DayOfYear < pair.First.Date.DayOfYear) <= 1;
    }

    private static string MonthOf(CalendarEntry season) => season.Date.ToString("MMMM", CultureInfo.InvariantCulture);

    /// <summary>Costs with a point, which arrive as large numbers.</summary>
    private static IEnumerable<string> FindFractions(JsonNode? node) => node switch
    {
        JsonObject price when price["currency"] is { } currency && (double?)price["cost"] / LegacyDoubleConverter.Scale is >= LeastFraction and var cost =>
            [$"A cost of {cost.ToString(CultureInfo.InvariantCulture)} {currency} has no cents. Write {(cost * 100).ToString("0", CultureInfo.InvariantCulture)} for that in dollars, and whole numbers of all else."],
        JsonObject fields => fields.SelectMany(static field => FindFractions(field.Value)),
        JsonArray list => list.SelectMany(FindFractions),
        _ => [],
    };

    /// <summary>Prices that don't go by what is sold.</summary>
    private static IEnumerable<string> FindOddPrices(JsonNode? node, Worth worth) => node switch
    {
        JsonObject draw when draw["reward"] is { } table && draw["pricePriority"] is JsonArray prices =>
            from price in prices.OfType<JsonObject>()
            where Currencies.ContainsKey($"{price["currency"]}")
            let currency = Currencies[$"{price["currency"]}"]
            let oddity = PriceRule.FindOddity(worth, $"{table}".Split('|')[0], currency.Currency, ((double?)price["cost"] ?? 0) / currency.Parts)
            where oddity is not null
            select $"{table}: {oddity}",
        JsonObject offer => offer.SelectMany(field => FindOddPrices(field.Value, worth)).Concat(
            offer["storeId"]?.ToString().Split('|')[0] is { } goods && offer["price"] is JsonObject price && Currencies.TryGetValue($"{price["currency"]}", out var currency)
                && PriceRule.FindOddity(worth, goods, currency.Currency, ((double?)price["cost"] ?? 0) / currency.Parts) is { } oddity ? [$"{goods}: {oddity}"] : []),
        JsonArray list => list.SelectMany(part => FindOddPrices(part, worth)),
        _ => [],
    };

    /// <summary>Gifts that take turns hold about as much of the same thing.</summary>
    private static IEnumerable<string> FindLavish(IEnumerable<string> gifts, RewardsDatabase rewards) =>
        from part in gifts.SelectMany(gift => rewards.GetCertainResources(rewards.GetEntity(gift)).Select(part => (Gift: gift, Resource: part.Key, Amount: part.Value)))
        group part by part.Resource into alike
        let usual = alike.Select(static part => part.Amount).Order().ElementAt(alike.Count() / 2)
        from part in alike
        where part.Amount > usual * PriceRule.MostTimes
        select $"\"{part.Gift}\" gives {part.Amount} {part.Resource}, and its other gifts about {usual}. Check the amount.";

    /// <summary>A sale takes the place of an offer, and nobody wants one that gives less for the price.</summary>
    private static IEnumerable<string> FindDearSales(JsonObject payload, ShopDatabase shop, Worth worth)
    {
        // The productKey in its slotId names the shop's offer that the sale stands in for. Without
        // one that is found there, or without a price on it, there is nothing to compare.
        var sale = payload["obj"];
        // Each side is worth divided by price, both in that side's own currency, so the results
        // can be compared even if the currencies differ. Goods worth 6 for 4 give 1.5 and lose
        // against an offer worth 10 for 5, which gives 2. A worth or cost that is missing makes
        // the result null and the comparison false, so no message comes of it.
        if (shop.GetOfferById($"{sale?["slotId"]?["productKey"]}") is { Price: { } price } offer && Currencies.TryGetValue($"{sale!["price"]?["currency"]}", out var currency)
            && worth.PriceOf($"{sale["storeId"]}".Split('|')[0], currency.Currency)?.Amount / ((double?)sale["price"]?["cost"] / currency.Parts) < worth.PriceOf(offer.Rewards, price.Currency)?.Amount / price.Amount)
        {
            yield return $"It takes the place of {offer.Id}, and gives less for the price. Compare their costs and rewards.";
        }
    }

    /// <summary>News and notices for players who can't go yet where these lead.</summary>
    private static IEnumerable<string> FindClosed(JsonObject payload, GameContent content) =>
        from message in new[] { payload["news"], payload["interstitial"] }.OfType<JsonNode>()
        from field in Leading
        let target = $"{message[field]}"
        where Targets.ContainsKey(target) && content.Options.ProgressionConfig?.FeaturesUnlockLevel?.TryGetValue(Targets[target], out var level) == true && ((int?)message["minlevel"] ?? 1) < level
        select $"Its {field} is {target}, which leads to {Targets[target]}, and that opens at level {content.Options.ProgressionConfig!.FeaturesUnlockLevel![Targets[target]]}. Write that as its minlevel, or check the {field}.";

    /// <summary>A part of a bundle that costs nothing, and is worth more than one that is sold: it is the thanks for whoever buys the others.</summary>
    private static IEnumerable<string> FindUnlocked(JsonObject payload, Worth worth)
    {
        // A payload without lockableOffers gives an empty list, and a part without "locked" counts
        // as not locked.
        var parts = (payload["obj"]?["lockableOffers"] as JsonArray ?? []).Select(static part => (IsLocked: (bool?)part?["locked"] == true, Offer: part?["specialOffer"])).ToList();
        // Measured in one currency for all parts, whatever they are sold for, so that they can be
        // compared. What has no known worth counts as 0.
        double WorthOf(JsonNode? offer) => worth.PriceOf($"{offer?["storeId"]}".Split('|')[0], Currency.HardCash)?.Amount ?? 0;
        static bool IsFree(JsonNode? offer) => $"{offer?["price"]?["currency"]}" == "freecash";
        // A free part may stay open as long as no part that costs something is worth less. Worth
        // 300 beside one of 200 it is reported; beside a single one of 500 it passes as a small
        // gift.
        return
            from part in parts
            where !part.IsLocked && IsFree(part.Offer) && parts.Exists(other => !IsFree(other.Offer) && WorthOf(other.Offer) < WorthOf(part.Offer))
            select $"Anybody gets {part.Offer!["uniqueId"]} for nothing, without buying the rest. Write \"locked: yes\".";
    }

    /// <summary>A notice of something that isn't there on all of its days, or not for everybody who is told, or that ends on another day than the notice counts down to.</summary>
    private static IEnumerable<string> FindEarly((CalendarEntry Entry, JsonObject Payload) notice, List<(CalendarEntry Entry, JsonObject Payload)> events)
    {
        // Several events can stand behind one notice, such as all quest events for "que", so a
        // list is kept. Those without a weekday are left out, because their days can't be set
        // against the cycle.
        var announced = events.FindAll(live => live.Entry.Weekday is not null && Announces(notice.Payload["interstitial"], live));
        if (announced.Count == 0)
        {
            return [];
        }

        // The messages name the first of the events, even if several were found.
        var (name, level) = (announced[0].Entry.Name, LevelOf(notice));
        // The events count together: a notice from Monday to Thursday is covered by one that runs
        // until Tuesday and another that takes over on Wednesday.
        bool IsMissing(IEnumerable<(CalendarEntry Entry, JsonObject Payload)> found) => DaysOf(notice.Entry).Except(found.SelectMany(static live => DaysOf(live.Entry))).Any();
        // From the coarsest mistake to the finest, and the first that applies is the only one
        // told. If the days are covered, they are counted again with just the events open at the
        // notice's level: for a notice of level 5, a Thursday that has nothing but an event of
        // level 10 is missing. The ends matter last, and just for targets in CountingDown.
        return IsMissing(announced) ? [$"It leads to \"{name}\", which isn't there on all of its days. Compare their \"from\", \"days\" and \"weeks\"."]
            : IsMissing(announced.Where(live => LevelOf(live) <= level)) ? [$"On some of its days there is nothing behind it for a player of level {level}. Compare its minlevel with that of \"{name}\"."]
            : CountingDown.Contains($"{notice.Payload["interstitial"]!["it"]}") && EndsOf(notice.Entry).Except(announced.SelectMany(static live => EndsOf(live.Entry))).Any()
                ? [$"It counts down to its own end, and \"{name}\" ends on another day. Compare their \"from\" and \"days\"."]
            : [];
    }

    /// <summary>
    /// Quests and news are recognized by the kind of the event, whatever its ids. The rest, and a
    /// notice without "it", need a "fid" that is a uniqueId somewhere in the payload.
    /// </summary>
    private static bool Announces(JsonNode? notice, (CalendarEntry Entry, JsonObject Payload) live) => $"{notice?["it"]}" switch
    {
        "que" => live.Entry.Kind == nameof(TieredQuestEventV2),
        "news" => live.Entry.Kind == nameof(NewsEventV2),
        _ => notice?["fid"]?.ToString() is { } target && IdsIn(live.Payload).Contains(target),
    };

    /// <summary>Below it a player sees nothing of the event.</summary>
    private static int LevelOf((CalendarEntry Entry, JsonObject Payload) live) =>
        live.Payload.Select(static field => field.Value).OfType<JsonObject>().Select(static part => (int?)part["minlevel"] ?? (int?)part["levelLock"] ?? 0).Append(live.Entry.MinLevel).Max();

    /// <summary>A notice of a draw that can't bring the dragon on its picture.</summary>
    private static IEnumerable<string> FindStranger(JsonNode? notice, IEnumerable<JsonNode?> draws, GameContent content)
    {
        // References are written as a name and a database with a bar between them, so the part
        // before the bar is the name. A missing field becomes an empty text and not null.
        var (target, dragon) = ($"{notice?["fid"]}", $"{notice?["drg"]}".Split('|')[0]);
        // Draws that come with events are looked through first, by their uniqueId, and then the
        // shop's own by their Id. An empty target must not match there, since a draw without an id
        // would be read as an empty text too.
        var given = draws.FirstOrDefault(draw => target != "" && $"{draw?["uniqueId"]}" == target)?["reward"] is { } reward
            ? content.Rewards.EvaluateDragonListByName($"{reward}".Split('|')[0])
            : content.Rewards.EvaluateDragonList(Fields.Within(content.Shop.GetGacha()).OfType<Gacha>().FirstOrDefault(draw => draw.Id == target)?.Rewards);
        // An empty list says nothing about whom the draw gives, so it leads to no message, just as
        // a notice without a dragon does.
        return dragon != "" && given.Count > 0 && !given.Contains(dragon) ? [$"It shows {dragon}, whom \"{target}\" never gives. Check who is shown."] : [];
    }

    /// <summary>The days of the cycle on which a weekly event is there.</summary>
    private static IEnumerable<int> DaysOf(CalendarEntry entry) =>
        from week in entry.Weekday is null ? [] : entry.Weeks
        from day in Enumerable.Range(0, entry.Days)
        select DayOf(entry, week, day);

    /// <summary>The days of the cycle on which it is over.</summary>
    private static IEnumerable<int> EndsOf(CalendarEntry entry) => entry.Weeks.Select(week => DayOf(entry, week, entry.Days));

    /// <summary>
    /// Counts from Monday of week 0: a weekday of 1, Monday in DayOfWeek, becomes 0, and Sunday,
    /// which is 0, becomes 6. Wednesday of week 2 with day 3 is 14 + 2 + 3 = 19. The last remainder
    /// carries what runs over the end of the cycle back to its beginning. Weekday has to be set,
    /// which is why DaysOf asks for it first.
    /// </summary>
    private static int DayOf(CalendarEntry entry, int week, int day) =>
        ((week * DaysInWeek) + (((int)entry.Weekday!.Value + DaysInWeek - 1) % DaysInWeek) + day) % (DaysInWeek * CalendarEntry.WeeksInCycle);

    /// <summary>
    /// A skin event with a weekday is no season: the tests of seasons go by the Date, and the
    /// weekly ones by DaysOf.
    /// </summary>
    private static IEnumerable<CalendarEntry> Seasons(GameContent content) =>
        content.Calendar.Entries.Where(static entry => entry is { Kind: nameof(ThruskSkinEventV2), Weekday: null });

    /// <summary>
    /// The round mark is replaced in the text before it is parsed, with the same number in all
    /// payloads, so ids and the references to them still agree. A payload that is no JSON object
    /// ends the check with an exception.
    /// </summary>
    private static JsonObject Parse(string payload) => JsonNode.Parse(payload.Replace(CalendarEntry.RoundMark, "1"))!.AsObject();

    /// <summary>The offers and draws that come with events.</summary>
    private static IEnumerable<string> IdsIn(JsonNode? node) => node switch
    {
        JsonObject fields => fields.SelectMany(field => field.Key == "uniqueId" ? [field.Value!.ToString()] : IdsIn(field.Value)),
        JsonArray list => list.SelectMany(IdsIn),
        _ => [],
    };

    private static IEnumerable<string> DrawsIn(GameContent content) => content.Shop.GetGacha() is { } draws
        ? Fields.Within(draws).OfType<Gacha>().Select(static draw => draw.Id ?? "")
        : [];

    private static IEnumerable<string> Check(CalendarEntry entry, JsonObject fields, ContentDraft draft, HashSet<string> targets)
    {
        // Looks at the objects directly in the payload. If one of the two levels is missing, the
        // comparison with null is false, so a message needs both, such as 20 and 10. Such an event
        // is reported for this alone, and is not read any further.
        if (fields.Select(static field => field.Value).OfType<JsonObject>().FirstOrDefault(static part => (int?)part["minlevel"] > (int?)part["maxlevel"]) is { } message)
        {
            return [$"It is for nobody: its minlevel is {message["minlevel"]}, and its maxlevel {message["maxlevel"]}. Check both."];
        }

        try
        {
            // The brackets gather the results of all four tests at once, while still inside the
            // try. Returned as lazy queries they would run in the caller, and a
            // SerializationException from them would pass by the catch below. No event from
            // CreateEvent is told as a missing class.
            return BrimloHelper.CreateEvent(entry.Type, entry.Name, fields) is { } read
                ? [.. CheckFields(read.GetType(), fields), .. References.FindBroken(draft, read), .. FindUnusable(read, targets), .. FindUntrue(fields, draft.Content)]
                : [$"The game has no class with the id of {entry.Kind}."];
        }
        catch (SerializationException mistake)
        {
            return [mistake.Message];
        }
    }

    /// <summary>
    /// Judges the event as the game has read it, while FindUntrue goes through its JSON. The parts
    /// are asked for their own verdict, wherever they lie within the event.
    /// </summary>
    private static IEnumerable<string> FindUnusable(BrimloEvent read, HashSet<string> targets)
    {
        foreach (var part in Fields.Within(read).OfType<ISelfValidating>().Where(part => !part.IsValid(read.Name)))
        {
            yield return $"{part.GetType().Name} lacks something or contradicts itself, so the game passes over it. Compare its id, price and reward with a similar event.";
        }

        // Just notices that lead to a draw or an offer and have a FeatureId are looked up, since
        // targets holds ids of nothing else.
        if (read is InterstitialEventV2 { Type: InterstitialEventType.Gacha or InterstitialEventType.SpecialOffer, FeatureId: { } target } && !targets.Contains(target))
        {
            yield return $"Its button leads to \"{target}\", but no offer or draw has this id. Check its name.";
        }
    }

    /// <summary>Content that does not exist, for which the game would leave the event out without a word, and what an offer says of itself and doesn't keep.</summary>
    private static IEnumerable<string> FindUntrue(JsonNode? node, GameContent content)
    {
        // Takes a text with exactly one bar for a reference: the name before it, the key of the
        // database after it. An unknown key is reported like an unknown name, because both end in
        // null. Texts without a bar, or with two, pass.
        if (node is JsonValue value && value.TryGetValue<string>(out var text) && text.Split('|') is [var name, var key]
            && content.Databases.FirstOrDefault(database => database.Key == key)?.GetEntityByName(name) is null)
        {
            yield return $"It names \"{text}\", which does not exist. Check its name.";
        }

        if (node is JsonObject offer)
        {
            // 499 stands for 4.99 dollars, so a 5 would be five cents and was probably meant as
            // dollars.
            if (offer["currency"]?.ToString() == "usdcash" && (int?)offer["cost"] < FewestCents)
            {
                yield return $"A cost of {offer["cost"]} usdcash is in cents. Write 499 for 4.99 dollars.";
            }

            // Applies where the reward is a table with weights and the draw lists its dragons. The
            // first dragon that isn't among the outcomes is told, and the others come up once that
            // one is corrected.
            if (offer["reward"]?.ToString().Split('|')[0] is { } draw && RewardsDatabase.GetWeightedReward(content.Rewards.GetEntityByName(draw))?.RewardGuids is { } outcomes
                && (offer["dragons"] as JsonArray)?.Select(static dragon => dragon!.ToString().Split('|')[0]).FirstOrDefault(dragon => !outcomes.ContainsKey(dragon)) is { } promised)
            {
                yield return $"It shows {promised}, whom \"{draw}\" never gives. Check who is shown.";
            }

            if (FindFaintPromise(offer, content) is { } faint)
            {
                yield return faint;
            }

            if (offer["questid"]?.ToString().Split('|')[0] is { } quest && offer["dragonid"]?.ToString().Split('|')[0] is { } winner && !DragonsOf(quest, content).Contains(winner))
            {
                yield return $"It is about {winner}, whom \"{quest}\" never gives. Check its dragonid.";
            }

            // In the order of rarity, which the comparison of amounts below relies on. A field
            // that is missing or names nothing drops out, and the remaining ones keep their order.
            var favours = new[] { "rewardForRare", "rewardForEpic", "rewardForLegendary" }.Select(field => content.Rewards.GetEntityByName(offer[field]?.ToString().Split('|')[0])).OfType<Entity>().ToList();
            var shownDragons = (offer["dragons"] as JsonArray)?.Select(static dragon => dragon!.ToString().Split('|')[0]).ToList();
            // Comparing with false matters: without a list of dragons the result is null, and then
            // nobody is missing from it.
            if (favours.Find(favour => RewardsDatabase.GetTrustReward(favour)?.DragonId is { } friend && shownDragons?.Contains(friend) == false) is { } strange)
            {
                yield return $"\"{strange.Name}\" earns the trust of {RewardsDatabase.GetTrustReward(strange)!.DragonId}, whom this draw doesn't show. Check the reward.";
            }

            var trust = favours.ConvertAll(static reward => reward.GetComponent<RewardTypeData>()?.Amount?.MaxAmount ?? 0);
            // The amounts must not fall from one rarity to the next. 10, 20, 20 is the same after
            // sorting and passes; 10, 30, 20 is not and is reported. A reward without an amount
            // counts as 0.
            if (!trust.SequenceEqual(trust.Order()))
            {
                yield return $"From rare to legendary it gives {string.Join(", ", trust)} trust. Check the amounts and names of these rewards.";
            }

            // Fractions arrive as large numbers.
            if (offer["r"] is not null && Array.Find(["r", "g", "b", "a"], part => (double?)offer[part] is >= 1 and < LargestNumber or > Whole) is { } tone)
            {
                yield return $"The parts of a colour are written from 0.0 to 1.0, and its {tone} is not. Check it.";
            }

            // Compares with the resources that the pack is certain to give. A resourceType that is
            // no name of the enum, or a pack that isn't found, is passed over here.
            if (offer["storeId"]?.ToString().Split('|')[0] is { } sold && Enum.TryParse<ResourceType>(offer["resourceType"]?.ToString(), out var shown)
                && content.Rewards.GetEntityByName(sold) is { } pack && !content.Rewards.GetCertainResources(pack).ContainsKey(shown))
            {
                yield return $"It shows {shown}, and \"{sold}\" holds none. Check its resourceType.";
            }

            // Counts the entries of the reward's list and not their amounts. Chests are left out,
            // and so is a reward that has no list.
            if (offer["rewardCount"] is { } count && offer["storeId"]?.ToString().Split('|')[0] is { } goods
                && content.Rewards.GetEntityByName(goods) is { } reward && reward.GetComponent<RewardTypeData>()?.IsChest != true
                && reward.GetComponent<ListRewardData>()?.RewardGuids?.Count is { } held && held != (int)count)
            {
                yield return $"Its rewardCount is {count}, but \"{goods}\" holds {held} things. Check both.";
            }
        }

        // Goes on into objects and lists, and single values end it. So the tests above meet every
        // object at any depth, and each of them has to ask for the fields it needs before it
        // judges.
        var inner = node switch
        {
            JsonObject fields => fields.Select(static field => field.Value),
            JsonArray list => list,
            _ => [],
        };
        foreach (var mistake in inner.SelectMany(part => FindUntrue(part, content)))
        {
            yield return mistake;
        }
    }

    /// <summary>A draw of a few days is about the first dragon that it shows, so among those who are as rare nobody comes more often, and the odds tell it apart from them.</summary>
    private static string? FindFaintPromise(JsonObject draw, GameContent content)
    {
        var table = $"{draw["reward"]}".Split('|')[0];
        var weights = RewardsDatabase.GetWeightedReward(content.Rewards.GetEntityByName(table))?.RewardGuids;
        // Leaves early if the table has no weights, if no dragon is shown, or if the first one
        // isn't in the table. The last case has its own message in FindUntrue, so it isn't told
        // twice.
        if (weights is null || (draw["dragons"] as JsonArray)?.FirstOrDefault()?.ToString().Split('|')[0] is not { } promised || !weights.TryGetValue(promised, out var weight))
        {
            return null;
        }

        var rarity = RarityOf(promised);
        // Another of the same rarity must weigh more to be reported; equal weights pass. If there
        // is none, the share of the whole counts: a weight of 10 among 2000 is below 0.01 * 2000 =
        // 20 and would read "< 1%", while 20 would pass.
        return weights.Where(other => other.Value > weight && RarityOf(other.Key) == rarity).Select(static other => other.Key).FirstOrDefault() is { } likelier
            ? $"It promises {promised}, and \"{table}\" rather brings {likelier}. Compare their weights."
            : weight < LeastPromise * weights.Values.Sum() ? $"It promises {promised}, whose odds in \"{table}\" read \"< 1%\". Raise the weight." : null;

        DragonRarity? RarityOf(string reward) => content.Dragons.GetDragonByEntityGuid(RewardsDatabase.GetDragonReward(content.Rewards.GetEntity(reward))?.DragonGuid)?.Rarity;
    }

    /// <summary>Those whom the battles of a quest line give, or whose trust they earn.</summary>
    private static IEnumerable<string?> DragonsOf(string quest, GameContent content) =>
        from tier in content.TieredQuests.GetTieredQuestById(quest)?.QuestTierInfoList ?? []
        from battle in tier.TieredQuestCompletionInfoList ?? []
        from outcome in content.Rewards.GetOutcomes(content.Rewards.GetEntity(content.TieredQuests.GetTieredQuestEconomyById(battle.TieredQuestEconomyId)?.RewardId))
        select RewardsDatabase.GetTrustReward(outcome)?.DragonId ?? RewardsDatabase.GetDragonReward(outcome)?.DragonGuid;

    private static IEnumerable<string> CheckFields(Type type, JsonObject payload)
    {
        // The last three letters are exchanged and capitals don't matter, so "imageEtc" needs an
        // "imagePvrtc" beside it. A name that ends in "pvrtc" doesn't end in "etc", so the partner
        // isn't taken for a picture of this kind itself.
        foreach (var picture in payload.Select(static field => field.Key).Where(static key => key.EndsWith("etc", StringComparison.OrdinalIgnoreCase)))
        {
            if (!payload.Any(other => other.Key.Equals($"{picture[..^3]}pvrtc", StringComparison.OrdinalIgnoreCase)))
            {
                yield return $"\"{picture}\" is only shown when \"{picture[..^3]}pvrtc\" is given too.";
            }
        }

        foreach (var (name, value) in payload.Where(static field => field.Key.EndsWith("etc", StringComparison.OrdinalIgnoreCase)))
        {
            // With no partner the default pair comes back, whose value is null. That was told by
            // the loop above and is skipped here.
            var other = payload.FirstOrDefault(other => other.Key.Equals($"{name[..^3]}pvrtc", StringComparison.OrdinalIgnoreCase)).Value;
            // Just the file names have to agree, so the two may lie in different folders.
            if (other is not null && Path.GetFileName($"{value}") != Path.GetFileName($"{other}"))
            {
                yield return $"\"{name}\" is {Path.GetFileName($"{value}")}, and on other machines players would see {Path.GetFileName($"{other}")}. Write the same picture.";
            }
        }

        // CheckKnownFields leads back to this method for each nested template, so the pairs of
        // pictures are compared at every level of those and not just at the top.
        foreach (var mistake in CheckKnownFields(type, payload))
        {
            yield return mistake;
        }
    }

    private static IEnumerable<string> CheckKnownFields(Type type, JsonObject payload)
    {
        // Looked up by the id that is used in the payload, in exactly that spelling. Two fields of
        // a class with the same id would make ToDictionary throw.
        var known = LiveEventFields.Of(type).ToDictionary(field => field.Id);
        return payload.SelectMany(written => known.TryGetValue(written.Key, out var field)
            ? CheckField(field, written.Value)
            : [$"{type.Name} has no field \"{written.Key}\". {RecordBinder.Suggest(written.Key, known.Keys)}"]);
    }

    /// <summary>
    /// In a list each element is judged as if it were the field's own value. An object is followed
    /// only if the field holds a template, with the fields of its ItemType; other objects, and
    /// null, pass without a message.
    /// </summary>
    private static IEnumerable<string> CheckField(ConfigurableFieldInformation field, JsonNode? value) => value switch
    {
        JsonArray list => list.SelectMany(element => CheckField(field, element)),
        JsonObject part when field.SimplifiedType == SimplifiedType.SerializableTemplate => CheckFields(field.ItemType, part),
        JsonValue single when !IsAllowed(field, single) => [$"\"{field.Id}\" can't be {single.ToJsonString()}. Check it."],
        _ => [],
    };

    /// <summary>
    /// One attribute that objects is enough to refuse the value. Both ends of a range are allowed,
    /// and a range says nothing about a value that isn't a number. The expression is matched
    /// against the bare text, without quotation marks. Other attributes allow everything.
    /// </summary>
    private static bool IsAllowed(ConfigurableFieldInformation field, JsonValue value) => field.Attributes.All(attribute => attribute switch
    {
        RangeAttribute range when value.GetValueKind() == JsonValueKind.Number => (double)value >= range.Min && (double)value <= range.Max,
        RegexAttribute regex => regex.Expression.IsMatch(value.ToString()),
        _ => true,
    });
}
