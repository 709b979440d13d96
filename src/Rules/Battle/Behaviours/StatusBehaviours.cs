using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Marks its bearer. The rules ask for the mark where it matters.</summary>
public abstract class MarkDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    protected override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: true);

    protected override BattleAction? OnApply(BattleDragonModel target) => null;
}

/// <summary>The bearer skips its turns, and strong hits on it are critical more often.</summary>
public sealed class StunDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new StunDragonBehaviour(CopyOf(Model));

    protected override BattleAction? GetLaunchAction()
    {
        if (ParentEffect.DragonRecipient is not { } recipient)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        actions.Add(new StunEnemyDragonBattleAction(recipient));
        actions.AddIfNotNull(GetAddIconAction());
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }
}

/// <summary>The bearer draws attacks and hostile abilities.</summary>
public sealed class TauntDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    internal override bool OnlyLinks => true;

    public override IBehaviourLogic DeepCopy() => new TauntDragonBehaviour(CopyOf(Model));

    public override BattleAction? GetDoneAction()
    {
        var group = new BattleActionGroup(canSoftComplete: true);
        group.Add(base.GetDoneAction());
        group.Add(new ChangeFocusBattleAction(null));
        return group;
    }

    protected override BattleAction? OnApply(BattleDragonModel target) => target.IsPlayer ? null : new ChangeFocusBattleAction(target);
}

/// <summary>The bearer cannot cast.</summary>
public sealed class LockdownDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new LockdownDragonBehaviour(CopyOf(Model));
}

/// <summary>The bearer refuses the worst that others cast on it.</summary>
public sealed class ImmunityDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new ImmunityDragonBehaviour(CopyOf(Model));

    protected override BattleAction? GetLaunchAction() => GetAddIconAction();
}

/// <summary>The bearer is strong against every colour.</summary>
public sealed class IgnoreColorsDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new IgnoreColorsDragonBehaviour(CopyOf(Model));
}

/// <summary>The bearer cannot be healed.</summary>
public sealed class PreventHealingDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new PreventHealingDragonBehaviour(CopyOf(Model));
}

/// <summary>The bearer gains no spirit.</summary>
public sealed class BlockSpiritDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new BlockSpiritDragonBehaviour(CopyOf(Model));
}

/// <summary>The bearer answers attacks.</summary>
public sealed class CounterAttackDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new CounterAttackDragonBehaviour(CopyOf(Model));
}

/// <summary>The bearer gains spirit when its opponents gain more than their own rate gives.</summary>
public sealed class CounterSpiritDragonBehaviour(DragonBehaviourModel model) : MarkDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new CounterSpiritDragonBehaviour(CopyOf(Model));
}
