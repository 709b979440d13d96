using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <content>Whether the player could breed now, and at what price.</content>
public sealed partial class PlayerModel
{
    private const int NoCost = -1;

    private Dictionary<DragonData, DragonBreeding>? _dragonBreedingCache;

    /// <summary>How each kind of the book could be bred. Worked out when it is first asked for after a change.</summary>
    public IReadOnlyDictionary<DragonData, DragonBreeding> DragonBreedingCache =>
        _dragonBreedingCache ??= GetBookDragons().Distinct().ToDictionary(kind => kind, kind => DragonUtils.GetBreeding(kind));

    /// <summary>The kinds of the book that the player never owned and has the parents for.</summary>
    public int BreedableDragons => DragonBreedingCache.Count(entry => !Dragons.IsOwned(entry.Key.Id!) && DragonBreeding.IsGreen(entry.Value.Status));

    /// <summary>A breeding could start now.</summary>
    public bool CanBreed { get; private set; }

    /// <summary>Some two of the dragons can have offspring.</summary>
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

    private void UpdateDragonBreedStates()
    {
        var kinds = _allDragonsCache.Where(IsReadyToBreed).Select(dragon => dragon.Data!).ToList();
        var cheapest = kinds
            .SelectMany((first, index) => kinds.Skip(index + 1), BreedingDatabase.Get().GetWeightData)
            .OfType<BreedingWeightData>()
            .Min(weights => (int?)(weights.DragonACost + weights.DragonBCost));
        MinBreedCost = cheapest >= 1 ? cheapest.Value : NoCost;
        UpdateCanBreed();
    }

    private bool IsReadyToBreed(PlayerDragonData dragon) =>
        dragon.Data is { } kind && DragonCanBeBred(dragon) && kind.MaxTier >= BreedingRules.MinBreedTier && kind.Rarity >= BreedingRules.MinBreedRarity;
}
