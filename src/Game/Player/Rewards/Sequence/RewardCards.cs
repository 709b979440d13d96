/*
 * Turns a reward payload into the ordered list of cards that the sequence controller plays. Deal
 * builds the whole list at once, but a card only holds delegates: Show sends it to the view
 * through the event bus, and Shown runs after the player has seen it, to update the badges and
 * tabs. Totals for those badges are therefore counted while dealing and captured per card. Dealing
 * also refills the model's set of kinds to come, so it has an effect before any card is shown.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A card of the reward sequence.</summary>
/// <param name="Show">Sends it to the view, with the number of cards that are left after it.</param>
/// <param name="Shown">What follows once the player has seen it.</param>
internal sealed record RewardCard(SpriteBundledRef? Picture, Action<int> Show, Action? Shown = null);

/// <summary>Deals the cards of a gain: resources, a free pull, dragons, trust, and experience last.</summary>
internal sealed class RewardCards(RewardSequencePayload payload)
{
    private readonly RewardSequenceEventBus _sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
    private readonly NavigationEventBus _navigation = ApplicationFacade.GetEventBus<NavigationEventBus>();
    private readonly RewardPayload _rewards = payload.Rewards;

    /// <summary>Coins, fish and scales one by one are a pleasure once, and then a row of pages without anything new.</summary>
    private readonly bool _comesTogether = payload.ComesTogether || ApplicationFacade.GetModel<RewardSequenceModel>().IsLikeLast(payload);

    /// <summary>
    /// Given trust of zero is left out, because DealTrust would take a zero for trust that has just
    /// been completed. In the overflow a zero means just that, so it stays. Experience isn't dealt
    /// again when the resources come together, as it is already among them.
    /// </summary>
    public List<RewardCard> Deal() =>
    [
        .. _comesTogether ? DealTogether() : DealResources(), .. DealFreePull(), .. DealDragons(),
        .. _rewards.TrustsGiven.Where(trust => trust.Value > 0).SelectMany(DealTrust), .. _rewards.TrustsOverflow.SelectMany(DealTrust),
        .. _comesTogether ? [] : DealExperience(),
    ];

    private IEnumerable<RewardCard> DealResources()
    {
        var tokens = 0;
        var resources = _rewards.ResourcesGiven.Where(static given => given.Key != ResourceType.Xp).Select(ResourceOf).ToList();
        // Only the last full resource tells of the mail, so the note comes once. Without a full
        // one this is -1 and matches no card.
        var lastFull = resources.FindLastIndex(static resource => resource.IsFull);
        foreach (var (index, resource) in resources.Index())
        {
            var isToken = IsToken(resource.Type);
            // A copy for each card, because the callback runs long after the loop and would
            // otherwise see the final total. Coins, token, token give 0, 1, 2.
            var tokensSoFar = isToken ? ++tokens : tokens;
            yield return Card(resource with { TellsOfMail = index == lastFull }, () => OnResourceShown(isToken, tokensSoFar));
        }
    }

    private IEnumerable<RewardCard> DealTogether()
    {
        // False sorts before true, so experience goes last and the others keep their order.
        var resources = _rewards.ResourcesGiven.OrderBy(static given => given.Key == ResourceType.Xp).Select(ResourceOf).ToList();
        if (resources.Count > 0)
        {
            var tokens = resources.Count(static resource => IsToken(resource.Type));
            // The first resource carries the rest along, which makes one card of them all.
            var all = resources[0] with { Others = resources[1..], TellsOfMail = resources.Exists(static resource => resource.IsFull) };
            yield return Card(all, () => OnResourceShown(tokens > 0, tokens));
        }
    }

    /// <summary>One whose draw is still closed can wait, and so calls nobody there.</summary>
    private static bool IsToken(ResourceType type) => ApplicationFacade.GetModel<ShopModel>() is var shop && shop.FindDrawFor(type) is { } draw && shop.IsOpen(draw);

    /// <summary>
    /// With an overflow the amount is the part that had no room, while Whole keeps the full gain:
    /// 500 given with 120 left over becomes 120, full, Whole 500.
    /// </summary>
    private RewardSequenceResource ResourceOf(KeyValuePair<ResourceType, int> given)
    {
        var left = _rewards.RawResourceOverflow.GetValueOrDefault((int)given.Key);
        return new RewardSequenceResource(given.Key, left > 0 ? left : given.Value, IsFull: left > 0) { Whole = given.Value };
    }

    private IEnumerable<RewardCard> DealFreePull()
    {
        if (payload.ContainsFreeDraftBoxPull)
        {
            // The pull is no resource, so the flag tells what it is and the type stays invalid.
            yield return Card(new RewardSequenceResource(ResourceType.Invalid, 1, ContainsFreeDraftBoxPull: true));
        }
    }

    private void OnResourceShown(bool isToken, int tokens)
    {
        // Sends the total so far, not an increase, and sends it for resources that aren't tokens
        // too.
        _navigation.SetAddedMarketNotificationCount.Invoke(tokens);
        if (isToken)
        {
            _navigation.SetBottomBarDimmedIcon.Invoke(Tabs.MarketTab, false);
        }
    }

    private IEnumerable<RewardCard> DealExperience() => _rewards.ResourcesGiven
        .Where(given => given.Key == ResourceType.Xp)
        .Select(given => Card(new RewardSequenceResource(given.Key, given.Value)));

    private RewardCard Card(RewardSequenceResource resource, Action? shown = null) =>
        new(AssetDatabase.ResourceIcons.GetIcon(resource.Type)?.Icon, cardsLeft => _sequence.PlayResourceSequence.Invoke(resource, cardsLeft), shown);

    /// <summary>A dragon that turned into trust has the card of that, and equal sheep share one.</summary>
    private IEnumerable<RewardCard> DealDragons()
    {
        // A copy from which kinds are struck off below; the model's set keeps them all. That set
        // is refilled even when no dragon was given, so nothing stays from an earlier payload.
        var unseen = payload.NewDragonIds.ToHashSet();
        var toCome = ApplicationFacade.GetModel<RewardSequenceModel>().KindsToCome;
        toCome.Clear();
        toCome.UnionWith(unseen);
        var count = 0;
        // Sheep share the place -1 and so fall into one group per kind, while any other dragon
        // keeps its own index and its own card. Sheep, dragon, and the same sheep again make two
        // cards, the first with an amount of 2.
        foreach (var group in _rewards.DragonsGiven.Select(static dragon => dragon.Dragon!)
            .Where(kind => !_rewards.RawTrustsOverflow.ContainsKey(kind.Id!))
            .Index()
            .GroupBy(static given => (Kind: given.Item, Place: given.Item.Species == DragonSpecies.Sheep ? -1 : given.Index)))
        {
            var (kind, amount) = (group.Key.Kind, group.Count());
            // Remove succeeds only once per id, so of two equal dragons only the first card is
            // new.
            var isNew = unseen.Remove(kind.Id!);
            // Counts new kinds that can be trained, as a running total fixed for this card: new
            // trainable, new untrainable, new trainable give 1, 1, 2.
            var countSoFar = count += isNew && kind.Species.CanBeTrained() ? 1 : 0;
            yield return new RewardCard(
                PortraitOf(kind),
                cardsLeft => _sequence.PlayDragonSequence.Invoke(kind, amount, cardsLeft, isNew),
                () => OnDragonShown(kind, countSoFar));
        }
    }

    private void OnDragonShown(DragonData kind, int count)
    {
        _navigation.SetAddedRosterNotificationCount.Invoke(count);
        _navigation.SetBottomBarDimmedIcon.Invoke(Tabs.RosterTab, false);
        // Without a loaded config the comparison with null is false, and no rating is called for.
        if (kind.Rarity >= OrvaneConfig.LoadedConfig?.RateConfig?.MinDragonRarityRate)
        {
            ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp = true;
        }
    }

    /// <summary>Trust that is complete starts over, which takes a card for the end and one for the new beginning.</summary>
    private IEnumerable<RewardCard> DealTrust(KeyValuePair<string, int> trust)
    {
        // Unknown dragons and those that need no trust get no card.
        if (DragonDatabase.Get().GetDragonById(trust.Key) is not { RequiredTrust: > 0 and var required } kind)
        {
            yield break;
        }

        var (before, after) = (payload.PreviousTrust.GetValueOrDefault(trust.Key), trust.Value);
        // Trust that is lower than before, or zero, must have been completed in between. With 100
        // required, going from 80 to 30 gives a completion card with 20 gained and then one with
        // 30; from 80 to 90 gives a single card with 10 gained; from 80 to 100 only the completion
        // card.
        var startedOver = after == 0 || after < before;
        if (startedOver || after >= required)
        {
            yield return Card(new RewardSequenceTrust(kind, required - before, required, IsUnlocked: true));
        }

        if (after > 0 && after < required)
        {
            yield return Card(new RewardSequenceTrust(kind, startedOver ? after : after - before, after, IsUnlocked: false));
        }
    }

    private static SpriteBundledRef? PortraitOf(DragonData kind) => AssetDatabase.GetDragon(kind.Id)?.AdultPortrait;

    private RewardCard Card(RewardSequenceTrust trust) => new(PortraitOf(trust.DragonData), cardsLeft => _sequence.PlayTrustSequence.Invoke(trust, cardsLeft));
}
