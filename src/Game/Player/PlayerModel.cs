using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Everything in the game that belongs to the player, as the server has told it last.</summary>
public sealed class PlayerModel : IModel
{
    public const int NumberOfTeams = PlayerTeamData.MostTeams;
    public const int NumberDragonsInTeam = PlayerTeamData.TeamSize;

    private const int NoCost = -1;

    private readonly Dictionary<string, List<int>> _bookState = [];
    private Dictionary<DragonData, DragonBreeding>? _dragonBreedingCache;
    private BuildingsStateData _buildingsState = new();
    private CapacityStateData? _capacityState;
    private readonly Dictionary<string, PlayerDragonData> _playerDragons = [];
    private readonly List<string> _allDragonsUidCache = [];
    private readonly List<PlayerDragonData> _allDragonsCache = [];
    private readonly List<PlayerDragonData> _trainableDragonsCache = [];
    private readonly HashSet<string> _ownedDragons = [];
    private ILookup<string, PlayerDragonData> _dragonIdCache = Enumerable.Empty<PlayerDragonData>().ToLookup(dragon => dragon.Id);
    private readonly Dictionary<int, IEnergy> _energies = [];
    private readonly Dictionary<Feature, bool> _featuresAvailability = [];
    private readonly Dictionary<DragonSpecies, bool> _alphaRulesSeen = [];
    private readonly Dictionary<ResourceType, ResourceData> _resources = [];
    private readonly ResourcesEventBus _resourcesEventBus = ApplicationFacade.GetEventBus<ResourcesEventBus>();
    private readonly List<string> _newOffers = [];
    private ShopStateData? _shopState;
    private readonly List<PlayerTeamData> _clientTeams = [];
    private readonly Dictionary<string, int> _trusts = [];

    public PlayerModel()
    {
        Dragons = new DragonsAccessor(this);
        BuildingsState = new BuildingsStateData();
    }

    /// <summary>What is new about a dragon's card.</summary>
    public enum DragonCardState
    {
        New = 0,
        Trainable = 1,
    }

    /// <summary>By their ids.</summary>
    public Dictionary<string, PlayerBreedSpotData> BreedSpots { get; } = [];

    /// <summary>By their uids.</summary>
    public Dictionary<string, PlayerEggData> Eggs { get; } = [];

    public Dictionary<string, List<DragonCardState>> DragonCardsStates { get; } = [];

    /// <summary>None before the first full state, and for a player who never had to do with guilds.</summary>
    public PlayerGuildData? GuildData { get; set; }

    /// <summary>None before the first full state.</summary>
    public SubscriptionData? SubscriptionData { get; set; }

    /// <summary>The bundle with the look that the village has for a season; none for its own.</summary>
    public string? ThruskSkinBundle { get; set; }

    public string? NurturingSkinBundle { get; set; }

    /// <summary>Forgets what belongs to the account. The next full state replaces the rest.</summary>
    public void Clear()
    {
        ClearDragons();
        BreedSpots.Clear();
        Eggs.Clear();
        Hatchery.Slots.Clear();
        ClearResources();
        ClearTeam();
        Buildings.Clear();
    }

    // The player's place in the arena. Nothing is known before the first full state.

    public ArenaData ArenaData { get; } = new();

    public bool IsPathOfGloryRewardClaimed(int trophyCount) => ArenaData.Private?.ClaimedSeasonRewards.Contains(trophyCount) ?? true;

    public int GetClaimablePathOfGloryRewardsCount()
    {
        if (ArenaData is not { Private: { } mine, Remote: { } shared })
        {
            return 0;
        }

        var reached = ArenaDatabase.Get().GetStandings()?.Count(
            step => step.TrophyCount <= shared.HighScoreSeason && !string.IsNullOrEmpty(step.RewardGuid)) ?? 0;
        return Math.Max(reached - mine.ClaimedSeasonRewards.Count, 0);
    }

    /// <summary>The defenders that the player still owns.</summary>
    public List<ArenaDragonData> GetDefenseTeam() =>
    [
        .. (ArenaData.Private?.DefensiveTeam ?? [])
            .Select(member => _playerDragons.GetValueOrDefault(member.Uid))
            .OfType<PlayerDragonData>()
            .Select(dragon => new ArenaDragonData { Id = dragon.Id, Level = dragon.Level, Tier = dragon.Tier, AbilityRank = dragon.AbilityRank }),
    ];

