using Kelvar.Match3;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Copies its effect to further cells.</summary>
public sealed class DuplicateBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    /// <summary>One application for each copy, so that each looks for a cell of its own.</summary>
    protected override int ApplyCount => BehaviourAmounts.WholeOrOne(Model.BehaviourInputAmount);

    public override IBehaviourLogic DeepCopy() => new DuplicateBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        using var ticked = ListPool.GetList<ITickable>();
        var action = Battle.AbilityHandler.DuplicateEffectOnTile(
            ParentEffect.Model, tileTarget.Coordinates, Battle.GetStandardEnvironmentParameters(isPlayer: false), ticked);
        Battle.BattleSystem.RegisterEffectsForTick(ticked, Caster.IsPlayer);
        AddLeaves(ticked.OfType<EffectLogic>());
        return action;
    }
}

/// <summary>Makes the projectile of its tile stronger. The rules read the factor when the tile fires.</summary>
public sealed class MultiplyTileDamageBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public float Multiplier => (float)Model.BehaviourInputAmount;

    public override IBehaviourLogic DeepCopy() => new MultiplyTileDamageBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget) => null;
}

/// <summary>Draws the attacks of the enemies to its tile. The rules look for it when the enemies attack.</summary>
public sealed class TauntBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new TauntBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget) => null;
}

/// <summary>Wears every effect on its tile down.</summary>
public sealed class DiminishBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new DiminishBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        using var actions = ListPool.GetList<BattleAction>();
        using var effects = tileTarget.ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            actions.AddIfNotNull(effect.DiminishAndExpire(BehaviourAmounts.WholeOrOne(Model.BehaviourInputAmount)));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }
}

/// <summary>Makes its tile fire with the next step of the board.</summary>
public sealed class FireProjectileBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new FireProjectileBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        tileTarget.IsForceFired = true;
        return null;
    }
}
