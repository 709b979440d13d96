/*
 * Turns a finished battle into the data for its end log. Stamina is taken from the fighters and
 * the first wave, while damage and healing are added up over the tracked turns by Sum. Where
 * dragons of one kind share an entry, the last one sets the stamina, but their damage and healing
 * are added together.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Turn = Kelvar.Battle.BattleTrackedData.BattleTurnInfo;
using Values = Kelvar.Battle.BattleTrackedData.DragonValues;

namespace Kelvar;

/// <summary>Sums up an arena battle for its log. Dragons are named by their kinds, so two of one kind share an entry.</summary>
public static class ArenaReport
{
    public static ArenaEndBattleLoopData Of(BattleManager battle, bool isWon)
    {
        var rules = battle.BattleSystem;
        var turns = rules.TrackedDataStats.BattleTurnInfos.Values;
        var enemies = new OrderedDictionary<string, int>();
        var team = new OrderedDictionary<string, int>();

        // Reinforcements that never came are unhurt.
        foreach (var enemy in battle.Model.GetWaveData(0).Dragons)
        {
            // After a victory every enemy counts as 0. Otherwise the fighter made from this data
            // gives its stamina, and AdjustedHp stands in if there is none.
            enemies[enemy.DragonId] = isWon ? 0 : rules.AllEnemyDragons.Find(fighter => fighter.Data == enemy)?.Stamina ?? enemy.AdjustedHp;
        }

        rules.AllPlayerDragons.ForEach(dragon => team[dragon.DragonId] = isWon ? dragon.Stamina : 0);
        return new ArenaEndBattleLoopData
        {
            BattleWon = isWon,
            EnemyDragonsStamina = enemies,
            PlayerDragonsStamina = team,
            DamageDealtPerPlayerDragon = Sum(turns, turn => [turn.BasicDamageDealtPerPlayerDragon, turn.AbilityDamageDealtPerPlayerDragon]),
            DamageDealtPerEnemyDragon = Sum(turns, turn => [turn.BasicDamageDealtPerEnemyDragon, turn.AbilityDamageDealtPerEnemyDragon]),
            PointsHealedPerPlayerDragon = Sum(turns, turn => [turn.PointsHealedPerPlayerDragon]),
            PointsHealedPerEnemyDragon = Sum(turns, turn => [turn.PointsHealedPerEnemyDragon]),
        };
    }

    /// <summary>
    /// Basic damage of 30 and ability damage of 12 by the same kind give one entry of 42. Without
    /// turns the result is empty.
    /// </summary>
    private static OrderedDictionary<string, int> Sum(IEnumerable<Turn> turns, Func<Turn, IEnumerable<Values>> counted) =>
        new(turns.SelectMany(counted).SelectMany(values => values.Values).AggregateBy(entry => entry.Key.DragonId, 0, (sum, entry) => sum + entry.Value));
}