    /// <summary>Counts from 1; -1 when the player isn't among the best.</summary>
    public int GetPlayerRankInLeaderboard() =>
        ArenaUtil.GetCorrectLeaderboard().FindIndex(entry => AccountUtil.GetIsPlayer(entry.Id)) is >= 0 and var index ? index + 1 : -1;

    public int GetTrophyChangeInLastBattles(int count) => ArenaData.Remote?.BattleHistory.Take(count).Sum(battle => battle.TrophiesPlayer) ?? 0;

    // What the player has claimed in the book of dragons, by the id of the family.

    /// <summary>Families that aren't given keep their state.</summary>
    public void SetBookState(IReadOnlyDictionary<string, List<int>> claimed)
    {
        foreach (var (family, rewards) in claimed)
        {
            _bookState[family] = rewards;
        }
    }

    public List<int> GetBookStateClaimedRewards(string familyId)
    {
        if (!_bookState.TryGetValue(familyId, out var claimed))
        {
            _bookState[familyId] = claimed = [];
        }

        return claimed;
    }

    public int GetOwnedCountByFamily(BookFamily family) => BookDatabase.Get().CountOwned(family, _ownedDragons);

    public bool CanClaim(string familyId) =>
        BookDatabase.Get().GetFamilyById(familyId) is { } family && GetBookStateClaimedRewards(familyId).Count < GetOwnedCountByFamily(family);

    /// <summary>The step of a family that can be claimed now.</summary>
    public BookFamilyReward? GetNextBookReward(string familyId) => CanClaim(familyId)
        ? BookDatabase.Get().GetFamilyById(familyId)!.Rewards?.ElementAtOrDefault(GetBookStateClaimedRewards(familyId).Count)
        : null;

    /// <summary>Those with rewards to claim, in the order of the book.</summary>
    public IEnumerable<BookFamily> GetClaimableFamilies() => DatabaseManager.TryGetDatabase<BookDatabase>(out var book)
        ? book.BookSections.OrderBy(section => section.Index)
            .SelectMany(section => DragonUtils.GetSortedBookFamilies(section))
            .Where(family => CanClaim(family.Id!))
        : [];

    public int GetClaimableRewardsCount() => DatabaseManager.TryGetDatabase<BookDatabase>(out var book)
        ? book.BookFamilies.Sum(GetOwnedCountByFamily) - _bookState.Values.Sum(claimed => claimed.Count)
        : 0;

    /// <summary>The steps of the book and of the arena's road that the player has collected.</summary>
    public int CountClaimedSteps() => _bookState.Values.Sum(static claimed => claimed.Count) + (ArenaData.Private?.ClaimedSeasonRewards.Count ?? 0);

    // Whether the player could breed now, and at what price.

    /// <summary>How each kind of the book could be bred. Worked out when it is first asked for after a change.</summary>
    public IReadOnlyDictionary<DragonData, DragonBreeding> DragonBreedingCache =>
        _dragonBreedingCache ??= GetBookDragons().Distinct().ToDictionary(kind => kind, kind => DragonUtils.GetBreeding(kind));

    /// <summary>The kinds of the book that the player never owned and has the parents for.</summary>
    public int BreedableDragons => DragonBreedingCache.Count(entry => !Dragons.IsOwned(entry.Key.Id!) && DragonBreeding.IsGreen(entry.Value.Status));

    /// <summary>A breeding could start now.</summary>
    public bool CanBreed { get; private set; }

    /// <summary>Some two of the dragons can have offspring in the Breeding House as it is.</summary>
    public bool HasDragonsToBreed => MinBreedCost >= 1;

    /// <summary>Fish for the cheapest pair; -1 without any.</summary>
    public int MinBreedCost { get; private set; } = NoCost;

    private static BreedingConfig BreedingRules => OrvaneConfig.LoadedConfig?.BreedingConfig ?? new BreedingConfig();

    public bool IsBreeding() => BreedSpots.Values.Any(spot => spot.Occupied);

    /// <summary>Depends on the fish, the breeding spots and the breedery, so that whoever shows it asks for it anew.</summary>
    public void UpdateCanBreed() => CanBreed = BreedSpots.Values.Any(spot => !spot.Occupied)
        && !BuildingUtil.IsBuildingUpgrading(BuildingType.Breedery)
        && HasDragonsToBreed
        && GetResourceAmount(ResourceType.Fish) >= MinBreedCost;

