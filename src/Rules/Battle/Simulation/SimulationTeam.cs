using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>The teams that simulated battles are played with: one dragon of each colour, such as a player has at that point.</summary>
public static class SimulationTeam
{
    /// <summary>Dragons of the lowest rarity that can reach the level, trained as far as it allows.</summary>
    public static List<PlayerDragonData?> Create(GameContent content, int level) =>
    [
        .. from kinds in KindsByColor(content)
           let kind = kinds.FirstOrDefault(kind => kind.MaxLevel >= level) ?? kinds[^1]
           select Raise(content, kind, level, abilityRank: 1),
    ];

    /// <summary>
    /// What a player who buys nothing brings to a battle of the map: its guests, and dragons on the level of the enemies, as far as they
    /// can grow, and as the battle's restriction allows. One after the other makes way for a rarer kind when it has stopped growing.
    /// </summary>
    /// <param name="levelsAhead">How many levels further he is than the enemies.</param>
    public static List<PlayerDragonData?> CreateUnpaying(GameContent content, BattleData battle, int levelsAhead = 0)
    {
        const int LevelsForARank = 20;
        const int LevelsBetweenReplacements = 3;
        var level = Math.Max(1, battle.Enemies!.Min(static enemy => enemy.Level) + levelsAhead);
        var restriction = content.Battles.GetTeamRestrictionDataByName(battle.TeamRestrictionId);
        var team = Enumerable.Range(0, PlayerTeamData.TeamSize).Select(place => restriction.GetSlot(place).CreateGuest(content)).ToList();
        var lentColors = team.OfType<PlayerDragonData>().Select(guest => content.Dragons.GetDragonById(guest.Id)!.ClassType).ToHashSet();
        var colors = new Queue<List<DragonData>>(KindsByColor(content).OrderBy(kinds => lentColors.Contains(kinds[0].ClassType)));
        for (var place = 0; place < team.Count; place++)
        {
            var slot = restriction.GetSlot(place);
            if (team[place] == null && colors.Dequeue() is var kinds && !IsOfNoUse(slot))
            {
                var owned = kinds.Where(static kind => kind.Rarity < DragonRarity.Legendary).ToList();
                var kind = owned.Find(kind => kind.MaxLevel >= level - (place * LevelsBetweenReplacements)) ?? owned[^1];
                team[place] = Raise(content, Fit(kind, owned, slot), level, 1 + (level / LevelsForARank));
            }
        }

        return team;
    }

    /// <summary>The ordinary kinds of each colour, one of each rarity, the most common first.</summary>
    private static IEnumerable<List<DragonData>> KindsByColor(GameContent content) =>
        from kind in content.Dragons.AllDragons
        where kind is { InRelease: true, IsUnique: false, IsElite: false } && kind.Species.CanBeTrained() && !kind.Species.IsCrossSpecies()
        orderby kind.ClassType, kind.Rarity, kind.Id
        group kind by kind.ClassType into color
        select color.DistinctBy(static kind => kind.Rarity).ToList();

    /// <summary>The rarest kind that the place admits, when it asks for fewer or more stars than the player would bring.</summary>
    private static DragonData Fit(DragonData kind, List<DragonData> owned, TeamRestrictionSlotData slot) =>
        slot.Admits(kind) ? kind : owned.FindLast(slot.Admits) ?? kind;

    /// <summary>A dragon that is only brought because a place asks for it has hardly been raised.</summary>
    private static bool IsOfNoUse(TeamRestrictionSlotData slot) => slot.TeamRestrictionSlotType is TeamRestrictionSlotType.Disabled
        or TeamRestrictionSlotType.Species or TeamRestrictionSlotType.SpecificDragon;

    private static PlayerDragonData Raise(GameContent content, DragonData kind, int level, int abilityRank)
    {
        var reached = Math.Min(level, kind.MaxLevel);
        return new PlayerDragonData
        {
            Uid = kind.Id!,
            Id = kind.Id!,
            Level = reached,
            Tier = content.GetTierForLevel(kind, reached),
            AbilityRank = abilityRank,
        };
    }
}
