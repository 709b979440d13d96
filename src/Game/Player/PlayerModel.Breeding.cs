using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <content>Whether the player could breed now, and at what price.</content>
public sealed partial class PlayerModel
{
    private const int NoCost = -1;

    /// <summary>A breeding could start now.</summary>
    public bool CanBreed { get; private set; }

    /// <summary>Some two of the dragons can have offspring.</summary>
    public bool HasDragonsToBreed => MinBreedCost >= 1;

    /// <summary>Fish for the cheapest pair; -1 without any.</summary>
    public int MinBreedCost { get; private set; } = NoCost;

    public bool IsBreeding() => BreedSpots.Values.Any(spot => spot.Occupied);

    /// <summary>Depends on the fish, the breeding spots and the breedery, so that whoever shows it asks for it anew.</summary>
    public void UpdateCanBreed() => CanBreed = BreedSpots.Values.Any(spot => !spot.Occupied)
        && !BuildingUtil.IsBuildingUpgrading(BuildingType.Breedery)
        && HasDragonsToBreed
        && GetResourceAmount(ResourceType.Fish) >= MinBreedCost;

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

    private static bool IsReadyToBreed(PlayerDragonData dragon)
    {
        var rules = OrvaneConfig.LoadedConfig?.BreedingConfig ?? new BreedingConfig();
        return dragon.Data is { } kind
            && dragon.Tier >= rules.MinBreedTier
            && kind.MaxTier >= rules.MinBreedTier
            && kind.Rarity >= rules.MinBreedRarity;
    }
}