    public void UpdateBreedingCache() => _dragonBreedingCache = null;

    public DragonBreeding GetDragonBreeding(DragonData kind) => DragonBreedingCache.GetValueOrDefault(kind) ?? DragonUtils.GetBreeding(kind);

    /// <summary>Whether the dragon is the player's, and grown up.</summary>
    public bool DragonCanBeBred(GameDragonData dragon) => dragon.PlayerDragon?.Tier >= BreedingRules.MinBreedTier;

    private static IEnumerable<DragonData> GetBookDragons() => DatabaseManager.TryGetDatabase<BookDatabase>(out var book)
        ? book.BookFamilies.SelectMany(family => family.Dragons ?? []).Select(DragonDatabase.Get().GetDragonByEntityGuid).OfType<DragonData>()
        : [];

    /// <summary>The cheapest pairs are looked at first, because nearly always one of them can breed.</summary>
    private void UpdateDragonBreedStates()
    {
        var kinds = _allDragonsCache.Where(IsReadyToBreed).GroupBy(static dragon => dragon.Data!).SelectMany(static equals => equals.Take(2), static (equals, _) => equals.Key).ToList();
        MinBreedCost = kinds
            .SelectMany((first, index) => kinds.Skip(index + 1), static (first, second) => (First: first, Second: second, Weights: BreedingDatabase.Get().GetWeightData(first, second)))
            .Select(static pair => (pair.First, pair.Second, Cost: pair.Weights?.DragonACost + pair.Weights?.DragonBCost))
            .Where(static pair => pair.Cost > 0)
            .OrderBy(static pair => pair.Cost)
            .FirstOrDefault(static pair => BreedingPair.Of(DatabaseManager.Content, pair.First, pair.Second) != null).Cost ?? NoCost;
        UpdateCanBreed();
    }

    private bool IsReadyToBreed(PlayerDragonData dragon) =>
        dragon.Data is { } kind && DragonCanBeBred(dragon) && kind.MaxTier >= BreedingRules.MinBreedTier && kind.Rarity >= BreedingRules.MinBreedRarity
        && kind.Rarity <= BreedingCandidates.Breedery?.BestBreedLevel;

    // The village.

    /// <summary>What produces something, by the number of the resource.</summary>
    public Dictionary<int, ResourceBuildingData> Buildings { get; } = [];

    /// <summary>Levels and workers. A new state announces every upgrade that runs.</summary>
    public BuildingsStateData BuildingsState
    {
        get => _buildingsState;
        set
        {
            _buildingsState = value;
            UpdateDragonBreedStates();
            UpdateBreedingCache();
            var upgrades = ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>();
            foreach (var worker in value.WorkAssignments.Where(worker => worker.AssignedBuilding != (int)BuildingType.None))
            {
                upgrades.RegisterUpgradeInProgress.Invoke(worker);
            }
        }
    }

    /// <summary>None before the first full state.</summary>
    public CapacityStateData? CapacityState
    {
        get => _capacityState;
        set
        {
            _capacityState = value;
            ApplicationFacade.GetEventBus<AnalyticsEventBus>().RosterExpanded.Invoke();
        }
    }

    public bool IsCollectIconVisible(ResourceType type) => Buildings.GetValueOrDefault((int)type)?.ShouldAllowCollection() ?? false;

    public bool DoesWorkAssignmentExist(BuildingType building) =>
        BuildingsState.WorkAssignments.Exists(worker => worker.AssignedBuilding == (int)building);

    /// <summary>Takes the newest record of a producing building, if an answer carries one.</summary>
    public void UpdateProducer(ResourceBuildingServerData? producer)
    {
        if (producer == null)
        {
            return;
        }

        if (Buildings.TryGetValue(producer.ResourceIndex, out var known))
        {
            known.ServerData = producer;
        }
        else
        {
            Buildings[producer.ResourceIndex] = new ResourceBuildingData { ServerData = producer };
        }
    }

    // The dragons that the player owns, by their uids, and lists made from them.

    public DragonsAccessor Dragons { get; }

