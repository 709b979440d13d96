using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>A behaviour that acts on the effect that carries it.</summary>
public abstract class EffectBehaviourLogic(EffectBehaviourModel model) : BehaviourLogic<EffectBehaviourModel>(model)
{
    protected sealed override BattleAction? OnApply() => OnApply(ParentEffect);

    protected abstract BattleAction? OnApply(EffectLogic target);
}

/// <summary>How behaviours read their amount.</summary>
internal static class BehaviourAmounts
{
    /// <summary>Whole, and 1 when the content gives none.</summary>
    public static int WholeOrOne(double amount) => amount > 0 ? (int)amount : 1;
}

/// <summary>Wears its effect down.</summary>
public class DiminishEffectBehaviour(EffectBehaviourModel model) : EffectBehaviourLogic(model)
{
    protected int DiminishAmount => BehaviourAmounts.WholeOrOne(Model.BehaviourInputAmount);

    public override IBehaviourLogic DeepCopy() => new DiminishEffectBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(EffectLogic target) => target.DiminishAndExpire(DiminishAmount);
}

/// <summary>Wears its effect down, but lets it survive the first blow that would end it.</summary>
public sealed class DiminishOverloadEffectBehaviour(EffectBehaviourModel model) : DiminishEffectBehaviour(model)
{
    private bool _overloadFlag;

    /// <summary>With the one that ends its effect.</summary>
    internal int BlowsLeft => ((ParentEffect.Model.NbTicksRemaining + DiminishAmount - 1) / DiminishAmount) + (_overloadFlag ? 0 : 1);

    public override IBehaviourLogic DeepCopy() => new DiminishOverloadEffectBehaviour(CopyOf(Model)) { _overloadFlag = _overloadFlag };

    protected override BattleAction? OnApply(EffectLogic target)
    {
        if (_overloadFlag || target.Model.NbTicksRemaining > DiminishAmount)
        {
            return base.OnApply(target);
        }

        _overloadFlag = true;
        target.Model.NbTicksRemaining = 1;
        Battle.BattleSystem.NoteChange();
        return new DiminishBoardEffectBattleAction(target, target.Model.DurationRemoved + 1, target.Duration);
    }
}

/// <summary>Destroys its effect.</summary>
public sealed class DestroyEffectBehaviour(EffectBehaviourModel model) : EffectBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new DestroyEffectBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(EffectLogic target)
    {
        using var actions = ListPool.GetList<BattleAction>();
        actions.AddIfNotNull(target.EndEffect(unregisterEndSelf: true));
        actions.Add(new DestroyBoardEffectBattleAction(target));
        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }
}

/// <summary>Unlocks the other behaviours of its effect, from the next trigger on.</summary>
public sealed class UnlockBehavioursEffectBehaviour(EffectBehaviourModel model) : EffectBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new UnlockBehavioursEffectBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(EffectLogic target)
    {
        foreach (var behaviour in target.GetBehaviours(filterLocked: false))
        {
            behaviour.BaseModel.IsLocked = false;
        }

        target.UpdateBehavioursCache();
        return null;
    }
}
