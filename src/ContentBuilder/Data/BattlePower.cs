using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// The power that stands beside the enemies before a battle: that of a team which has grown as far as they have. Whoever has as much wins some
/// four of five battles. The sum of their own ratings would only frighten him, because wild dragons strike harder and fall faster than his.
/// </summary>
internal static class BattlePower
{
    /// <summary>Rates the battles whose files say nothing about it.</summary>
    public static void Rate(GameContent content)
    {
        content.Dragons.BuildCache();
        var levelBefore = 0;
        foreach (var battle in content.Battles.GetTable<BattleData>().Where(static battle => battle.Enemies is { Count: > 0 }))
        {
            var level = battle.Enemies!.Min(static enemy => enemy.Level);
            Rate(content, battle, isSecondOfItsLevel: level == levelBefore);
            levelBefore = level;
        }

        foreach (var set in content.TieredQuests.GetTable<TieredQuestBattleData>())
        {
            set.BattleDataList?.ForEach(battle => Rate(content, battle, isSecondOfItsLevel: false, QuestRules.GetShareOfLevel(set.Difficulty)));
        }
    }

    /// <summary>
    /// A team grows by leaps, whenever a dragon makes way for a rarer one, so the levels around count as well. Two battles of a level follow each
    /// other on the map, and whoever has won one of them should see that the next is a step further.
    /// </summary>
    /// <param name="shareOfLevel">How much of the enemies' level is enough to win.</param>
    private static void Rate(GameContent content, BattleData battle, bool isSecondOfItsLevel, float shareOfLevel = 1)
    {
        if (battle is { PowerRating: 0, Enemies.Count: > 0 })
        {
            int[] levelsAhead = isSecondOfItsLevel ? [-1, 0, 0, 1, 1, 2] : [-1, 0, 1];
            var levelsSpared = (int)MathF.Round((1 - shareOfLevel) * battle.Enemies!.Min(static enemy => enemy.Level));
            battle.PowerRating = (int)levelsAhead.Average(levels => GetPower(content, SimulationTeam.CreateUnpaying(content, battle, levels - levelsSpared)));
        }
    }

    private static int GetPower(GameContent content, IEnumerable<PlayerDragonData?> team) => team.OfType<PlayerDragonData>()
        .Sum(dragon => content.Dragons.GetDragonById(dragon.Id)!.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank));
}
