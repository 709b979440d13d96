/*
 * Writes chance and roll side by side for critical hits and revivals, through two subscriptions
 * that last until Clear.
 */
namespace Kelvar.Battle;

/// <summary>Lists the rolls for critical hits and revivals.</summary>
public sealed class BattleDebugLog : TimedBattleLog
{
    public BattleDebugLog(BattleLogsEventBus eventBus)
    {
        Connections.Connect(eventBus.LogCriticalChanceRoll, (attacker, chance, roll) =>
            AddDragonLog(attacker, $"rolled for crit[{chance:0.##}] vs die[{roll:0.##}]"));
        // These values run from 0 to 1, so they are scaled to percent like the critical ones: 0.25
        // shows as 25.
        Connections.Connect(eventBus.LogRevitalizeChanceRoll, (caster, chance, roll) =>
            AddDragonLog(caster, $"rolled for revive[{chance * 100:0.##}] vs die[{roll * 100:0.##}]"));
    }
}
