using System.Globalization;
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

    /// <summary>
    /// What a player who buys nothing brings to a battle of the map: one dragon of each colour on the level of the enemies, of the
    /// lowest rarity that is in use by then, and as the battle's restriction allows.
    /// </summary>
    public static List<PlayerDragonData?> CreateUnpaying(GameContent content, BattleData battle)
    {
        const int LevelsForARank = 20;
        var level = battle.Enemies!.Min(static enemy => enemy.Level);
        var rarity = level switch
        {
            < 20 => DragonRarity.Common,
            < 40 => DragonRarity.Uncommon,
            < 67 => DragonRarity.Rare,
            _ => DragonRarity.Epic,
        };
        var slots = content.Battles.GetTeamRestrictionDataByName(battle.TeamRestrictionId)?.TeamRestrictionSlots;
        var limit = slots?.Find(static slot => slot.TeamRestrictionSlotType == TeamRestrictionSlotType.MaxRarity)?.Parameter;
        var mostTiers = limit == null ? int.MaxValue : int.Parse(limit, CultureInfo.InvariantCulture);
        var kinds = content.Dragons.AllDragons
            .Where(static kind => kind is { InRelease: true, IsUnique: false } && kind.Species.CanBeTrained() && !kind.Species.IsCrossSpecies())
            .Where(kind => kind.Rarity <= rarity && kind.MaxTier <= mostTiers)
            .OrderByDescending(static kind => kind.Rarity)
            .ThenBy(static kind => kind.Id, StringComparer.Ordinal)
            .DistinctBy(static kind => kind.ClassType)
            .OrderBy(static kind => kind.ClassType);
        return
        [
            .. kinds.Select((kind, place) => IsOfNoUse(slots?[place]) ? null : new PlayerDragonData
            {
                Uid = kind.Id!,
                Id = kind.Id!,
                Level = level,
                Tier = Math.Clamp(content.GetTierForLevel(level - 1), 1, kind.MaxTier),
                AbilityRank = 1 + (level / LevelsForARank),
            }),
        ];
    }

    /// <summary>A dragon that is only brought because a place asks for it has hardly been raised.</summary>
    private static bool IsOfNoUse(TeamRestrictionSlotData? slot) => slot?.TeamRestrictionSlotType is TeamRestrictionSlotType.Disabled
        or TeamRestrictionSlotType.Species or TeamRestrictionSlotType.SpecificDragon or TeamRestrictionSlotType.SpecificRarity;
}