    /// <summary>Takes a dragon, unless the content doesn't know its kind.</summary>
    /// <returns>Whether the player never owned this kind before.</returns>
    public bool UpdateDragon(PlayerDragonData dragon, bool updateCache)
    {
        if (dragon.Data == null)
        {
            return false;
        }

        _playerDragons[dragon.Uid] = dragon;
        var isNew = _ownedDragons.Add(dragon.Id);
        if (updateCache)
        {
            UpdateDragonCache();
        }

        return isNew;
    }

    /// <returns>The kinds that the player never owned before.</returns>
    public List<string> UpdateDragons(IEnumerable<PlayerDragonData> dragons, bool updateCache)
    {
        var newKinds = dragons.Where(dragon => UpdateDragon(dragon, updateCache: false)).Select(dragon => dragon.Id).ToList();
        if (updateCache)
        {
            UpdateDragonCache();
        }

        UpdateCanBreed();
        return newKinds;
    }

    /// <summary>Replaces all dragons. The kinds ever owned stay.</summary>
    public void SetDragons(IEnumerable<PlayerDragonData> dragons)
    {
        _playerDragons.Clear();
        UpdateDragons(dragons, updateCache: true);
    }

    public void ResetOwnedDragons(IEnumerable<string> kinds)
    {
        _ownedDragons.Clear();
        SetOwnedDragons(kinds);
    }

    public void SetOwnedDragons(IEnumerable<string> kinds) => _ownedDragons.UnionWith(kinds);

    /// <summary>The kind of an owned dragon; empty for a stranger.</summary>
    public string GetDragonId(string uid) => _playerDragons.GetValueOrDefault(uid)?.Id ?? "";

    /// <summary>Accepts a uid or the id of a kind, for which it names the first dragon.</summary>
    public string GetDragonUid(string uidOrKind) =>
        _playerDragons.ContainsKey(uidOrKind) ? uidOrKind : _allDragonsCache.Find(dragon => dragon.Id == uidOrKind)?.Uid ?? "";

    public void UpdateDragonCache()
    {
        FillDragonCaches();
        UpdateDragonBreedStates();
        UpdateBreedingCache();
    }

    private void FillDragonCaches()
    {
        ClearDragonCaches();
        _allDragonsUidCache.AddRange(_playerDragons.Keys);
        _allDragonsCache.AddRange(_playerDragons.Values);
        _trainableDragonsCache.AddRange(_allDragonsCache.Where(dragon => dragon.Data?.Species.CanBeTrained() ?? false));
        _dragonIdCache = _allDragonsCache.ToLookup(dragon => dragon.Id);
    }

    private void ClearDragons()
    {
        _playerDragons.Clear();
        _ownedDragons.Clear();
        ClearDragonCaches();
    }

    private void ClearDragonCaches()
    {
        _allDragonsUidCache.Clear();
        _allDragonsCache.Clear();
        _trainableDragonsCache.Clear();
    }

    // Resources that refill with time.

    public IEnergy GetEnergyData(ResourceType type) =>
        _energies.TryGetValue((int)type, out var energy) ? energy : _energies[(int)type] = CreateEnergy(type);

    public IEnergy GetEnergyData(int type) => GetEnergyData((ResourceType)type);

    public List<int> GetEnergyKeys() => [.. _energies.Keys];

    public int GetEnergyCapacity(ResourceType type) =>
        type == ResourceType.PuzzleEnergy ? GetEnergyCapacityAtLevel(GetCurrentLevel()) : GetEnergyData(type).MaxValue;

    private IEnergy CreateEnergy(ResourceType type)
    {
        var config = OrvaneConfig.LoadedConfig?.EnergyConfig?.EnergyConfigForType?.GetValueOrDefault(type) ?? new EnergyConfigData();
        return type switch
        {
            ResourceType.PuzzleEnergy => new LeveledEnergyData(() => GetEnergyCapacity(type), config),
            ResourceType.GuildEnergy or ResourceType.PvPEnergy => new ConfiguredEnergyData(config),
            _ => throw new ArgumentException($"Invalid energy type: {type}"),
        };
    }

    // What is open to the player: the server switches features on, the player's level unlocks them.

    private static OrderedDictionary<Feature, int> UnlockLevels => OrvaneConfig.LoadedConfig?.ProgressionConfig?.FeaturesUnlockLevel ?? [];

    public static int GetUnlockLevelForFeature(Feature feature) => UnlockLevels.GetValueOrDefault(feature);

