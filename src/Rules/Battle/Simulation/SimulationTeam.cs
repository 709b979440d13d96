using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>The team that simulated battles are played with: such as a player has early on.</summary>
public static class SimulationTeam
{
    /// <summary>One common dragon of each colour, trained as far as its level allows.</summary>
    public static List<PlayerDragonData?> Create(GameContent content, int level) =>
    [
        .. content.Dragons.AllDragons
            .Where(dragon => dragon is { InRelease: true, Rarity: DragonRarity.Common } && dragon.Species.CanBeTrained())
            .OrderBy(dragon => dragon.Id, StringComparer.Ordinal)
            .DistinctBy(dragon => dragon.ClassType)
            .OrderBy(dragon => dragon.ClassType)
            .Select(dragon => new PlayerDragonData
            {
                Uid = dragon.Id!,
                Id = dragon.Id!,
                Level = level,
                Tier = Math.Min(content.GetTierForLevel(level), dragon.MaxTier),
                AbilityRank = 1,
            }),
    ];
}
