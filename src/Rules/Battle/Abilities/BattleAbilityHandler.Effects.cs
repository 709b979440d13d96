/*
 * Routes one effect template to dragons or to the board by its target type. For dragons it picks
 * the targets through ProcessTargets, builds an effect for each and offers it. An accepted effect
 * is recorded twice: in tickedEffects, through which the caller learns of it, and in the
 * PersistentAbility, through which later triggers find it. What one template has hit is handed by
 * reference to the next template of the same trigger.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Places effects on dragons, and hands those for the board on.</content>
public sealed partial class BattleAbilityHandler
{
    /// <summary>Gives an effect to a dragon, which may refuse it.</summary>
    public BattleAction? ApplyEffectOnTarget(
        EffectLogic effect, BattleDragonModel target, List<ITickable> tickedEffects, out bool effectGained)
    {
        var action = target.GainEffect(effect, out effectGained);
        if (effectGained)
        {
            tickedEffects.Add(effect);
        }

        return action;
    }

    /// <summary>Gives an effect that is ready to another dragon, under the ability of the effect's caster.</summary>
    public BattleAction? ApplyEffectObjectOnDragon(EffectLogic effect, BattleDragonModel target, List<ITickable> tickedEffects)
    {
        if (FindByCaster(effect.Model.Caster) is not { } ability)
        {
            return null;
        }

        var action = ApplyEffectOnTarget(effect, target, tickedEffects, out _);
        // The target's answer is discarded above, so the ability follows the effect even when the
        // dragon has refused it.
        ability.AddNewEffectObject(effect);
        return action;
    }

    private BattleAction? ApplyEffect(
        EffectModel model,
        PersistentAbility ability,
        BattleEnvironmentParameters parameters,
        ref PreviousTargets previous,
        List<ITickable> tickedEffects) => model.Data.TargetType switch
        {
            AbilityContextType.Dragon => ApplyDragonEffect(model, ability, parameters, ref previous.Dragon, tickedEffects),
            AbilityContextType.Board => ApplyBoardEffect(model, ability, parameters, ref previous.Cell, tickedEffects),
            _ => null,
        };

    private BattleAction? ApplyDragonEffect(
        EffectModel model,
        PersistentAbility ability,
        BattleEnvironmentParameters parameters,
        ref BattleDragonModel? previousTarget,
        List<ITickable> tickedEffects)
    {
        using var targets = ProcessTargets(
            model.Data.DragonTarget, model.Caster, parameters, previousTarget, model.Data.BarrageTargetCount);
        // Returns with previousTarget as it was, so a later template can still aim at what an
        // earlier one hit.
        if (targets.Count == 0)
        {
            return null;
        }

        if (!model.Data.DragonTarget.IsTargetOrderRequired())
        {
            Rng.Shuffle(targets);
        }

        // Taken after the shuffle, so for target types without a required order this is a drawn
        // dragon, not the first one listed.
        previousTarget = targets[0];
        // Must be read before the next line fills FirstDragonTargets. The steps of the first
        // template go to the ability's own list and are missing from the returned action.
        var isFirst = ability.FirstDragonTargets is null;
        ability.FirstDragonTargets ??= [.. targets];
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var target in targets)
        {
            var step = ApplyDragonEffect(model, ability, target, tickedEffects, out _);
            (isFirst ? ability.FirstDragonEffectActions : actions).AddStep(step);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    private BattleAction? ApplyDragonEffect(
        EffectModel model, PersistentAbility ability, BattleDragonModel target, List<ITickable> tickedEffects, out EffectLogic effect)
    {
        effect = EffectLogic.FromModel(model);
        var action = ApplyEffectOnTarget(effect, target, tickedEffects, out var accepted);
        if (accepted)
        {
            ability.AddNewEffectObject(effect);
        }

        return action;
    }
}
