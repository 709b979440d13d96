using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>The enemies of one wave.</summary>
public sealed class BattleWaveData(List<BattleDragonData> dragons)
{
    public List<BattleDragonData> Dragons => dragons;

    /// <summary>An enemy as its level makes it: how far trained it is, and how well it knows its ability.</summary>
    public static BattleDragonData CreateEnemy(BattleContent content, BattleEnemy settings, int alphaHp = 0)
    {
        var kind = content.GetDragon(settings.EnemyGuid);
        return new BattleDragonData(
            kind, settings.Level, GetTier(content, kind, settings.Level), GetAbilityRank(content, settings), settings.Type)
        {
            BossAdjustment = FindAdjustment(content, settings.AdjustmentId),
            AlphaHp = kind.Species.IsAlphaSpecies() ? alphaHp : 0,
        };
    }

    public static BattleDragonData CreatePvpEnemy(BattleContent content, BattlePvpEnemy settings)
    {
        var kind = content.GetDragon(settings.DragonId);
        return new BattleDragonData(
            kind, settings.Level, GetTier(content, kind, settings.Level), settings.AbilityLevel, CharacterType.Pvp)
        {
            BossAdjustment = FindAdjustment(content, settings.AdjustmentId),
        };
    }

    public static BattleDragonData CreateTestEnemy(BattleContent content, TestBattleEnemy settings)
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

    private static int GetTier(BattleContent content, DragonData kind, int level)
    {
        var tier = 1;
        while (tier < kind.MaxTier && level > content.Game.GetTrainLevel(tier + 1))
        {
            tier++;
        }

        return tier;
    }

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
}