    /// <summary>A feature without a level never unlocks.</summary>
    public bool IsFeatureUnlocked(Feature feature) => UnlockLevels.TryGetValue(feature, out var level) && GetCurrentLevel() >= level;

    public void SetFeatureAvailability(IReadOnlyDictionary<string, bool>? features) => Refill(_featuresAvailability, features);

    public bool IsFeatureAvailable(Feature feature) => _featuresAvailability.GetValueOrDefault(feature, true);

    /// <summary>Switched on and unlocked.</summary>
    public bool IsFeatureOpen(Feature feature) => IsFeatureAvailable(feature) && IsFeatureUnlocked(feature);

    public void SetAlphaRulesSeen(IReadOnlyDictionary<string, bool>? species) => Refill(_alphaRulesSeen, species);

    /// <summary>Whether the player has been shown how an alpha of this species fights.</summary>
    public bool IsAlphaRuleSeen(DragonSpecies species) => _alphaRulesSeen.GetValueOrDefault(species);

    // A newer server may name things that this version doesn't know.
    private static void Refill<TName>(Dictionary<TName, bool> flags, IReadOnlyDictionary<string, bool>? received) where TName : struct, Enum
    {
        flags.Clear();
        foreach (var (text, flag) in received ?? new Dictionary<string, bool>())
        {
            if (Enum.TryParse<TName>(text, ignoreCase: true, out var name))
            {
                flags[name] = flag;
            }
        }
    }

    // The hatchery and how many eggs it could take.

    public HatcheryStateData Hatchery { get; set; } = new();

    /// <summary>Before this server time no further egg may be asked for.</summary>
    public long HatcheryNextCallTime { get; set; }

    /// <summary>The eggs that the player could have hatched now.</summary>
    public int GetHatchableCount()
    {
        if (!BuildingsState.GetBuildingUnlocked(BuildingType.Hatchery) || BuildingUtil.IsBuildingUpgrading(BuildingType.Hatchery))
        {
            return 0;
        }

        var slots = SlotsDatabase.Get().GetEntitiesByType(SlotType.Hatchery).Select(entity => entity.GetComponent<SlotData>()!).ToList();
        if (slots.Find(slot => slot.HatchType == HatchSlotType.Common) is not { } common)
        {
            return 0;
        }

        var busy = Hatchery.Slots.FindAll(slot => slot.IsHatching());
        var isFull = busy.Count >= GetHatchingCapacity() && !busy.Exists(slot => slot.Id == common.Guid);
        return isFull
            ? slots.Where(slot => busy.Exists(other => other.Id == slot.Guid)).Select(GetMaxHatchableEggsForSlot).DefaultIfEmpty(0).Max()
            : GetMaxHatchableEggsForSlot(common);
    }

    /// <summary>Whether the player could lay an egg into an empty nest now, while others may go on hatching.</summary>
    public bool HasNestForEgg()
    {
        var (slots, level) = (SlotsDatabase.Get(), BuildingsState.BuildingsLevels.GetValueOrDefault(BuildingType.Hatchery));
        return BuildingsState.GetBuildingUnlocked(BuildingType.Hatchery) && !BuildingUtil.IsBuildingUpgrading(BuildingType.Hatchery) && CanWarmAnotherNest()
            && slots.GetEntitiesByType(SlotType.Hatchery).Exists(nest => slots.HatcherySlotUnlockLevel.GetValueOrDefault(nest.Name ?? "") <= level
                && nest.GetComponent<SlotData>() is { } data && !Hatchery.Slots.Exists(used => used.Id == data.Guid && used.Rewards.Count > 0)
                && GetMaxHatchableEggsForSlot(data) > 0);
    }

    public bool CanWarmAnotherNest() => Hatchery.Slots.Count(static slot => slot.Rewards.Count > 0) < GetHatchingCapacity();

    /// <summary>How many eggs of a slot the player can pay. Nothing limits those that cost nothing.</summary>
    public int GetMaxHatchableEggsForSlot(SlotData slot) => (slot.UseCosts ?? []).Select(CountPayable).DefaultIfEmpty(int.MaxValue).Min();

    public int GetHatchingCapacity()
    {
        var level = BuildingsState.BuildingsLevels.GetValueOrDefault(BuildingType.Hatchery);
        return BuildingDatabase.Get().Get<HatcheryBuildingData>(BuildingType.Hatchery, level)?.Hatchery?.HatchingCapacity ?? 0;
    }

