using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>What the screen shows of a cast and of a trigger.</content>
public sealed partial class BattleAbilityHandler
{
    /// <summary>The first effects of a cast are shown as what the ability does when it hits.</summary>
    private static BattleAction? Present(BattleAbility ability, PersistentAbility activated, List<ITickable> tickedEffects)
    {
        using var actions = ListPool.GetList<BattleAction>();
        if (activated.FirstDragonTargets is { Count: > 0 } dragons)
        {
            var overtime = GetOvertimeBehaviours(tickedEffects);
            var step = ability.FirstBehaviour is DragonBehaviourModel first && first.LogicType.IsTriggersOnlyCharge()
                ? new PlayDragonAbilityChargeVfxBattleAction(dragons, ability.Caster, overtime, canSoftComplete: true)
                : new PlayDragonAbilityVfxBattleAction(dragons, ability.Caster, overtime, canSoftComplete: true);
            step.AddRange(activated.FirstDragonEffectActions);
            actions.Add(step);
        }

        if (activated.FirstBoardTargets is { Count: > 0 } cells)
        {
            var step = new PlayBoardAbilityVfxBattleAction(cells, ability.Caster);
            step.AddRange(activated.FirstBoardEffectActions);
            actions.Add(step);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private static List<DragonBehaviourLogic> GetOvertimeBehaviours(List<ITickable> effects)
    {
        var overtime = new List<DragonBehaviourLogic>();
        foreach (var effect in effects)
        {
            foreach (var behaviour in ((EffectLogic)effect).GetBehaviours(filterLocked: true))
            {
                if (behaviour is DragonBehaviourLogic { IsOvertimeEffect: true } dragonBehaviour)
                {
                    overtime.Add(dragonBehaviour);
                }
            }
        }

        return overtime;
    }

    /// <summary>
    /// Lets the screen add what the ability shows for a trigger that has changed something. One that has not gets no step, since the board
    /// tells by the steps whether an effect has acted.
    /// </summary>
    private static BattleAction? WithTriggerVfx(PersistentAbility ability, BattleAction? action, TriggerType trigger)
    {
        if (action is null)
        {
            return null;
        }

        var group = new BattleActionGroup(canSoftComplete: true);
        group.Add(action);
        group.Add(new LaunchTriggerVfxBattleAction(ability.Source, trigger));
        return group;
    }
}
