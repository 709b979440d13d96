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
        var battles = content.Battles.GetTable<BattleData>().Concat(content.TieredQuests.GetTable<TieredQuestBattleData>().SelectMany(static set => set.BattleDataList ?? []));
        foreach (var battle in battles.Where(static battle => battle is { PowerRating: 0, Enemies.Count: > 0 }))
        {
            battle.PowerRating = SimulationTeam.CreateUnpaying(content, battle).OfType<PlayerDragonData>()
                .Sum(dragon => content.Dragons.GetDragonById(dragon.Id)!.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank));
        }
    }
}