    // The player's level and the room that comes with it.

    public static int GetLevel(int exp) => CurvesDatabase.Get().GetPlayerLevel(exp);

    public static int GetMaxLevel() => CurvesDatabase.Get().PlayerXpForLevelUpCurve?.Count ?? 0;

    public static int GetXpForLevel(int level) => CurvesDatabase.Get().GetXpForPlayerLevel(level);

    public int GetCurrentLevel() => GetLevel(Exp);

    public int GetEggCapacityAtLevel(int level) => CurvesDatabase.Get().GetEggCapacity(level) + (CapacityState?.ExtraEggStorage ?? 0);

    public int GetEggCapacity() => GetEggCapacityAtLevel(GetCurrentLevel());

    /// <summary>How much of a resource the village can store; 0 for what takes no room.</summary>
    public int GetStorage(ResourceType resource) => resource switch
    {
        ResourceType.Egg => GetEggCapacity(),
        ResourceType.Coin or ResourceType.Fish => BuildingUtil.GetGenerator(resource)?.PlayerStorage ?? 0,
        _ => 0,
    };

    /// <param name="resources">They may name a resource more than once.</param>
    public bool HasRoomFor(IEnumerable<KeyValuePair<ResourceType, int>> resources) => resources.GroupBy(static given => given.Key, static given => given.Value)
        .All(given => GetStorage(given.Key) is var storage && (storage == 0 || GetResourceAmount(given.Key) + given.Sum() <= storage));

    public int GetRosterCapacityAtLevel(int level) =>
        CurvesDatabase.Get().GetRosterCapacity(level) + (CapacityState?.ExtraRosterStorage ?? 0) + (CapacityState?.ExtraVipRosterStorage ?? 0);

    public int GetRosterCapacity() => GetRosterCapacityAtLevel(GetCurrentLevel());

    /// <summary>One free place is enough for any number of dragons: the roster may run over, so that none is lost.</summary>
    public bool HasRoomForDragon => Dragons.Count < GetRosterCapacity();

    public int GetEnergyCapacityAtLevel(int level) => CurvesDatabase.Get().GetEnergyCapacity(level);

    // Amounts of resources. A type without a record counts as 0.

    public int Exp => GetResourceAmount(ResourceType.Xp);

    public static ResourceType GetScaleResourceType(DragonClass dragonClass, ScaleQuality quality) =>
        dragonClass is >= DragonClass.Defender and <= DragonClass.Valorous
            ? ResourceType.ScaleDefenderStandard + (3 * (int)dragonClass) + (int)quality
            : ResourceType.Invalid;

    /// <summary>Whose scale it is.</summary>
    public static DragonClass GetScaleClass(ResourceType scale) => (DragonClass)((scale - ResourceType.ScaleDefenderStandard) / 3);

    public ResourceData GetResource(ResourceType type) => _resources.GetValueOrDefault(type) ?? new ResourceData { Type = type };

    public int GetResourceAmount(ResourceType type) => _resources.GetValueOrDefault(type)?.Amount ?? 0;

    public ResourceData GetScaleResource(DragonClass dragonClass, ScaleQuality quality) => GetResource(GetScaleResourceType(dragonClass, quality));

    public int GetScaleAmount(DragonClass dragonClass, ScaleQuality quality) => GetScaleResource(dragonClass, quality).Amount;

    /// <summary>Stores an amount and tells everyone, if it is a new one.</summary>
    public void SetResource(ResourceData data)
    {
        if (GetResourceAmount(data.Type) != data.Amount)
        {
            _resources[data.Type] = data;
            _resourcesEventBus.OnResourceChanged.Invoke(data.Type);
        }
    }

    public void SetResources(IEnumerable<ResourceData>? resources)
    {
        foreach (var resource in resources ?? [])
        {
            SetResource(resource);
        }
    }

    public void ClearResources()
    {
        _resources.Clear();
        _energies.Clear();
    }

    /// <summary>A copy of all amounts, to show later what an action has changed.</summary>
    public Dictionary<ResourceType, int> CaptureResources() => _resources.ToDictionary(held => held.Key, held => held.Value.Amount);

