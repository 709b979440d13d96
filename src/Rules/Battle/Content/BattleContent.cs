using System.Collections.Concurrent;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.Battle;

/// <summary>
/// The game's content as battles read it, worked out once and never changed: any number of battles share it, on any thread.
/// </summary>
public sealed class BattleContent
{
    private readonly ConcurrentDictionary<(string AbilityId, int Stars), AbilityContent> _abilities = new();
    private readonly Dictionary<string, DragonData> _dragons;
    private readonly int[] _abilityLevelThresholds;
    private readonly List<BattleConfigurationOverrideSetData> _lineUpSets;

    public BattleContent(GameContent game)
    {
        Game = game;
        BattleConfig = game.Options.BattleConfig ?? new BattleConfig();
        AlphaConfig = game.Options.AlphaConfig ?? new AlphaConfig();
        ArenaConfig = game.Options.ArenaConfig ?? new ArenaConfig();
        PlayerCounterAttack = (float)game.Tables.GetValue(TablesDatabase.PlayerCounterAttack);
        EnemyCounterAttack = (float)game.Tables.GetValue(TablesDatabase.EnemyCounterAttack);
        Formations = [.. game.Battles.GetBattleFormations().OrderBy(formation => formation.Guid, StringComparer.Ordinal)];
        _dragons = game.Dragons.GetTable<DragonData>().ToDictionary(dragon => dragon.Id ?? "");
        _lineUpSets = game.Battles.GetTable<BattleConfigurationOverrideSetData>();
        _abilityLevelThresholds = [.. Enumerable.Range(0, BattleDragonData.MaxAbilityLevel).Select(ReadAbilityLevelThreshold)];
    }

    public GameContent Game { get; }

    public BattleConfig BattleConfig { get; }

    public AlphaConfig AlphaConfig { get; }

    public ArenaConfig ArenaConfig { get; }

    /// <summary>How strong counter-attacks are, on the player's side and on the other.</summary>
    public float PlayerCounterAttack { get; }

    public float EnemyCounterAttack { get; }

    /// <summary>Sorted by guid: line-ups are drawn from them by position.</summary>
    public IReadOnlyList<BattleFormationData> Formations { get; }

    /// <summary>Any kind of dragon: many enemies are not released to players.</summary>
    public DragonData GetDragon(string? id) => id is not null && _dragons.TryGetValue(id, out var dragon)
        ? dragon
        : throw new InvalidDataException($"A battle asks for the dragon \"{id}\", which the content does not have.");

    /// <summary>The hand-made line-ups for waves of this shape, one list for each set, sorted by guid.</summary>
    public IEnumerable<List<BattleConfigurationOverrideData>> GetLineUpSets(
        bool isBossWave, int enemyCount, WaveSize waveSize, BossWaveType bossWaveType) =>
        _lineUpSets
            .Where(set => set.IsBoss == isBossWave && set.NbEnemies == enemyCount
                && set.WaveSize == waveSize && set.BossWaveType == bossWaveType)
            .Select(set => (set.OverrideIds ?? [])
                .Select(Game.Battles.GetBattleConfigurationOverrideByName)
                .OfType<BattleConfigurationOverrideData>()
                .OrderBy(lineUp => lineUp.Guid, StringComparer.Ordinal)
                .ToList())
            .Where(lineUps => lineUps.Count > 0);

    /// <summary>An ability as dragons of that many stars cast it.</summary>
    public AbilityContent GetAbility(string? abilityId, int stars) =>
        _abilities.GetOrAdd((abilityId ?? "", Math.Max(stars, 1)), key => new AbilityContent(this, key.AbilityId, key.Stars));

    /// <summary>The level from which on an enemy has the ability rank; out of reach for ranks that enemies never have.</summary>
    public int GetAbilityLevelThreshold(int abilityLevel) =>
        abilityLevel < _abilityLevelThresholds.Length ? _abilityLevelThresholds[abilityLevel] : int.MaxValue;

    /// <summary>The value of a curve for a caster of that many stars; null without the curve.</summary>
    internal double? ReadStarCurve(string? curveId, int stars) =>
        Game.Curves.GetDoubleCurveById(curveId) is { } curve ? curve.Nearest(stars - 1) : null;

    private int ReadAbilityLevelThreshold(int abilityLevel) =>
        Game.Tables.GetTableById<DoubleTableData>($"abilityLevel_{abilityLevel}") is { } table
            ? (int)Math.Floor(table["dragonLevel_AI"])
            : int.MaxValue;
}
