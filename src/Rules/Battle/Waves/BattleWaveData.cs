using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>
/// One wave: its enemies, and how they are drawn and lined up. The server draws the same, so number and order of the draws are fixed.
/// </summary>
/// <param name="alphaHp">The health of an alpha whose battles share it; 0 takes the health of its kind.</param>
public sealed class BattleWaveData(BattleContent content, WaveInfo info, int alphaHp = 0)
{
    private const int MaxGenerationTries = 100;
    private const float LargestSmallSize = 2f;

    public List<BattleDragonData> Dragons { get; } = [];

    /// <summary>Draws the enemies and tells whether they fit a formation.</summary>
    /// <param name="usedConfigurationGuids">The line-ups that earlier waves have used.</param>
    public bool GenerateDragons(
        List<BattleEnemy> regularEnemyPool, List<BattleEnemy> bossesPool, bool isBossWave, List<string> usedConfigurationGuids, Random rng)
    {
        var lineUps = GetConfigurationOverride(regularEnemyPool, bossesPool, isBossWave, usedConfigurationGuids, rng);
        return lineUps.Count > 0
            ? GenerateDragonsInternal_Override(lineUps, regularEnemyPool, bossesPool, rng)
            : GenerateDragonsInternal_Regular(regularEnemyPool, bossesPool, isBossWave, rng);
    }

    /// <summary>The whole team of the opponent. Nothing is drawn.</summary>
    public void GeneratePvpDragons(List<BattlePvpEnemy> enemies) => Dragons.AddRange(enemies.Select(enemy => CreatePvpEnemy(content, enemy)));

    public void GenerateTestDragons(List<TestBattleEnemy> enemies, List<BattlePosition> positions)
    {
        foreach (var (index, enemy) in enemies.Index())
        {
            var dragon = CreateTestEnemy(content, enemy);
            Dragons.Add(dragon);
            if (index < positions.Count)
            {
                Place(dragon, positions[index]);
            }
        }
    }

    /// <summary>An enemy as its level makes it: how far trained it is, and how well it knows its ability.</summary>
    public static BattleDragonData CreateEnemy(BattleContent content, BattleEnemy settings, int alphaHp = 0)
    {
        var kind = content.GetDragon(settings.EnemyGuid);
        return new BattleDragonData(
            kind, settings.Level, content.Game.GetTierForLevel(kind, settings.Level), GetAbilityRank(content, settings), settings.Type)
        {
            BossAdjustment = FindAdjustment(content, settings.AdjustmentId),
            AlphaHp = kind.Species.IsAlphaSpecies() ? alphaHp : 0,
        };
    }

    public static BattleDragonData CreatePvpEnemy(BattleContent content, BattlePvpEnemy settings)
    {
        var kind = content.GetDragon(settings.DragonId);
        return new BattleDragonData(
            kind, settings.Level, content.Game.GetTierForLevel(kind, settings.Level), settings.AbilityLevel, CharacterType.Pvp)
        {
            BossAdjustment = FindAdjustment(content, settings.AdjustmentId),
        };
    }

    private static BattleDragonData CreateTestEnemy(BattleContent content, TestBattleEnemy settings)
    {
        var dragon = settings.Dragon ?? new TestDragon();
        return new BattleDragonData(
            content.GetDragon(dragon.Id), dragon.Level, dragon.Tier, dragon.AbilityRank, settings.Type, dragon.InitialDamage)
        {
            BossAdjustment = FindAdjustment(content, settings.AdjustmentId),
        };
    }

    private static BossAdjustmentData? FindAdjustment(BattleContent content, string? id) =>
        string.IsNullOrEmpty(id) ? null : content.Game.BossAdjustments.GetAdjustment(id);

    private static int GetAbilityRank(BattleContent content, BattleEnemy settings)
    {
        if (!settings.Type.CanUseAbility())
        {
            return 0;
        }

        var rank = 1;
        while (settings.Level >= content.GetAbilityLevelThreshold(rank + 1))
        {
            rank++;
        }

        return rank;
    }

    private BattleDragonData Create(BattleEnemy enemy) => CreateEnemy(content, enemy, alphaHp);

    private static void Place(BattleDragonData dragon, BattlePosition position)
    {
        dragon.Row = position.Row;
        dragon.Column = (float)position.Column;
    }

    /// <summary>All bosses in the boss wave, then enemies drawn from the pool until the wave is full.</summary>
    private bool GenerateDragonsInternal_Regular(List<BattleEnemy> regularPool, List<BattleEnemy> bossPool, bool isBossWave, Random rng)
    {
        if (isBossWave)
        {
            Dragons.AddRange(bossPool.Select(Create));
        }

        var bossCount = Dragons.Count;
        for (var attempt = 0; attempt < MaxGenerationTries; attempt++)
        {
            Dragons.RemoveRange(bossCount, Dragons.Count - bossCount);
            while (Dragons.Count < info.EnemyCount && regularPool.Count > 0)
            {
                Dragons.Add(Create(regularPool[rng.Next(regularPool.Count)]));
            }

            if (SetupFormation(isBossWave, rng))
            {
                return true;
            }
        }

        SpreadEvenly();
        return false;
    }

