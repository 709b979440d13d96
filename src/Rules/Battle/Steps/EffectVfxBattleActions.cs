using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>Plays the visual effect of a behaviour on a dragon and waits until it is over.</summary>
public class LaunchDragonVfxBattleAction(BattleDragonModel dragon, DragonBehaviourType effectType) : WaitingBattleAction
{
    protected virtual BehaviourVfx Vfx => new(effectType, IsBackground: false, TemplateIndex: 0);

    /// <summary>Whether what follows may begin in the middle of the effect.</summary>
    protected virtual bool LetsNextBegin => false;

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (dragon.DragonInstance is { } actor)
        {
            stage.EventBus.PlayAbilityEffectVfxOnDragon.Invoke(Vfx, actor, Complete, LetsNextBegin ? SoftComplete : null);
        }
        else
        {
            Complete();
        }
    }
}

/// <summary>Plays what lies behind a dragon that gains or loses a strength.</summary>
public sealed class PlayBuffBackgroundVfxBattleAction(BattleDragonModel dragon, DragonBehaviourType effectType)
    : LaunchDragonVfxBattleAction(dragon, effectType)
{
    private readonly DragonBehaviourType _type = effectType;

    protected override BehaviourVfx Vfx => new(_type, IsBackground: true, TemplateIndex: 0);

    protected override bool LetsNextBegin => true;
}

/// <summary>Plays one of the pictures of a strength gained or lost.</summary>
public sealed class PlayBuffOneEffectBattleAction(BattleDragonModel dragon, DragonBehaviourType effectType, int templateIndex)
    : LaunchDragonVfxBattleAction(dragon, effectType)
{
    private readonly DragonBehaviourType _type = effectType;

    protected override BehaviourVfx Vfx => new(_type, IsBackground: false, templateIndex);

    protected override bool LetsNextBegin => true;
}

/// <summary>Plays the arrival of an effect on the board.</summary>
public sealed class LaunchBehaviourVfxBattleAction(EffectLogic effect) : WaitingBattleAction
{
    // By the time the step is played the effect may have moved on.
    private readonly BoardEffectArrival _arrival = new(effect);

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.EventBus.PlayAbilityEffectVfxOnBoard.Invoke(_arrival, Complete, SoftComplete);
    }
}

/// <summary>Plays what an ability shows on the screen when one of its triggers fires.</summary>
public sealed class LaunchTriggerVfxBattleAction(BattleAbility ability, TriggerType trigger) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.EventBus.PlayAbilityTriggerVfx.Invoke(ability, trigger);
    }
}

/// <summary>Plays something that passes between two dragons, and waits until it has arrived.</summary>
public abstract class BetweenDragonsBattleAction(BattleDragonModel source, BattleDragonModel end) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (source.DragonInstance is { } sourceActor && end.DragonInstance is { } endActor)
        {
            Play(stage.EventBus, sourceActor, endActor);
        }
        else
        {
            Complete();
        }
    }

    protected abstract void Play(Battle4EventBus eventBus, IBattleDragon source, IBattleDragon end);
}

/// <summary>Health that flows from the recipient to the caster.</summary>
public sealed class PlayDrainBattleAction(BattleDragonModel caster, BattleDragonModel recipient) : BetweenDragonsBattleAction(caster, recipient)
{
    protected override void Play(Battle4EventBus eventBus, IBattleDragon source, IBattleDragon end) =>
        eventBus.PlayDrainEffect.Invoke(source, end, Complete);
}

/// <summary>Strengths that change hands.</summary>
public sealed class PlayStealBattleAction(BattleDragonModel caster, BattleDragonModel recipient) : BetweenDragonsBattleAction(caster, recipient)
{
    protected override void Play(Battle4EventBus eventBus, IBattleDragon source, IBattleDragon end) =>
        eventBus.PlayStealEffect.Invoke(source, end, Complete);
}

/// <summary>Damage that is passed on from one dragon to another.</summary>
public sealed class DragonToDragonTrailAction(BattleDragonModel source, BattleDragonModel end, DragonBehaviourType behaviour)
    : BetweenDragonsBattleAction(source, end)
{
    protected override void Play(Battle4EventBus eventBus, IBattleDragon source, IBattleDragon end) =>
        eventBus.PlayDragonToDragonBehaviourTrailEffect.Invoke(source, end, behaviour, Complete);
}
