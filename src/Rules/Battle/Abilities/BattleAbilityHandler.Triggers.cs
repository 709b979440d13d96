using Kelvar.Data;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>How a trigger reaches the abilities at work and their effects.</content>
public sealed partial class BattleAbilityHandler
{
    /// <summary>One trigger for every active ability of a caster.</summary>
    public BattleAction? ActivateTrigger(
        BattleDragonModel originalCaster, TriggerType trigger, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        using var abilities = _activatedAbilities.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var ability in abilities)
        {
            if (ability.IsActive && ability.Caster == originalCaster)
            {
                actions.AddStep(ActivateTrigger(ability, trigger, parameters, tickedEffects, skipAgeCheck: false));
            }
        }

        CleanExpiredAbilities();
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    /// <summary>One trigger for every active ability of both sides.</summary>
    public BattleAction? ActivateGlobalTrigger(
        TriggerType trigger, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        using var abilities = _activatedAbilities.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var ability in abilities)
        {
            if (ability.IsActive)
            {
                ability.ResetFirsts();
                actions.AddStep(ActivateTrigger(ability, trigger, parameters, tickedEffects, skipAgeCheck: false));
                actions.AddRange(ability.FirstDragonEffectActions);
                actions.AddRange(ability.FirstBoardEffectActions);
            }
        }

        CleanExpiredAbilities();
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// One trigger for one effect. When that ends its ability of old age, the ability may react, and the caster's side comes back.
    /// An effect that belongs to no ability reacts alone.
    /// </summary>
    public BattleAction? ActivateTrigger(
        EffectLogic effect,
        TriggerType trigger,
        bool skipAgeCheck,
        Func<bool, BattleEnvironmentParameters> parametersFactory,
        List<ITickable> tickedEffects,
        out bool isPlayer)
    {
        isPlayer = false;
        if (FindByEffect(effect) is not { } ability)
        {
            CleanExpiredAbilities();
            return effect.DirectTrigger(trigger, skipAgeCheck);
        }

        if (!ability.IsActive)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        actions.AddStep(effect.DirectTrigger(trigger, skipAgeCheck));
        if (ability.ActiveEffects.Count == 0 && effect.Model.NaturalExpired)
        {
            isPlayer = ability.Caster.IsPlayer;
            actions.AddStep(ActivateTrigger(
                ability, TriggerType.AgeExpiration, parametersFactory(isPlayer), tickedEffects, skipAgeCheck));
        }

        CleanExpiredAbilities();
        return WithTriggerVfx(ability, BattleAction.ConsolidateToGroup(actions, canSoftComplete: true), trigger);
    }

    /// <summary>
    /// The heart of all triggers: applies the templates that wait for it, then tells the live effects. An ability whose effects have all
    /// run out of old age may follow up.
    /// </summary>
    private BattleAction? ActivateTrigger(
        PersistentAbility ability,
        TriggerType trigger,
        BattleEnvironmentParameters parameters,
        List<ITickable> tickedEffects,
        bool skipAgeCheck)
    {
        using var actions = ListPool.GetList<BattleAction>();
        ApplyTemplates(ability, trigger, parameters, tickedEffects, actions);
        var haveAllRunOut = TellEffects(ability, trigger, skipAgeCheck, actions);
        if (trigger != TriggerType.AgeExpiration && ability.ActiveEffects.Count == 0 && haveAllRunOut)
        {
            actions.AddStep(ActivateTrigger(ability, TriggerType.AgeExpiration, parameters, tickedEffects, skipAgeCheck));
        }

        return WithTriggerVfx(ability, BattleAction.ConsolidateToChain(actions, canSoftComplete: true), trigger);
    }

    private void ApplyTemplates(
        PersistentAbility ability,
        TriggerType trigger,
        BattleEnvironmentParameters parameters,
        List<ITickable> tickedEffects,
        List<BattleAction> actions)
    {
        if (trigger == TriggerType.AgeEquals)
        {
            return;
        }

        var previous = new PreviousTargets();
        foreach (var template in ability.EffectModelTemplates)
        {
            if (template.Trigger == trigger)
            {
                actions.AddStep(ApplyEffect(template, ability, parameters, ref previous, tickedEffects));
            }
        }
    }

    private static bool TellEffects(PersistentAbility ability, TriggerType trigger, bool skipAgeCheck, List<BattleAction> actions)
    {
        var haveAllRunOut = true;
        using var effects = ability.ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            if (trigger == TriggerType.AbilityCast && effect.CastTriggerFlag)
            {
                continue;
            }

            actions.AddStep(effect.DirectTrigger(trigger, skipAgeCheck));
            haveAllRunOut &= effect.Model.Expired && effect.Model.NaturalExpired;
            effect.CastTriggerFlag = true;
        }

        return haveAllRunOut;
    }

    /// <summary>What an effect of the same trigger can aim at again.</summary>
    private struct PreviousTargets()
    {
        public BattleDragonModel? Dragon;
        public CellCoord Cell = new(-1, -1);
    }
}
