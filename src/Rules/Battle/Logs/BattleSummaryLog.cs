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
        _waveSummaries = [.. battle.Model.GetAllWaveDatas().Select(wave => new BattleWaveSummary(team, wave.Dragons))];
        _connections.Connect(eventBus.LogBasicAttack, (attacker, _, type, wave) => CountAttack(GetDragonLogs(attacker, wave), type));
        _connections.Connect(eventBus.LogLaunchAbility, (caster, wave) => GetDragonLogs(caster, wave).NbAbilitiesLaunched++);
        _connections.Connect(eventBus.LogDamage, CountDamage);
        _connections.Connect(eventBus.LogHeal, (caster, _, value, wave) => CountHeal(GetDragonLogs(caster, wave), value));
        _connections.Connect(eventBus.LogShieldGiven, (caster, _, value, wave) => GetDragonLogs(caster, wave).TotalShieldGiven += value);
        _connections.Connect(eventBus.LogExhaust, (dragon, wave) => GetDragonLogs(dragon, wave).NbTimesDefeated++);
        _connections.Connect(eventBus.LogRevive, (caster, _, wave) => GetDragonLogs(caster, wave).NbDragonsRevitalized++);
    }

    public IReadOnlyList<BattleWaveSummary> Summaries => _waveSummaries;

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

    public void Clear()
    {
        _waveSummaries.Clear();
        _connections.Dispose();
    }

    /// <summary>What nobody did, or an enemy of an earlier wave, is counted for nobody.</summary>
    private BattleDragonLogs GetDragonLogs(BattleDragonModel? dragon, int waveIndex) =>
        (dragon == null ? null : _waveSummaries[waveIndex].GetDragonLogs(dragon.Data, dragon.IsPlayer)) ?? new BattleDragonLogs("");

    private static void CountAttack(BattleDragonLogs logs, DamageType type) => _ = type switch
    {
        DamageType.Weak => logs.NbWeakAttacks++,
        DamageType.Strong => logs.NbStrongAttacks++,
        DamageType.Critical => logs.NbCriticalAttacks++,
        DamageType.Missed or DamageType.DragonMissing => logs.NbMissedAttacks++,
        _ => logs.NbNeutralAttacks++,
    };

    private static void CountHeal(BattleDragonLogs logs, int value) => (logs.TotalHealingDone, logs.NbHeals) = (logs.TotalHealingDone + value, logs.NbHeals + 1);

    private void CountDamage(DamageLogParameters damage)
    {
        var logs = GetDragonLogs(damage.Attacker, damage.WaveIndex);
        logs.TotalAbilityDamage += damage.Origin == DamageOrigin.Ability ? damage.Damage : 0;
        logs.TotalBasicDamage += damage.Origin == DamageOrigin.Ability ? 0 : damage.Damage;
    }
}

/// <summary>The counts of both sides in one wave.</summary>
public sealed class BattleWaveSummary(List<BattleDragonData> allies, List<BattleDragonData> enemies)
{
    public List<BattleDragonLogs> AlliesStats { get; } = allies.ConvertAll(static dragon => new BattleDragonLogs(dragon.DragonId));

    public List<BattleDragonLogs> EnemiesStats { get; } = enemies.ConvertAll(static dragon => new BattleDragonLogs(dragon.DragonId));

    public BattleDragonLogs? GetDragonLogs(BattleDragonData dragon, bool isPlayer) =>
        isPlayer ? AlliesStats.ElementAtOrDefault(allies.IndexOf(dragon)) : EnemiesStats.ElementAtOrDefault(enemies.IndexOf(dragon));

    public void AppendLogs(StringBuilder builder)
    {
        AppendSide(builder, "ENEMIES", EnemiesStats);
        AppendSide(builder, "ALLIES", AlliesStats);
    }

    private static void AppendSide(StringBuilder builder, string name, List<BattleDragonLogs> dragons)
    {
        builder.Append('-', 15).Append($"\n{name}\n").Append('-', 15).Append('\n');
        foreach (var (title, value) in BattleDragonLogs.Rows)
        {
            BattleLogsUtils.AppendTextLogForProperty(builder, title, value, dragons);
        }

        builder.Append('\n');
    }
}
