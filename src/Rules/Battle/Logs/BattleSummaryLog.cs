/*
 * Keeps one BattleWaveSummary per wave and adds to it as events arrive. Each handler finds the
 * counters by wave index and dragon and raises them, and Text lays them out anew on every read.
 * Heals, shields and revivals are credited to the caster, not to the receiver. Clear drops the
 * counts and ends the subscriptions, after which Text is empty.
 */
using System.Text;
using Kelvar.Core;

namespace Kelvar.Battle;

/// <summary>Counts, wave by wave, what each dragon has done.</summary>
public sealed class BattleSummaryLog
{
    private readonly BusConnections _connections = new();
    private readonly List<BattleWaveSummary> _waveSummaries;

    public BattleSummaryLog(BattleManager battle, BattleLogsEventBus eventBus)
    {
        var team = battle.BattleSystem.AllPlayerDragons.ConvertAll(static dragon => dragon.Data);
        // All waves are set up at once, so a wave index from an event, counted from 0, finds its
        // summary directly. The team is listed in each wave but gets fresh counters there.
        _waveSummaries = [.. battle.Model.GetAllWaveDatas().Select(wave => new BattleWaveSummary(team, wave.Dragons))];
        _connections.Connect(eventBus.LogBasicAttack, (attacker, _, type, wave) => CountAttack(GetDragonLogs(attacker, wave), type));
        _connections.Connect(eventBus.LogLaunchAbility, (caster, wave) => GetDragonLogs(caster, wave).NbAbilitiesLaunched++);
        _connections.Connect(eventBus.LogDamage, CountDamage);
        // The caster may be null, and the heal then goes to counters that nobody keeps.
        _connections.Connect(eventBus.LogHeal, (caster, _, value, wave) => CountHeal(GetDragonLogs(caster, wave), value));
        _connections.Connect(eventBus.LogShieldGiven, (caster, _, value, wave) => GetDragonLogs(caster, wave).TotalShieldGiven += value);
        _connections.Connect(eventBus.LogExhaust, (dragon, wave) => GetDragonLogs(dragon, wave).NbTimesDefeated++);
        _connections.Connect(eventBus.LogRevive, (caster, _, wave) => GetDragonLogs(caster, wave).NbDragonsRevitalized++);
    }

    public string Text
    {
        get
        {
            var builder = new StringBuilder();
            foreach (var (index, wave) in _waveSummaries.Index())
            {
                BattleLogsUtils.AppendBanner(builder, $"WAVE {index + 1}");
                wave.AppendLogs(builder);
            }

            return builder.ToString();
        }
    }

    /// <summary>
    /// The index must be that of an existing wave. After Clear there is none, so any index throws.
    /// </summary>
    public BattleDragonLogs GetDragonLogs(BattleDragonData data, int waveIndex, bool isPlayer) => _waveSummaries[waveIndex].GetDragonLogs(data, isPlayer);

    public void Clear()
    {
        _waveSummaries.Clear();
        _connections.Dispose();
    }

    /// <summary>What nobody did is counted for nobody.</summary>
    private BattleDragonLogs GetDragonLogs(BattleDragonModel? dragon, int waveIndex) =>
        dragon == null ? new BattleDragonLogs() : GetDragonLogs(dragon.Data, waveIndex, dragon.IsPlayer);

    /// <summary>
    /// The switch is used for its side effect and its value is discarded. An attack without a
    /// dragon counts as a miss, and a type not named here counts as neutral.
    /// </summary>
    private static void CountAttack(BattleDragonLogs logs, DamageType type) => _ = type switch
    {
        DamageType.Weak => logs.NbWeakAttacks++,
        DamageType.Strong => logs.NbStrongAttacks++,
        DamageType.Critical => logs.NbCriticalAttacks++,
        DamageType.Missed or DamageType.DragonMissing => logs.NbMissedAttacks++,
        _ => logs.NbNeutralAttacks++,
    };

    /// <summary>
    /// Each event is one heal, whatever its value, and this count is the divisor of the average.
    /// </summary>
    private static void CountHeal(BattleDragonLogs logs, int value) => (logs.TotalHealingDone, logs.NbHeals) = (logs.TotalHealingDone + value, logs.NbHeals + 1);

    private void CountDamage(DamageLogParameters damage)
    {
        var logs = GetDragonLogs(damage.Attacker, damage.WaveIndex);
        // Exactly one of the two totals grows: 80 from an ability adds 80 here and 0 to the basic
        // damage below.
        logs.TotalAbilityDamage += damage.Origin == DamageOrigin.Ability ? damage.Damage : 0;
        logs.TotalBasicDamage += damage.Origin == DamageOrigin.Ability ? 0 : damage.Damage;
    }
}
