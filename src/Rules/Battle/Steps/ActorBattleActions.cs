using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>A step that shows a change on a dragon's actor and is done at once. Without an actor there is nothing to show.</summary>
public abstract class ActorBattleAction(BattleDragonModel dragon) : BattleAction
{
    protected BattleDragonModel Dragon => dragon;

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (dragon.DragonInstance is { } actor)
        {
            Show(actor, stage);
        }
    }

    protected abstract void Show(IBattleDragon actor, IBattleStage stage);
}

/// <summary>Adds a status icon.</summary>
public sealed class AddEffectIconBattleAction : ActorBattleAction
{
    private readonly DragonBehaviourLogic _behaviour;

    public AddEffectIconBattleAction(BattleDragonModel dragon, DragonBehaviourLogic behaviour)
        : base(dragon)
    {
        _behaviour = behaviour;
        dragon.DragonInstance?.EventBus.PrepareEffectAdded.Invoke(behaviour);
    }

    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.EventBus.EffectAdded.Invoke(_behaviour);
}

/// <summary>Takes a status icon away.</summary>
public sealed class RemoveEffectIconBattleAction(BattleDragonModel dragon, DragonBehaviourLogic behaviour) : ActorBattleAction(dragon)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.EventBus.EffectRemoved.Invoke(actor, behaviour);
}

/// <summary>Tells why something works on a dragon no longer, or never did.</summary>
public sealed class LoseEffectBattleAction(BattleDragonModel dragon, DragonBehaviourType type, EffectLoss reason) : ActorBattleAction(dragon)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.EventBus.EffectLost.Invoke(type, reason);
}

/// <summary>Shows the turns left before an enemy attacks.</summary>
public sealed class ChangeCountdownBattleAction(BattleDragonModel dragon, int countdown) : ActorBattleAction(dragon)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.OnCountdownChanged(countdown);
}

/// <summary>Announces a special attack.</summary>
public sealed class DragonSpecialAttackBattleAction(BattleDragonModel caster) : ActorBattleAction(caster)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.PlaySpecialAttackAnimation();
}

/// <summary>Shows that a dragon gained spirit from its opponents' surplus.</summary>
public sealed class PlayCounterSpiritBattleAction(BattleDragonModel dragon) : ActorBattleAction(dragon)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.EventBus.CounterSpiritGained.Invoke();
}

/// <summary>Shows a hit.</summary>
public sealed class ReceiveDamageBattleAction(BattleDragonModel dragon, DamageEvent damageEvent) : ActorBattleAction(dragon)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage)
    {
        actor.PlayDamageAnimation(damageEvent.Damage, damageEvent.Type);
        actor.EventBus.DamageReceived.Invoke(damageEvent, damageEvent.Lethal && Dragon.IsPlayer);
        if (!damageEvent.Lethal)
        {
            return;
        }

        actor.TriggerExhaustAnimation();
        if (!Dragon.IsPlayer)
        {
            stage.EventBus.EnemyExhausted.Invoke();
        }
    }
}

/// <summary>Shows the health that was offered, whatever was missing.</summary>
public sealed class ReceiveHealBattleAction(BattleDragonModel recipient, int value, int gained) : ActorBattleAction(recipient)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.EventBus.HealReceived.Invoke(value, gained);
}

/// <summary>Shows a shield that has taken the place of the one there was.</summary>
public sealed class ReceiveShieldBattleAction(BattleDragonModel receiver, int shieldDiff) : ActorBattleAction(receiver)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.EventBus.ShieldReceived.Invoke(shieldDiff);
}

/// <summary>Brings a fallen dragon back on the scene.</summary>
public sealed class ReviveDragonBattleAction(BattleDragonModel dragon, int stamina) : ActorBattleAction(dragon)
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (!Dragon.IsPlayer)
        {
            stage.EventBus.EnemyRevived.Invoke();
        }
    }

    protected override void Show(IBattleDragon actor, IBattleStage stage)
    {
        // In the arena it joins the reserve, and comes back with a new actor.
        if (!Dragon.IsPlayer && Dragon.Battle.Type.IsPvpBattleType())
        {
            return;
        }

        actor.Activate();
        actor.EventBus.Revived.Invoke();
        actor.EventBus.HealReceived.Invoke(stamina, stamina);
    }
}

/// <summary>Shows a shield that was broken.</summary>
public sealed class ShieldBustBattleAction(BattleDragonModel busted) : ActorBattleAction(busted)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.EventBus.ShieldBusted.Invoke();
}

/// <summary>Shows that a dragon has paid for its ability.</summary>
public sealed class SpendSpiritBattleAction(BattleDragonModel caster) : ActorBattleAction(caster)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.EventBus.SpiritSpent.Invoke();
}

/// <summary>Shows a dragon that was stunned.</summary>
public sealed class StunEnemyDragonBattleAction(BattleDragonModel dragon) : ActorBattleAction(dragon)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage) => actor.PlayStunAnimation();
}
