using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>How well each colour does against all that comes in a battle, with what it deals and with what it takes. The leader is but one of them, and the last.</summary>
internal sealed class EnemyColors
{
    /// <summary>How much more a dragon's power counts against enemies that are all weak against it. Many teams have won as often as if they had that much more.</summary>
    private const float WorthOfAdvantage = 0.4f;

    private readonly List<(DragonClass Color, float Health)> _enemies;
    private readonly Dictionary<DragonClass, float> _advantages;

    private EnemyColors(BattleContent content, BattleData battle)
    {
        _enemies = [.. CountEnemies(battle).Select(enemy => (content.GetDragon(enemy.Settings.EnemyGuid).ClassType, enemy.Times * Math.Max(BattleWaveData.CreateEnemy(content, enemy.Settings).AdjustedHp, 1)))];
        _advantages = BattleUtil.ClassToElementReference.ToDictionary(static color => color.Key, color => Weigh(color.Value));
    }

    /// <returns>None where the enemies aren't known before.</returns>
    public static EnemyColors? Of(BattleModel battle) =>
        !battle.SetupInfo.Type.IsPvpBattleType() && battle.Data.RawData is { } data ? new(battle.Content, data) : null;

    /// <returns>From -1, when it is weak against all of them, to 1, when it is strong against all. Those who are strong against each other gain nothing.</returns>
    public float GetAdvantage(DragonClass color) => _advantages[color];

    /// <returns>By what the power of a dragon of that colour has to be multiplied to tell what it does in this battle.</returns>
    public float GetWorth(DragonClass color) => 1 + (GetAdvantage(color) * WorthOfAdvantage);

    /// <returns>Most of the enemies, when they and the colour are strong against each other.</returns>
    public DragonClass? FindRival(DragonClass color)
    {
        var rival = BattleUtil.DragonClassWeaknesses[color];
        return BattleUtil.IsStrongAgainstItsWeakness(color) && _enemies.Sum(enemy => enemy.Color == rival ? enemy.Health : -enemy.Health) > 0 ? rival : null;
    }

    private float Weigh(TileColor gem) =>
        _enemies.Sum(enemy => enemy.Health * Weigh(gem, BattleUtil.ClassToElementReference[enemy.Color])) / Math.Max(_enemies.Sum(static enemy => enemy.Health), 1);

    private static float Weigh(TileColor own, TileColor enemy) => (Compare(own, enemy) - Compare(enemy, own)) / 2f;

    private static int Compare(TileColor striker, TileColor target) =>
        BattleUtil.SpecializationStrengths[striker] == target ? 1
        : BattleUtil.SpecializationWeaknesses[striker] == target ? -1
        : 0;

    /// <summary>How often each will come, on average where that is drawn.</summary>
    private static IEnumerable<(BattleEnemy Settings, float Times)> CountEnemies(BattleData battle)
    {
        var (others, leaders, waves) = (battle.Enemies ?? [], battle.Bosses ?? [], battle.Waves is { Count: > 0 } known ? known : [new WaveInfo()]);
        foreach (var wave in waves)
        {
            if (BattleDatabase.Get().GetBattleConfigurationOverrideByName(wave.ConfigurationOverrideId)?.EnemyIndices is { Count: > 0 } places)
            {
                foreach (var place in places)
                {
                    yield return (others.Concat(leaders).ElementAtOrDefault(place - 1) ?? leaders[0], 1);
                }

                continue;
            }

            var coming = wave == waves[^1] ? leaders : [];
            foreach (var leader in coming)
            {
                yield return (leader, 1);
            }

            var drawn = Math.Max(wave.EnemyCount - coming.Count, 0);
            foreach (var other in others.Where(_ => drawn > 0))
            {
                yield return (other, drawn / (float)others.Count);
            }
        }
    }
}
