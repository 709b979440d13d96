using Kelvar.Battle;

namespace Kelvar;

/// <summary>The art that the displays of a battle have for a dragon. The player's have no health bar besides their card.</summary>
public sealed record BattleDragonVisualData(DragonsCardAssets? DragonsCard, BattleVfxAssets? HealthBarVfx = null)
{
    private const string AlphaHealthBar = "healthBarAlpha";
    private const string BossHealthBar = "healthBarBoss";

    /// <summary>Two leaders who stand as close as their followers have no room for a wider bar.</summary>
    private const float WidthOfFollowers = 3;

    public static BattleDragonVisualData CreateForEnemy(BattleDragonModel enemy, bool isAlone)
    {
        var healthBar = enemy.IsAlpha && isAlone ? AssetDatabase.GetBattleVfx(AlphaHealthBar)
            : enemy.IsAlpha || enemy.Type.IsBossCharacter() && enemy.Size > WidthOfFollowers ? AssetDatabase.GetBattleVfx(BossHealthBar)
            : AssetDatabase.GetHealthBarVfx((int)enemy.Size, isAlpha: false);
        return new BattleDragonVisualData(AssetDatabase.GetDragonsCardAssets(enemy.ElementColor), healthBar);
    }
}
