using Kelvar.Core;

namespace Kelvar.Battle;

/// <summary>What the views of one dragon hear while the battle is played.</summary>
public sealed class BattleDragonEventBus : EventBus
{
    public readonly BusEvent AbilityActivated = new();
    public readonly BusEvent CounterSpiritGained = new();

    /// <summary>Also tells whether the damage exhausts a dragon of the player.</summary>
    public readonly BusEvent<DamageEvent, bool> DamageReceived = new();
    public readonly BusEvent<DragonBehaviourLogic> EffectAdded = new();
    public readonly BusEvent<DragonBehaviourLogic> EffectRemoved = new();
    public readonly BusEvent<int> HealReceived = new();

    /// <summary>An icon will come or go with a step that has yet to be played.</summary>
    public readonly BusEvent<DragonBehaviourLogic> PrepareEffectAdded = new();
    public readonly BusEvent<DragonBehaviourLogic> PrepareEffectRemoved = new();
    public readonly BusEvent<IProjectileView> ProjectileFired = new();
    public readonly BusEvent Revived = new();
    public readonly BusEvent<int> ShieldReceived = new();
    public readonly BusEvent ShieldBusted = new();
    public readonly BusEvent<bool> ShowTauntVfx = new();
    public readonly BusEvent<int> SpiritChanged = new();
    public readonly BusEvent SpiritMaxed = new();
    public readonly BusEvent SpiritSpent = new();
    public readonly BusEvent SpiritUnmaxed = new();

    /// <summary>The server's state has replaced the dragon's.</summary>
    public readonly BusEvent StateForced = new();
}
