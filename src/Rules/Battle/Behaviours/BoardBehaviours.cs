using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Something on a tile that can be on or off. Applied, it flips everything that can be switched on its tile.</summary>
public sealed class ToggleBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public bool ToggleStateActive { get; set; } = true;

    public override IBehaviourLogic DeepCopy() => new ToggleBoardBehaviour(CopyOf(Model)) { ToggleStateActive = ToggleStateActive };

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var count = tileTarget.ActiveEffects.Count;
        for (var i = 0; i < count && i < tileTarget.ActiveEffects.Count; i++)
        {
            var effect = tileTarget.ActiveEffects[i];
            var isSwitchedOn = BoardToggles.Switch(effect, static isOn => !isOn);
            BoardToggles.Announce(effect, isSwitchedOn, actions);
            actions.AddStep(BoardToggles.CheckAllOff(effect));
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }
}

/// <summary>Switches everything on its tile on.</summary>
public sealed class ToggleOnBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new ToggleOnBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        using var actions = ListPool.GetList<BattleAction>();
        using var effects = tileTarget.ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            BoardToggles.Switch(effect, static _ => true);
            BoardToggles.Announce(effect, isSwitchedOn: true, actions);
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }
}

/// <summary>Switches everything on its tile off.</summary>
public sealed class ToggleOffBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new ToggleOffBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        using var actions = ListPool.GetList<BattleAction>();
        using var effects = tileTarget.ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            BoardToggles.Switch(effect, static _ => false);
            BoardToggles.Announce(effect, isSwitchedOn: false, actions);
            actions.AddStep(BoardToggles.CheckAllOff(effect));
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }
}

/// <summary>What the three switches have in common.</summary>
internal static class BoardToggles
{
    /// <summary>Changes every toggle of the effect and gives the state of the last one; without a toggle the effect counts as on.</summary>
    public static bool Switch(EffectLogic effect, Func<bool, bool> change)
    {
        var isSwitchedOn = true;
        foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
        {
            if (behaviour is ToggleBoardBehaviour toggle)
            {
                isSwitchedOn = toggle.ToggleStateActive = change(toggle.ToggleStateActive);
            }
        }

        return isSwitchedOn;
    }

    public static void Announce(EffectLogic effect, bool isSwitchedOn, List<BattleAction> actions)
    {
        if (effect.EffectView is not null)
        {
            actions.Add(new ToggleBoardViewBattleAction(effect, isSwitchedOn));
        }

        var trigger = isSwitchedOn ? TriggerType.SingleToggleOn : TriggerType.SingleToggleOff;
        actions.AddStep(effect.OnTrigger(trigger, skipAgeCheck: false));
    }

    public static BattleAction? CheckAllOff(EffectLogic effect)
    {
        var caster = effect.Model.Caster;
        return caster.Battle.AbilityHandler.AttemptToggleOffTrigger(caster.Battle.GetStandardEnvironmentParameters(caster.IsPlayer));
    }
}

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
            actions.AddStep(effect.DiminishAndExpire(BehaviourAmounts.WholeOrOne(Model.BehaviourInputAmount)));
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
