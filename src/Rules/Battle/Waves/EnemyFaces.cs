using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>Whom a battle shows beside its leader before it begins.</summary>
public static class EnemyFaces
{
    /// <summary>
    /// Only who does come. Whoever casts is first, since people warn of him, and nobody is shown twice: who looks like the leader comes last.
    /// </summary>
    public static IEnumerable<BattleEnemy> GetFacesBesideLeader(this BattleDatabase battles, BattleData battle)
    {
        var leader = battle.Bosses?.FirstOrDefault()?.EnemyGuid;
        var lineUps = (battle.Waves ?? []).ConvertAll(wave => battles.GetBattleConfigurationOverrideByName(wave.ConfigurationOverrideId)?.EnemyIndices);
        return (battle.Enemies ?? [])
            .Where((_, index) => lineUps.Exists(places => places?.Contains(index + 1) != false))
            .OrderBy(enemy => enemy.EnemyGuid == leader)
            .ThenByDescending(static enemy => enemy.Type.CanUseAbility())
            .DistinctBy(static enemy => enemy.EnemyGuid);
    }
}