    /// <summary>Draws one of the line-ups until its enemies fit its formation.</summary>
    private bool GenerateDragonsInternal_Override(
        List<BattleConfigurationOverrideData> lineUps, List<BattleEnemy> regularPool, List<BattleEnemy> bossPool, Random rng)
    {
        for (var attempt = 0; attempt < MaxGenerationTries; attempt++)
        {
            var lineUp = rng.RandomElement(lineUps);
            var positions = content.Game.Battles.GetBattleFormationByName(lineUp.FormationID)?.Positions ?? [];
            var indices = lineUp.EnemyIndices ?? [];
            Dragons.Clear();
            for (var i = 0; i < Math.Min(positions.Count, indices.Count); i++)
            {
                var dragon = Create(FindByIndex(regularPool, bossPool, indices[i] - 1));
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
    private static BattleEnemy FindByIndex(List<BattleEnemy> regularPool, List<BattleEnemy> bossPool, int index)
    {
        if (index < regularPool.Count)
        {
            return regularPool[index];
        }

        index -= regularPool.Count;
        return bossPool[index < bossPool.Count ? index : 0];
    }

    /// <summary>The hand-made line-ups for this wave: the one it names, or one of every set made for waves of its shape.</summary>
    private List<BattleConfigurationOverrideData> GetConfigurationOverride(
        List<BattleEnemy> regularPool, List<BattleEnemy> bossPool, bool isBossWave, List<string> usedGuids, Random rng)
    {
        if (!string.IsNullOrEmpty(info.ConfigurationOverrideId))
        {
            return content.Game.Battles.GetBattleConfigurationOverrideByName(info.ConfigurationOverrideId) is { } named ? [named] : [];
        }

        var waveSize = GetWaveSize(isBossWave ? [.. regularPool, .. bossPool] : regularPool);
        var bossWaveType = isBossWave && bossPool.Count == 2 ? BossWaveType.Duo : BossWaveType.Single;
        var lineUps = new List<BattleConfigurationOverrideData>();
        foreach (var set in content.GetLineUpSets(isBossWave, info.EnemyCount, waveSize, bossWaveType))
        {
            foreach (var used in usedGuids)
            {
                if (set.Count > 1)
                {
                    set.RemoveAll(candidate => candidate.Guid == used);
                }
            }

            var drawn = WeightedRandom(set, rng);
            usedGuids.Add(drawn.Guid ?? "");
            lineUps.Add(drawn);
        }

        return lineUps;
    }

    private WaveSize GetWaveSize(List<BattleEnemy> enemies)
    {
        var large = enemies.Count(enemy => Create(enemy).AdjustedSize > LargestSmallSize);
        return large == 0 ? WaveSize.Small : large == enemies.Count ? WaveSize.Large : WaveSize.Medium;
    }

    /// <summary>One of the weighted choices, by one draw; the first one when rounding leaves none.</summary>
    private static BattleConfigurationOverrideData WeightedRandom(List<BattleConfigurationOverrideData> items, Random rng)
    {
        var total = 0f;
        foreach (var item in items)
        {
            total += (float)item.Weight;
        }

        var roll = rng.NextDouble() * total;
        foreach (var item in items)
        {
            if ((float)item.Weight > roll)
            {
                return item;
            }

            roll -= (float)item.Weight;
        }

        return items[0];
    }

    /// <summary>Lines the enemies up in one of the formations that they fit.</summary>
    private bool SetupFormation(bool isBossWave, Random rng)
    {
        using var formations = CalculatePossibleFormations(isBossWave);
        if (formations.Count == 0)
        {
            return false;
        }

        AssignPositionsToDragons(rng.RandomElement(formations).Positions!);
        return true;
    }

    private ListPool.List<BattleFormationData> CalculatePossibleFormations(bool isBossWave)
    {
        var formations = ListPool.GetList<BattleFormationData>();
        foreach (var formation in content.Formations)
        {
            if (formation.IsFor(isBossWave) && DragonsFitInPositions(formation.Positions ?? []))
            {
                formations.Add(formation);
            }
        }

        return formations;
    }

    private bool DragonsFitInPositions(List<BattlePosition> positions) => BattleFormationData.Fits(positions, Dragons, SizeOf);

    private static int SizeOf(BattleDragonData dragon) => (int)dragon.AdjustedSize;

    private void AssignPositionsToDragons(List<BattlePosition> positions)
    {
        using var left = positions.ToPooledList();
        foreach (var dragon in Dragons)
        {
            Place(dragon, GetAndRemovePositionForDragon(dragon, left)!);
        }
    }

    /// <summary>The first position left of its size.</summary>
    private static BattlePosition? GetAndRemovePositionForDragon(BattleDragonData dragon, List<BattlePosition> positions)
    {
        var size = SizeOf(dragon);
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
}
