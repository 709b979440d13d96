/*
 * Finds battles, formations, line-ups and team restrictions by entity name, by a pattern, or by
 * the shape of a wave. It keeps no index of its own: the pattern search and the line-up search
 * walk the loaded content on every call.
 */
using System.Text.RegularExpressions;

namespace Kelvar.Data;

/// <summary>The battles, and how enemies line up for them.</summary>
[EcsDatabase("Battle", "BIN_BATTLES")]
public sealed class BattleDatabase : EcsDatabase<BattleDatabase>
{
    /// <summary>
    /// Limits the match against one name, not the whole search; a match that takes longer throws
    /// RegexMatchTimeoutException.
    /// </summary>
    private static readonly TimeSpan LongestSearch = TimeSpan.FromSeconds(1);

    public BattleData? GetBattleById(string? id) => FindByName<BattleData>(id);

    /// <summary>The battle of a node of the map.</summary>
    public BattleData? GetBattleByNodeIdAndMode(string? nodeId, ExplorationMode mode) =>
        GetBattleById(nodeId + ExplorationDatabase.GetSuffix(mode));

    /// <summary>
    /// The pattern may match anywhere in a name and heeds case: "node_1" also finds "node_12"
    /// unless it is anchored. Entities without a battle are left out.
    /// </summary>
    public List<BattleData> GetBattlesMatchingRegex(string regexString)
    {
        var expression = new Regex(regexString, RegexOptions.None, LongestSearch);
        return
        [
            .. (Entities ?? []).Where(entity => expression.IsMatch(entity.Name ?? ""))
                .Select(entity => entity.GetComponent<BattleData>())
                .OfType<BattleData>(),
        ];
    }

    public BattleFormationData? GetBattleFormationByName(string? formationId) => FindByName<BattleFormationData>(formationId);

    public List<BattleFormationData> GetBattleFormations() => [.. FirstOfEach<BattleFormationData>()];

    public BattleConfigurationOverrideData? GetBattleConfigurationOverrideByName(string? overrideId) =>
        FindByName<BattleConfigurationOverrideData>(overrideId);

    /// <summary>The hand-made line-ups for a wave of this shape; null when there are none.</summary>
    public List<BattleConfigurationOverrideSetData>? CollectBattleConfigurationOverrideSets(
        bool isBossWave, int nbEnemies, WaveSize waveSize, BossWaveType bossWaveType)
    {
        // All four values must be equal; there is no fallback to a line-up for a similar wave.
        var sets = FirstOfEach<BattleConfigurationOverrideSetData>()
            .Where(set => set.IsBoss == isBossWave && set.NbEnemies == nbEnemies
                && set.WaveSize == waveSize && set.BossWaveType == bossWaveType)
            .ToList();
        return sets.Count > 0 ? sets : null;
    }

    public TeamRestrictionData? GetTeamRestrictionDataByName(string? teamRestrictionName) => FindByName<TeamRestrictionData>(teamRestrictionName);
}
