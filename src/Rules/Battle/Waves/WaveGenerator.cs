using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>Draws the enemies of one wave and lines them up. The server draws the same, so number and order of the draws are fixed.</summary>
internal sealed class WaveGenerator(BattleContent content, BattleData battle, WaveInfo info, bool isBossWave, int alphaHp, Random rng)
{
    private const int MaxGenerationTries = 100;
    private const float LargestSmallSize = 2f;

    private readonly List<BattleEnemy> _regularPool = battle.Enemies ?? [];
    private readonly List<BattleEnemy> _bossPool = battle.Bosses ?? [];

    public List<BattleDragonData> Dragons { get; } = [];

    /// <summary>Tells whether the enemies fit a formation. The guids are those of the line-ups that earlier waves have used.</summary>
    public bool GenerateDragons(List<string> usedConfigurationGuids)
    {
        var lineUps = GetConfigurationOverrides(usedConfigurationGuids);
        return lineUps.Count > 0 ? GenerateLineUp(lineUps) : GenerateRegular();
    }

    /// <summary>All bosses in the boss wave, then enemies drawn from the pool until the wave is full.</summary>
    private bool GenerateRegular()
    {
        if (isBossWave)
        {
            Dragons.AddRange(_bossPool.Select(Create));
        }

        var bossCount = Dragons.Count;
        for (var attempt = 0; attempt < MaxGenerationTries; attempt++)
        {
            Dragons.RemoveRange(bossCount, Dragons.Count - bossCount);
            while (Dragons.Count < info.EnemyCount && _regularPool.Count > 0)
            {
                Dragons.Add(Create(_regularPool[rng.Next(_regularPool.Count)]));
            }

            if (SetupFormation(isBossWave ? "boss" : "reg"))
            {
                return true;
            }
        }

        SpreadEvenly();
        return false;
    }

    private BattleDragonData Create(BattleEnemy enemy) => BattleWaveData.CreateEnemy(content, enemy, alphaHp);

    /// <summary>Draws one of the formations that the enemies fit.</summary>
    private bool SetupFormation(string formationPrefix)
    {
        using var candidates = ListPool.GetList<BattleFormationData>();
        foreach (var formation in content.Formations)
        {
            if ((formation.Name ?? "").StartsWith(formationPrefix, StringComparison.OrdinalIgnoreCase)
                && DragonsFitInPositions(formation.Positions ?? []))
            {
                candidates.Add(formation);
            }
        }

        if (candidates.Count == 0)
        {
            return false;
        }

        return AssignPositions(rng.RandomElement(candidates).Positions!, places: true);
    }

    private bool DragonsFitInPositions(List<BattlePosition> positions) =>
        positions.Count == Dragons.Count && AssignPositions(positions, places: false);

    /// <summary>Finds for each enemy in turn the first position left of its size.</summary>
    private bool AssignPositions(List<BattlePosition> positions, bool places)
    {
        using var left = positions.ToPooledList();
        foreach (var dragon in Dragons)
        {
            if (TakePosition(left, (int)dragon.AdjustedSize) is not { } position)
            {
                return false;
            }

            if (places)
            {
                Place(dragon, position);
            }
        }

        return true;
    }

    private static BattlePosition? TakePosition(List<BattlePosition> positions, int size)
    {
        foreach (var position in positions)
        {
            if (position.Size == size)
            {
                positions.Remove(position);
                return position;
            }
        }

        return null;
    }

    /// <summary>Enemies without a formation would all stand in the corner, out of reach of most tiles.</summary>
    private void SpreadEvenly()
    {
        var room = BattleSystem.GridWidth / (float)Math.Max(Dragons.Count, 1);
        for (var i = 0; i < Dragons.Count; i++)
        {
            Dragons[i].Column = i * room;
        }
    }

    private static void Place(BattleDragonData dragon, BattlePosition position)
    {
        dragon.Row = position.Row;
        dragon.Column = (float)position.Column;
    }

    /// <summary>The hand-made line-ups for this wave: the one it names, or one of every set made for waves of its shape.</summary>
    private List<BattleConfigurationOverrideData> GetConfigurationOverrides(List<string> usedGuids)
    {
        var battles = content.Game.Battles;
        if (!string.IsNullOrEmpty(info.ConfigurationOverrideId))
        {
            return battles.GetBattleConfigurationOverrideByName(info.ConfigurationOverrideId) is { } named ? [named] : [];
        }

        var lineUps = new List<BattleConfigurationOverrideData>();
        foreach (var set in content.GetLineUpSets(isBossWave, info.EnemyCount, GetWaveSize(), GetBossWaveType()))
        {
            foreach (var used in usedGuids)
            {
                if (set.Count > 1)
                {
                    set.RemoveAll(candidate => candidate.Guid == used);
                }
            }

            var drawn = DrawByWeight(set);
            usedGuids.Add(drawn.Guid ?? "");
            lineUps.Add(drawn);
        }

        return lineUps;
    }

    /// <summary>One of the weighted choices, by one draw; the first one when rounding leaves none.</summary>
    private BattleConfigurationOverrideData DrawByWeight(List<BattleConfigurationOverrideData> candidates)
    {
        var total = 0f;
        foreach (var candidate in candidates)
        {
            total += (float)candidate.Weight;
        }

        var roll = rng.NextDouble() * total;
        foreach (var candidate in candidates)
        {
            if ((float)candidate.Weight > roll)
            {
                return candidate;
            }

            roll -= (float)candidate.Weight;
        }

        return candidates[0];
    }

    private WaveSize GetWaveSize()
    {
        var enemies = isBossWave ? [.. _regularPool, .. _bossPool] : _regularPool;
        var large = enemies.Count(enemy => Create(enemy).AdjustedSize > LargestSmallSize);
        return large == 0 ? WaveSize.Small : large == enemies.Count ? WaveSize.Large : WaveSize.Medium;
    }

    private BossWaveType GetBossWaveType() => isBossWave && _bossPool.Count == 2 ? BossWaveType.Duo : BossWaveType.Single;

    private bool GenerateLineUp(List<BattleConfigurationOverrideData> lineUps)
    {
        for (var attempt = 0; attempt < MaxGenerationTries; attempt++)
        {
            var lineUp = rng.RandomElement(lineUps);
            var positions = content.Game.Battles.GetBattleFormationByName(lineUp.FormationID)?.Positions ?? [];
            var indices = lineUp.EnemyIndices ?? [];
            Dragons.Clear();
            for (var i = 0; i < Math.Min(positions.Count, indices.Count); i++)
            {
                var dragon = Create(FindByIndex(indices[i] - 1));
                Place(dragon, positions[i]);
                Dragons.Add(dragon);
            }

            if (DragonsFitInPositions(positions))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Line-ups count through the regular enemies and on through the bosses; what lies beyond is the first boss.</summary>
    private BattleEnemy FindByIndex(int index)
    {
        if (index < _regularPool.Count)
        {
            return _regularPool[index];
        }

        index -= _regularPool.Count;
        return _bossPool[index < _bossPool.Count ? index : 0];
    }
}
