using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>Brings the enemies into the battle, keeps the lists of those that fight, and knows when the battle is won.</summary>
public abstract class BattleSpawnModule(BattleManager battle)
{
    protected BattleManager Battle => battle;

    protected BattleSystem Rules => battle.BattleSystem;

    public abstract BattleAction CreateInitialWave();

    /// <summary>Brings a new wave, reinforcements or the victory, which ends the turn. Nothing changes while the enemies hold out.</summary>
    public abstract BattleAction? CheckActiveEnemies(out bool hasChanged, out bool breaksFlow);

    public abstract bool HasEnemiesLeft();

    /// <summary>How many enemies can be revived.</summary>
    public abstract int GetAvailableSpotsCount();

    protected BattleAction Win()
    {
        var alphaDamage = Rules.AlphaCurrentDamageDealt;
        battle.InstanceData.End(isVictory: true, alphaDamage);
        return new TeamDefeatedBattleAction(isVictory: true, alphaDamage);
    }
}
