namespace Kelvar.Battle;

/// <summary>The actor of a dragon in the battle scene.</summary>
public interface IBattleDragon
{
    BattleDragonModel Model { get; }

    BattleDragonEventBus EventBus { get; }

    /// <summary>Shows the scene object again after the dragon was exhausted.</summary>
    void Activate();

    void OnCountdownChanged(int countdown);

    /// <summary>Plays the attack. The dragon's bus tells when its projectile is in the air.</summary>
    void LaunchAttack(DragonProjectileData data);

    void PlayDamageAnimation(int damage, DamageType type);

    void PlayIdleAnimation();

    void PlaySpecialAttackAnimation();

    void PlayStunAnimation();

    void TriggerExhaustAnimation();
}