    /// <summary>How many times the player can pay each of the costs.</summary>
    public List<ResourceData> GetAvailableResources(IEnumerable<CostData> costs) =>
        [.. costs.Select(cost => new ResourceData { Type = cost.ResourceType, Amount = CountPayable(cost) })];

    /// <summary>Whether runes can be paid in place of the resource.</summary>
    public bool IsResourceUpsellable(ResourceType type) => OrvaneConfig.HasCurrencyConversionRateForResource(type);

    private int CountPayable(CostData cost) => cost.Amount > 0 ? GetResourceAmount(cost.ResourceType) / cost.Amount : 0;

    // What the player has bought and been offered.

    /// <summary>None before the first full state. A later state tells which offers have come up since the one before.</summary>
    public ShopStateData? ShopState
    {
        get => _shopState;
        set
        {
            if (_shopState is { } old && value != null)
            {
                _newOffers.AddRange(value.DynamicOffers.Where(offer => !IsAmong(old.DynamicOffers, offer)).Select(offer => offer.OfferID));
            }

            _shopState = value;
            ApplicationFacade.GetEventBus<ShopEventBus>().UpdateCooldowns.Invoke();
        }
    }

    /// <summary>The offers that came up since the last look. The caller gives the list back to the pool.</summary>
    public ListPool.List<string> ConsumeNewOffers()
    {
        var offers = ListPool.GetCopy(_newOffers);
        _newOffers.Clear();
        return offers;
    }

    /// <summary>None for an offer without an end.</summary>
    public TimeSpan? GetRemainingTime(IBannerableOffer offer) => offer switch
    {
        BannerableEvent special => special.RemainingTime,
        MultiOfferBannerableEvent several => several.RemainingTime,
        DynamicBannerableOffer triggered => GetRemainingTime(triggered.Data),
        _ => null,
    };

    /// <summary>None for an offer without an end, and for one that hasn't come up or is over.</summary>
    public TimeSpan? GetRemainingTime(DynamicOfferData triggered)
    {
        if (triggered.Offer is not { HasCooldown: true } offer || ShopState?.DynamicOffers.Find(held => held.OfferID == offer.Id) is not { } active)
        {
            return null;
        }

        var remaining = active.ActivationTime + (offer.Cooldown * TimeModel.HoursToMs) - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        return remaining > 0 ? TimeSpan.FromMilliseconds(remaining) : null;
    }

    // An offer that comes up again keeps its id but not its time.
    private static bool IsAmong(List<ShopStateData.DynamicOffer> known, ShopStateData.DynamicOffer offer) =>
        known.Exists(other => other.OfferID == offer.OfferID && other.ActivationTime == offer.ActivationTime);

    // Battle teams: as the server knows them, and as the player is editing them.

    /// <summary>The teams exactly as the server last sent them.</summary>
    public IReadOnlyList<PlayerTeamData> ServerTeams { get; private set; } = [];

    public int CurrentlySelectedTeamIndex { get; set; }

    public List<PlayerTeamData> GetTeams() => _clientTeams;

    /// <summary>The team at an index; the first one for an index that doesn't exist.</summary>
    public PlayerTeamData GetTeam(int teamIndex)
    {
        if (teamIndex >= 0 && teamIndex < _clientTeams.Count)
        {
            return _clientTeams[teamIndex];
        }

        Log.Error($"Invalid team index - Index: {teamIndex} - Team Count: {_clientTeams.Count}");
        return _clientTeams.FirstOrDefault() ?? new PlayerTeamData();
    }

    public PlayerTeamData GetCurrentlySelectedTeam() => GetTeam(CurrentlySelectedTeamIndex);

    /// <summary>Replaces a team or adds the next one. Gaps can't arise.</summary>
    public void SetTeam(PlayerTeamData team, int index)
    {
        if (index < _clientTeams.Count)
        {
            _clientTeams[index] = team;
        }
        else if (index == _clientTeams.Count)
        {
            _clientTeams.Add(team);
        }
    }

    /// <summary>Replaces all teams of this device.</summary>
    public void SetTeams(IEnumerable<PlayerTeamData> teams)
    {
        ClearTeam();
        _clientTeams.AddRange(teams);
    }

    /// <summary>Whether the server has yet to take the latest changes of the player's.</summary>
    public bool HasUnsavedTeams { get; set; }

