/*
 * Builds a wave from prepared line-ups instead of random enemies. GetConfigurationOverrides
 * collects the line-ups that apply, and an empty result sends GenerateDragons to GenerateRegular.
 * Otherwise GenerateLineUp draws one, turns its numbers into enemies through FindByIndex and keeps
 * them if their sizes suit the formation. The list of used guids is shared with the caller and
 * grows here, which is how later waves avoid repeats.
 */
using Kelvar.Data;

namespace Kelvar.Battle;

/// <content>Waves whose enemies and places were chosen by hand.</content>
internal sealed partial class WaveGenerator
{
    /// <summary>The hand-made line-ups for this wave: the one it names, or one of every set made for waves of its shape.</summary>
    private List<BattleConfigurationOverrideData> GetConfigurationOverrides(List<string> usedGuids)
    {
        var battles = content.Game.Battles;
        if (!string.IsNullOrEmpty(info.ConfigurationOverrideId))
        {
            // A named line-up costs no draw and isn't recorded as used; an unknown name gives an
            // empty list.
            return battles.GetBattleConfigurationOverrideByName(info.ConfigurationOverrideId) is { } named ? [named] : [];
        }

        var lineUps = new List<BattleConfigurationOverrideData>();
        foreach (var set in content.GetLineUpSets(isBossWave, info.EnemyCount, GetWaveSize(), GetBossWaveType()))
        {
            foreach (var used in usedGuids)
            {
                // The last line-up of a set stays even if it was used, so repeats are possible
                // once the others are gone.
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

        // With weights 1 and 3 and a draw of 0.5, the roll is 2: the first weight doesn't exceed
        // it, 1 is subtracted, and 3 exceeds the remaining 1, so the second is chosen.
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

    /// <summary>
    /// Judges the whole pools, as no enemy of the wave is chosen yet. If 3 of 5 exceed the limit
    /// the wave is Medium; an empty pool counts as Small.
    /// </summary>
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
            // Draws even when there is a single line-up, and again on each retry, which moves the
            // random sequence on.
            var lineUp = rng.RandomElement(lineUps);
            var positions = content.Game.Battles.GetBattleFormationByName(lineUp.FormationID)?.Positions ?? [];
            var indices = lineUp.EnemyIndices ?? [];
            Dragons.Clear();
            // Surplus indices are ignored, while too few leave positions empty and fail the check
            // below.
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

        // With 3 regular enemies and 2 bosses, entry 5 arrives as index 4 and becomes 1, the
        // second boss; entry 6 becomes 2 and falls back to the first.
        index -= _regularPool.Count;
        return _bossPool[index < _bossPool.Count ? index : 0];
    }
}
