/*
 * Checks what the shop sells: draws, offers in sections, offers that are triggered, draft boxes
 * and the arena. Check yields its findings lazily from a row of loops that share almost nothing,
 * so most can be changed alone; only the standing draws come first for a reason, since without
 * them it stops. SoldByAmount, FindShown and IsServed prepare what those loops compare. The entry
 * is null where a finding belongs to the options, or where only the offer is at hand and the
 * message names it instead.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The shop finds a draw for every day, and no two offers share an id.</summary>
public sealed class ShopRule : Rule
{
    /// <summary>
    /// The longest cooldown of a daily draw: 24 passes, 25 is told. The message prints this same
    /// number.
    /// </summary>
    private const int HoursOfDay = 24;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        if (content.Shop.GetGacha() is not { } draws)
        {
            yield return (null, "The standing draws are missing.");
            // This ends the whole check and not only that of the draws, so nothing else about the
            // shop is told until they are there.
            yield break;
        }

        // The fields are read by reflection, so a draw that is added to GachaData is asked for
        // without a change here.
        foreach (var field in RecordBinder.FieldsOf(typeof(GachaData)).Where(field => field.GetValue(draws) is null))
        {
            yield return (content.Shop.GetEntity(draws), $"The draw \"{field.Name}\" is missing.");
        }

        // Goes through the draws of all entries, not only the standing ones, and keeps the entry
        // beside each so that the message can point to it.
        foreach (var (entry, draw) in All<GachaData>(content.Shop).SelectMany(all => Fields.Within(all.Component).OfType<Gacha>().Select(draw => (all.Entry, draw))))
        {
            // Empty when the table is missing or isn't a weighted one. The two checks that follow
            // then say nothing.
            var outcomes = RewardsDatabase.GetWeightedReward(content.Rewards.GetEntity(draw.Rewards))?.RewardGuids?.Keys.ToList() ?? [];
            // Finds the first outcome that exists and isn't a dragon. One with no entry behind it
            // is passed over.
            if (outcomes.Find(outcome => content.Rewards.GetEntity(outcome) is { } reward && RewardsDatabase.GetDragonReward(reward) is null) is { } other)
            {
                yield return (entry, $"The draw {draw.Id} can give \"{content.Rewards.GetEntity(other)?.Name}\", but shows dragons only.");
            }

            // Without the count, a draw with an empty table would be told for each dragon it
            // shows. Names are compared as written, so promoDragons must use those of the table.
            if (outcomes.Count > 0 && draw.PromoDragons?.Find(dragon => !outcomes.Contains(dragon)) is { } promised)
            {
                yield return (entry, $"The draw {draw.Id} shows {promised}, whom it never gives. Check who is shown, and the table.");
            }

            if (draw.PromoDragons?.GroupBy(static dragon => dragon).FirstOrDefault(static dragons => dragons.Skip(1).Any())?.Key is { } doubled)
            {
                yield return (entry, $"The draw {draw.Id} shows {doubled} twice. Check its promoDragons.");
            }

            // Skips to the first price in HardCash, then past it; whatever price follows is late.
            // Coin, HardCash, Coin is told for the last step, while Coin, Coin, HardCash leaves
            // nothing over.
            if ((draw.Prices ?? []).SkipWhile(static step => step.Price?.Currency != Currency.HardCash).Skip(1).FirstOrDefault()?.Price is { } late)
            {
                yield return (entry, $"The draw {draw.Id} takes runes before \"{late.Amount} {late.Currency}\", so players would lose them. Write the price in runes last.");
            }

            if (draw is { Type: GachaType.Daily, Prices: { } steps } && steps.Find(static step => step.Cooldown > HoursOfDay) is { } slow)
            {
                yield return (entry, $"The draw {draw.Id} is there every day, and its cooldown is {slow.Cooldown} hours. Write {HoursOfDay}.");
            }
        }

        foreach (var (entry, section) in All<SectionData>(content.Shop))
        {
            // Cards in a section take pictures without a file extension. For triggered offers it
            // is the other way round, as checked further down.
            foreach (var offer in (section.Offers ?? []).Where(offer => IsServed(offer.Art)))
            {
                yield return (entry, $"The card of the offer {offer.Id} takes a picture of the shop, such as coins_2, not the banner {offer.Art}.");
            }
        }

        // All three must hold: the offer is free, isn't of the offerwall, and has no limit. A free
        // offer with a limit passes.
        foreach (var (entry, offer) in Worth.OffersIn(content).Where(static sale => sale.Offer is { Price.Currency: Currency.Free, IsOfferwall: false, HasPurchaseLimit: false }))
        {
            yield return (entry, $"The offer {offer.Id} costs nothing, and can be taken again and again. Give it a purchaseLimit and a cooldown.");
        }

        foreach (var (entry, section) in All<SectionData>(content.Shop))
        {
            // Each offer is paired with the next dearer one of the same resource and currency.
            // Amounts of 100, 250 and 200 give the pairs 100 and 250, which is fine, and 250 and
            // 200, which is told. Equal amounts pass.
            foreach (var (cheaper, dearer) in SoldByAmount(section, content.Rewards).SelectMany(static offers => offers.Zip(offers.Skip(1))).Where(static pair => pair.Second.Amount < pair.First.Amount))
            {
                yield return (entry, $"{dearer.Id} costs more than {cheaper.Id}, and gives less: {dearer.Amount} instead of {cheaper.Amount}. Check both.");
            }
        }

        foreach (var (entry, section) in All<SectionData>(content.Shop))
        {
            // Titles are counted within one section, so two sections may share one. Offers without
            // a title are counted under the empty string and then left out.
            foreach (var (title, _) in (section.Offers ?? []).CountBy(static offer => offer.TitleId ?? "").Where(static offer => offer.Value > 1 && offer.Key.Length > 0))
            {
                yield return (entry, $"Two of its offers have the title \"{title}\". Check both.");
            }
        }

        // Groups offers of a single resource by their picture up to the first underscore, so
        // "coins_2" and "coins_5" are together. The groups reach across all sections.
        var pictures =
            from section in All<SectionData>(content.Shop)
            from offer in section.Component.Offers ?? []
            where offer is { Art: not null, Rewards: not null } && content.Rewards.GetEntity(offer.Rewards)?.GetComponent<ResourceRewardData>() is not null
            let resource = content.Rewards.GetEntity(offer.Rewards)!.GetComponent<ResourceRewardData>()!.ResourceType
            group (section.Entry, offer.Id, Resource: resource) by offer.Art!.Split('_')[0];
        foreach (var picture in pictures)
        {
            // The name of the picture decides if it starts with a resource, as "coins" does with
            // Coin. Otherwise the majority does: if three offers with "chest" sell coins and one
            // sells runes, the last is told.
            var usual = FindShown(picture.Key) ?? picture.CountBy(static offer => offer.Resource).MaxBy(static resource => resource.Value).Key;
            foreach (var (entry, id, resource) in picture.Where(offer => offer.Resource != usual))
            {
                yield return (entry, $"The offer {id} sells {resource}, and its picture shows {usual}. Check its rewards and its art.");
            }
        }

        // A dragon that doesn't exist passes here, since the pattern needs one that is found and
        // isn't marked.
        if (content.Options.SubscriptionConfig?.ExclusiveDragonId is { } gift && content.Dragons.GetDragonById(gift) is { IsVip: false })
        {
            yield return (null, $"options: Members get \"{gift}\", who also comes to others. Check the exclusiveDragonId, or write \"isVip: yes\" with him.");
        }

        // Holds whatever either outcome of an offer leads to. An offer that leads only to itself
        // is in here too, and is told by the loop after the next one.
        var followers = content.DynamicOffers.GetTable<DynamicOfferData>().SelectMany(static offer => new[] { offer.BuyOfferId, offer.NoBuyOfferId }).ToHashSet();
        foreach (var (entry, _) in All<DynamicOfferData>(content.DynamicOffers).Where(offer => !offer.Component.StartsGraph && !followers.Contains(offer.Entry.Name)))
        {
            yield return (entry, "The offer never comes up: no other leads to it. Write \"startsGraph: yes\", or let one do so.");
        }

        foreach (var (entry, triggered) in All<DynamicOfferData>(content.DynamicOffers).Where(static offer => offer.Entry.Name == offer.Component.BuyOfferId || offer.Entry.Name == offer.Component.NoBuyOfferId))
        {
            yield return (entry, $"The offer {triggered.Offer?.Id} follows itself, and so never ends.");
        }

        // An offer without a picture is told as well, because IsServed is false for null.
        foreach (var (entry, triggered) in All<DynamicOfferData>(content.DynamicOffers).Where(triggered => !IsServed(triggered.Component.Offer?.Art)))
        {
            yield return (entry, $"The offer takes a banner from content/served/Shop/SpecialOffers, such as harbour.png, not \"{triggered.Offer?.Art}\".");
        }

        // DefaultIfEmpty gives Max something to work on when there are no dragons. A tier equal to
        // the highest passes.
        var highest = content.Dragons.GetTable<DragonData>().Select(static dragon => dragon.MaxTier).DefaultIfEmpty().Max();
        foreach (var (entry, triggered) in All<DynamicOfferData>(content.DynamicOffers).Where(triggered => triggered.Component.Tier > highest))
        {
            yield return (entry, $"The offer never comes up: its tier is {triggered.Tier}, and dragons reach {highest}. Check the tier.");
        }

        // The comparison with true also catches a box that has no list of items at all.
        foreach (var (entry, box) in All<DraftBoxData>(content.Drafts).Where(static box => box.Component.ItemList?.Values.Any(static item => item.IsTopReward) != true))
        {
            yield return (entry, "The box has no main prize. Write \"isTopReward: yes\" with one of its items.");
        }

        var ofArena = Fields.Within(content.Shop.GetPvpPools()).Concat(Fields.Within(content.Shop.GetPvpSection())).OfType<Offer>();
        // An offer without a price is told too, since a missing currency isn't Medal.
        foreach (var offer in ofArena.Where(static offer => offer.Price?.Currency != Currency.Medal))
        {
            yield return (null, $"The offer {offer.Id} of the arena takes {offer.Price?.Currency}, and everything there is sold for medals. Write \"{offer.Price?.Amount} Medal\".");
        }

        // Only offers marked exclusive are compared, and only those in the pools. Others may sell
        // the same thing twice.
        foreach (var alike in Fields.Within(content.Shop.GetPvpPools()).OfType<Offer>().Where(static offer => offer.Exclusive).GroupBy(static offer => offer.Rewards).Where(static offers => offers.Skip(1).Any()))
        {
            yield return (null, $"The offers {alike.First().Id} and {alike.Last().Id} are both exclusive, and sell the same: \"{alike.Key}\". Check the second.");
        }

        // Ids that differ only in case count as the same, and the message shows them in lower
        // case. An offer that came from both sources would be counted twice, so GetAllOffers and
        // the pools mustn't overlap.
        foreach (var doubled in content.Shop.GetAllOffers().Concat(Fields.Within(content.Shop.GetPvpPools()).OfType<Offer>()).CountBy(offer => (offer.Id ?? "").ToLowerInvariant()).Where(offer => offer.Value > 1))
        {
            yield return (null, $"The shop has {doubled.Value} offers with the id \"{doubled.Key}\". Give each its own.");
        }
    }

    /// <summary>The offers that hold nothing but one resource, from the cheapest on, for each resource and currency.</summary>
    private static IEnumerable<IEnumerable<(string? Id, int Amount)>> SoldByAmount(SectionData section, RewardsDatabase rewards) =>
        from offer in section.Offers ?? []
        where offer is { Rewards: not null, Price: not null } && rewards.GetEntity(offer.Rewards)?.GetComponent<ResourceRewardData>() is not null
        let resource = rewards.SplitFlattenReward([offer.Rewards!]).Resources.Single()
        orderby offer.Price!.Amount
        group (offer.Id, resource.Value) by (resource.Key, offer.Price!.Currency);

    /// <summary>What a picture such as "coins_2" is called after.</summary>
    private static ResourceType? FindShown(string picture) =>
        Enum.GetValues<ResourceType>().Where(resource => picture.StartsWith($"{resource}", StringComparison.OrdinalIgnoreCase)).Cast<ResourceType?>().FirstOrDefault();

    /// <summary>
    /// A file extension tells the two sorts of picture apart: "harbour.png" is served, "coins_2"
    /// isn't, and neither is null.
    /// </summary>
    private static bool IsServed(string? art) => Path.HasExtension(art);
}
