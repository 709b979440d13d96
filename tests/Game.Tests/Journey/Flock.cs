using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>What the player thinks of his dragons: the strongest of each colour fight, the rarest of each colour grow, and most others are food for them.</summary>
internal static class Flock
{
    private static PlayerModel Player => Robot.Player;

    public static List<PlayerDragonData> Fighters => BestOfEachColour(static dragon => dragon.Tier > 0 ? dragon.GetPowerRating() : 0);

    public static List<PlayerDragonData> Favourites => BestOfEachColour(static dragon => ((int)dragon.Data!.Rarity * 1_000_000) + (dragon.Level * 1000) + dragon.ExpPoints);

    /// <summary>Who learns: while the rarest of a colour waits for its training, or has learnt all, the strongest does.</summary>
    public static List<PlayerDragonData> Pupils =>
        [.. Favourites.Concat(Fighters).Where(static dragon => !dragon.IsReadyToTrain && !dragon.IsAtMaxLevel).DistinctBy(static dragon => dragon.Data!.ClassType)];

    /// <summary>One for each place of a battle that asks for a kind or a species.</summary>
    public static List<PlayerDragonData> Invited =>
        [.. DatabaseManager.Content.Battles.GetTable<TeamRestrictionData>().SelectMany(static restriction => restriction.TeamRestrictionSlots ?? [])
            .Where(static slot => slot.TeamRestrictionSlotType is TeamRestrictionSlotType.SpecificDragon or TeamRestrictionSlotType.Species)
            .Select(static slot => Player.Dragons.AllDragons.Where(dragon => slot.Admits(dragon.Data!)).MaxBy(static dragon => dragon.Level))
            .OfType<PlayerDragonData>().Distinct()];

    /// <summary>A pair for the breedery that no battle needs.</summary>
    public static (PlayerDragonData First, PlayerDragonData Second)? Parents
    {
        get
        {
            var busy = Fighters.Concat(Favourites).ToHashSet();
            var idle = Player.Dragons.TrainableDragons.Where(dragon => !busy.Contains(dragon) && dragon.Tier > 0 && BreedingCandidates.DragonCanBeBred(dragon, out _))
                .OrderByDescending(static dragon => dragon.Data!.Rarity).ToList();
            return (from first in idle
                    from second in idle
                    where first != second && BreedingPair.Of(DatabaseManager.Content, first.Data!, second.Data!) is { } pair && pair.Cost <= Player.GetResourceAmount(ResourceType.Fish) / 2
                    select ((PlayerDragonData, PlayerDragonData)?)(first, second)).FirstOrDefault();
        }
    }

    /// <summary>Some battles ask for a colour twice, or for a certain kind.</summary>
    private static IEnumerable<PlayerDragonData> Reserves => Player.Dragons.TrainableDragons.GroupBy(static dragon => dragon.Data!.ClassType)
        .SelectMany(static colour => colour.OrderByDescending(static dragon => dragon.GetPowerRating()).DistinctBy(static dragon => dragon.Id).Take(3));

    /// <summary>Those that a favourite may learn from, best first.</summary>
    public static List<PlayerDragonData> FoodFor(PlayerDragonData favourite)
    {
        // The last training of a legendary kind takes others of it.
        var legends = Favourites.Where(static dragon => dragon.Data!.Rarity == DragonRarity.Legendary).Select(static dragon => dragon.Id).ToHashSet();
        var kept = Fighters.Concat(Favourites).Concat(Invited).Concat(Reserves).Concat(Parents is { } pair ? [pair.First, pair.Second] : []).ToHashSet();
        return [.. Player.Dragons.AllDragons
            .Where(dragon => !kept.Contains(dragon) && !legends.Contains(dragon.Id) && string.IsNullOrEmpty(dragon.BreedSpot) && !dragon.IsLocked)
            .Where(dragon => !dragon.Data!.Species.CanBeTrained() || dragon.Data!.MaxTier <= favourite.Data!.MaxTier)
            .OrderByDescending(dragon => dragon.Data!.ClassType == favourite.Data!.ClassType)];
    }

    private static List<PlayerDragonData> BestOfEachColour(Func<PlayerDragonData, int> worth) =>
        [.. Player.Dragons.TrainableDragons.GroupBy(static dragon => dragon.Data!.ClassType).Select(colour => colour.MaxBy(worth)!)];
}
