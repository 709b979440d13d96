using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>What the views of one dragon hear while the battle is played.</summary>
public sealed class BattleDragonEventBus : EventBus
{
    public readonly BusEvent CounterSpiritGained = new();

    /// <summary>Also tells whether the damage exhausts a dragon of the player.</summary>
    public readonly BusEvent<DamageEvent, bool> DamageReceived = new();
    public readonly BusEvent<DragonBehaviourLogic> EffectAdded = new();
    public readonly BusEvent<IBattleDragon, DragonBehaviourLogic> EffectRemoved = new();

    /// <summary>Something doesn't work on the dragon, or no longer, although its time isn't over.</summary>
    public readonly BusEvent<DragonBehaviourType, EffectLoss> EffectLost = new();

    /// <summary>The health that was offered, and how much of it the dragon had room for.</summary>
    public readonly BusEvent<int, int> HealReceived = new();

    /// <summary>An icon will come or go with a step that has yet to be played.</summary>
    public readonly BusEvent<DragonBehaviourLogic> PrepareEffectAdded = new();
    public readonly BusEvent Revived = new();

    /// <summary>By how much the shield has changed.</summary>
    public readonly BusEvent<int> ShieldReceived = new();
    public readonly BusEvent ShieldBusted = new();
    public readonly BusEvent<int> SpiritChanged = new();
    public readonly BusEvent SpiritSpent = new();

    /// <summary>The server's state has replaced the dragon's.</summary>
    public readonly BusEvent StateForced = new();

    /// <summary>An attack that was launched, and its projectile, which is now in the air.</summary>
    public readonly BusEvent<DragonProjectileData, IProjectileView> ProjectileFired = new();

    // Between the views
    public readonly BusEvent<IBattleDragon> Clicked = new();

    /// <summary>The dragon has been seen to fall.</summary>
    public readonly BusEvent<IBattleDragon> Exhausted = new();
    public readonly BusEvent<IBattleDragon, int> TurnCountdownChanged = new();
    public readonly BusEvent<DamageEvent, Vector3> DisplayDamage = new();
    public readonly BusEvent<int, Vector3> DisplayHeal = new();
    public readonly BusEvent ManaTrailHit = new();

    /// <summary>A gem of its colour flies at somebody.</summary>
    public readonly BusEvent<DamageType> GemFired = new();

    /// <summary>The battle speaks of it.</summary>
    public readonly BusEvent PointedOut = new();

    /// <summary>Its spirit has been seen to become full, or to be so no longer.</summary>
    public readonly BusEvent SpiritMaxed = new();
    public readonly BusEvent SpiritUnmaxed = new();
    public readonly BusEvent AbilityVfxTriggered = new();

    /// <summary>The player has asked for the dragon's ability, or the battle has refused it.</summary>
    public readonly BusEvent<bool> InitiateAbilityCast = new();
}