    /// <summary>Replaces them by those that the server has now, unless it has to catch up first.</summary>
    public void TakeServerTeams(IReadOnlyCollection<PlayerTeamData> teams)
    {
        if (!HasUnsavedTeams)
        {
            SetTeams(teams);
        }

        SetServerTeams(teams);
    }

    /// <summary>Remembers copies, since the player changes the teams of this device in place.</summary>
    public void SetServerTeams(IEnumerable<PlayerTeamData> teams) => ServerTeams = [.. teams.Select(static team => team.GetCopy())];

    public void ClearTeam() => _clientTeams.Clear();

    // The trust that dragons have in the player, by the id of their kind.

    public void SetTrusts(IEnumerable<TrustPointsData> trusts)
    {
        _trusts.Clear();
        foreach (var trust in trusts)
        {
            _trusts[trust.DragonId] = trust.Points;
        }
    }

    public void ClearTrusts() => _trusts.Clear();

    public IReadOnlyDictionary<string, int> GetTrusts() => _trusts;

    public int GetTrustPoints(string dragonId) => _trusts.GetValueOrDefault(dragonId);

    /// <summary>A copy, to show later what an action has changed.</summary>
    public Dictionary<string, int> CaptureTrust() => new(_trusts);

    /// <summary>The owned dragons by their uids. All lists follow the model.</summary>
    public sealed class DragonsAccessor(PlayerModel model) : IReadOnlyCollection<KeyValuePair<string, PlayerDragonData>>
    {
        public IReadOnlyList<PlayerDragonData> AllDragons => model._allDragonsCache;

        public IReadOnlyList<string> AllDragonUids => model._allDragonsUidCache;

        public IReadOnlyList<PlayerDragonData> TrainableDragons => model._trainableDragonsCache;

        public IReadOnlyDictionary<string, PlayerDragonData> PlayerDragons => model._playerDragons;

        /// <summary>Every kind that the player has ever owned.</summary>
        public IReadOnlySet<string> OwnedDragons => model._ownedDragons;

        public int Count => AllDragons.Count;

        public int OwnedCount => OwnedDragons.Count;

        public int TrainableCount => TrainableDragons.Count;

        public PlayerDragonData this[string uid] => model._playerDragons[uid];

        public bool ContainsKey(string uid) => model._playerDragons.ContainsKey(uid);

        public bool TryGetValue(string uid, [NotNullWhen(true)] out PlayerDragonData? dragon) => model._playerDragons.TryGetValue(uid, out dragon);

        public bool IsOwned(string kind) => OwnedDragons.Contains(kind);

        /// <summary>Adds all other dragons of the same kind to a list.</summary>
        public void GetAllCopies(PlayerDragonData dragon, List<PlayerDragonData> copies) => copies.AddRange(CopiesOf(dragon));

        public int GetAllCopiesCount(PlayerDragonData dragon) => CopiesOf(dragon).Count();

        public int CountOwnedDragonOfSpecies(string kind) => model._dragonIdCache[kind].Count();

        /// <summary>Whether the best trained dragon of a kind takes all others for the stars that it can still get, so that none of them should go.</summary>
        /// <param name="coming">How many more the player is about to get.</param>
        /// <param name="isLeaving">Who is as good as gone.</param>
        public bool NeedsOthers(string kind, int coming = 0, Func<PlayerDragonData, bool>? isLeaving = null)
        {
            var staying = model._dragonIdCache[kind].Where(dragon => isLeaving?.Invoke(dragon) != true).ToList();
            var others = staying.Count - 1 + coming;
            return others > 0 && staying.MaxBy(static dragon => dragon.Tier) is { } best && best.Data!.Species.CanBeTrained()
                && others <= Enumerable.Range(best.Tier + 1, Math.Max(best.Data!.MaxTier - best.Tier, 0)).Sum(best.GetDragonCopyTrainingRequirement);
        }

        /// <summary>Those of the least trained dragon of a kind, and so of one that has just come.</summary>
        public int GetFewestStars(string kind) => model._dragonIdCache[kind].Select(static dragon => dragon.Tier).DefaultIfEmpty().Min();

        public IEnumerator<KeyValuePair<string, PlayerDragonData>> GetEnumerator() => model._playerDragons.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        private IEnumerable<PlayerDragonData> CopiesOf(PlayerDragonData dragon) =>
            model._dragonIdCache[dragon.Id].Where(other => other.Uid != dragon.Uid);
    }
}
