/*
 * Holds the counters of one wave in two ordered dictionaries, one per side, keyed by the dragon's
 * data. They are filled at construction with zeroed counters for every dragon, and nothing is
 * added later. GetDragonLogs hands out the stored object itself, so callers count by changing it,
 * and AppendLogs prints both sides as tables.
 */
using System.Text;
using Kelvar.Engine;
using static Kelvar.Battle.BattleLogsUtils;

namespace Kelvar.Battle;

/// <summary>What the dragons of both sides have done in one wave.</summary>
public sealed class BattleWaveSummary(IEnumerable<BattleDragonData> allies, IEnumerable<BattleDragonData> enemies)
{
    /// <summary>In order of their places.</summary>
    public OrderedDictionary<BattleDragonData, BattleDragonLogs> AlliesStats { get; } = CreateStats(allies);

    public OrderedDictionary<BattleDragonData, BattleDragonLogs> EnemiesStats { get; } = CreateStats(enemies);

    /// <summary>What an enemy of an earlier wave still does is counted for nobody.</summary>
    public BattleDragonLogs GetDragonLogs(BattleDragonData dragon, bool isPlayer)
    {
        // The flag picks the dictionary, so it has to match the dragon's side: an ally looked up
        // as an enemy is not found.
        if ((isPlayer ? AlliesStats : EnemiesStats).TryGetValue(dragon, out var logs))
        {
            return logs;
        }

        Log.Warning($"[BATTLE LOGS] Could not find log for dragon {dragon.DragonId}");
        // The caller can count into this object as usual, but it is not stored, so the counts
        // never reach a table.
        return new BattleDragonLogs();
    }

    public void AppendLogs(StringBuilder builder)
    {
        AppendSide(builder, "ENEMIES", EnemiesStats);
        AppendSide(builder, "ALLIES", AlliesStats);
    }

    /// <summary>
    /// The order of the dragons is kept and becomes the order of the columns. Two equal keys in one
    /// side would make the constructor throw.
    /// </summary>
    private static OrderedDictionary<BattleDragonData, BattleDragonLogs> CreateStats(IEnumerable<BattleDragonData> dragons) =>
        new(dragons.Select(static dragon => KeyValuePair.Create(dragon, new BattleDragonLogs())));

    /// <summary>
    /// The heading takes its columns from the keys and the rows take theirs from the values. Both
    /// run in the same order, so each number stands below its dragon.
    /// </summary>
    private static void AppendSide(StringBuilder builder, string name, OrderedDictionary<BattleDragonData, BattleDragonLogs> stats)
    {
        builder.Append('-', 15).Append($"\n{name}\n").Append('-', 15).Append('\n');
        AppendTextLogForProperty(builder, "ID", static dragon => dragon.DragonId, stats.Keys);
        AppendRow("Total Basic Damage", static logs => logs.TotalBasicDamage);
        AppendRow("Average Basic Damage", static logs => logs.AverageDamagePerBasicAttack);
        AppendRow("Total Ability Damage", static logs => logs.TotalAbilityDamage);
        AppendRow("Average Ability Damage", static logs => logs.AverageDamagePerAbility);
        AppendRow("Total Heal", static logs => logs.TotalHealingDone);
        AppendRow("Average Heal", static logs => logs.AverageHealingDone);
        AppendRow("Shield Given", static logs => logs.TotalShieldGiven);
        AppendRow("Revitalized Total", static logs => logs.NbDragonsRevitalized);
        AppendRow("Fainted Total", static logs => logs.NbTimesDefeated);
        AppendRow("% miss", static logs => ToPercent(logs.MissedAttacksRate));
        AppendRow("% weak", static logs => ToPercent(logs.WeakAttacksRate));
        AppendRow("% neutral", static logs => ToPercent(logs.NeutralAttacksRate));
        AppendRow("% strong", static logs => ToPercent(logs.StrongAttacksRate));
        AppendRow("% crit", static logs => ToPercent(logs.CriticalAttacksRate));
        builder.Append('\n');

        // Captures the builder and the values, so each row above names only its title and what to
        // read.
        void AppendRow(string title, Func<BattleDragonLogs, object?> value) => AppendTextLogForProperty(builder, title, value, stats.Values);
    }
}
