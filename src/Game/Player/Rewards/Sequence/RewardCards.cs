using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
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

    public List<RewardCard> Deal() =>
    [
        .. payload.WasListed ? DealAtOnce() : DealResources(), .. DealFreePull(), .. DealDragons(),
        .. _rewards.TrustsGiven.Where(trust => trust.Value > 0).SelectMany(DealTrust), .. _rewards.TrustsOverflow.SelectMany(DealTrust),
        .. payload.WasListed ? [] : DealExperience(),
    ];

    private IEnumerable<RewardCard> DealResources()
    {
        var tokens = 0;
        foreach (var (type, amount) in _rewards.ResourcesGiven.Where(given => given.Key != ResourceType.Xp))
        {
            var tokensSoFar = IsToken(type) ? ++tokens : tokens;
            yield return Card(ResourceOf(type, amount), () => OnResourceShown(IsToken(type), tokensSoFar));
        }
    }

    /// <summary>The player has read all of it, so that it can go at once. Only what has no room is news.</summary>
    private IEnumerable<RewardCard> DealAtOnce()
    {
        var resources = _rewards.ResourcesGiven
            .OrderBy(static given => given.Key == ResourceType.Xp)
            .Select(given => ResourceOf(given.Key, given.Value))
            .ToLookup(static resource => resource.IsFull);
        if (resources[false].FirstOrDefault() is { } first)
        {
            var tokens = resources[false].Count(static resource => IsToken(resource.Type));
            yield return Card(first with { Others = [.. resources[false].Skip(1)] }, () => OnResourceShown(tokens > 0, tokens));
        }

        foreach (var full in resources[true])
        {
            yield return Card(full);
        }
    }

    private static bool IsToken(ResourceType type) => type is ResourceType.DragonTokenBasic or ResourceType.DragonTokenPremium;

    private RewardSequenceResource ResourceOf(ResourceType type, int amount)
    {
        var lost = _rewards.RawResourceOverflow.GetValueOrDefault((int)type);
        return new RewardSequenceResource(type, lost > 0 ? lost : amount, IsFull: lost > 0);
    }

    private IEnumerable<RewardCard> DealFreePull()
    {
        if (payload.ContainsFreeDraftBoxPull)
        {
            yield return Card(new RewardSequenceResource(ResourceType.Invalid, 1, ContainsFreeDraftBoxPull: true));
        }
    }

    private void OnResourceShown(bool isToken, int tokens)
    {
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
        var unseen = payload.NewDragonIds.ToHashSet();
        var toCome = ApplicationFacade.GetModel<RewardSequenceModel>().KindsToCome;
        toCome.Clear();
        toCome.UnionWith(unseen);
        var count = 0;
        foreach (var group in _rewards.DragonsGiven.Select(static dragon => dragon.Dragon!)
            .Where(kind => !_rewards.RawTrustsOverflow.ContainsKey(kind.Id!))
            .Index()
            .GroupBy(static given => (Kind: given.Item, Place: given.Item.Species == DragonSpecies.Sheep ? -1 : given.Index)))
        {
            var (kind, amount) = (group.Key.Kind, group.Count());
            var isNew = unseen.Remove(kind.Id!);
            var countSoFar = count += amount;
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
        if (kind.Rarity >= OrvaneConfig.LoadedConfig?.RateConfig?.MinDragonRarityRate)
        {
            ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp = true;
        }
    }

    /// <summary>Trust that is complete starts over, which takes a card for the end and one for the new beginning.</summary>
    private IEnumerable<RewardCard> DealTrust(KeyValuePair<string, int> trust)
    {
        if (DragonDatabase.Get().GetDragonById(trust.Key) is not { RequiredTrust: > 0 and var required } kind)
        {
            yield break;
        }

        var (before, after) = (payload.PreviousTrust.GetValueOrDefault(trust.Key), trust.Value);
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
