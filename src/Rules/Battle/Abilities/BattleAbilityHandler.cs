using Kelvar.Data;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>
/// Runs the abilities of one battle. It knows every ability at work and brings triggers to them and their effects. Abilities are
/// always walked in the order of their first cast, templates in step order and effects in the order of their arrival, because the
/// draws of chance follow from it.
/// </summary>
public sealed partial class BattleAbilityHandler(BattleManager battle)
{
    private readonly List<PersistentAbility> _activatedAbilities = [];

    public IReadOnlyList<PersistentAbility> ActivatedAbilities => _activatedAbilities;

    private Random Rng => battle.Rng;

    /// <summary>Casts an ability. Effects that take hold come back in the list, to be registered for ticking.</summary>
    public BattleAction? KickstartAbility(BattleAbility ability, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        var activated = FindByCaster(ability.Caster);
        if (activated is null)
        {
            activated = new PersistentAbility(ability, ability.EffectModels, ability.AbilityId);
            _activatedAbilities.Add(activated);
        }

        activated.ResetFirsts();
        var main = ActivateTrigger(activated, TriggerType.AbilityCast, parameters, tickedEffects, skipAgeCheck: true);
        var presentation = Present(ability, activated, tickedEffects);
        CleanExpiredAbilities();
        if (main is null)
        {
            return presentation;
        }

        var chain = new BattleActionChain(canSoftComplete: true);
        chain.Add(presentation);
        chain.Add(main);
        return chain;
    }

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

    /// <summary>Tells every ability whose toggles are all off.</summary>
    public BattleAction? AttemptToggleOffTrigger(BattleEnvironmentParameters parameters)
    {
        using var switchedOff = ListPool.GetList<PersistentAbility>();
        foreach (var ability in _activatedAbilities)
        {
            if (AreAllTogglesOff(ability))
            {
                switchedOff.Add(ability);
            }
        }

        using var actions = ListPool.GetList<BattleAction>();
        using var ticked = ListPool.GetList<ITickable>();
        foreach (var ability in switchedOff)
        {
            actions.AddStep(ActivateTrigger(ability, TriggerType.AllTogglesOff, parameters, ticked, skipAgeCheck: false));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>Lets the effects act that wait for an age and have reached it.</summary>
    public BattleAction? AttemptAgeEqualsTrigger(BattleEnvironmentParameters playerParams, BattleEnvironmentParameters enemyParams)
    {
        using var abilities = _activatedAbilities.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        using var ticked = ListPool.GetList<ITickable>();
        foreach (var ability in abilities)
        {
            var parameters = ability.Caster.IsPlayer ? playerParams : enemyParams;
            actions.AddStep(ActivateTrigger(ability, TriggerType.AgeEquals, parameters, ticked, skipAgeCheck: false));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    public BattleAction? ClearAllEffects()
    {
        using var abilities = _activatedAbilities.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var ability in abilities)
        {
            actions.AddStep(ability.RemoveAllEffectObjects());
        }

        _activatedAbilities.Clear();
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>The live effects of a kind. The caller disposes the list.</summary>
    public ListPool.List<EffectLogic> GetAllActiveEffects(AbilityContextType primaryTarget)
    {
        var effects = ListPool.GetList<EffectLogic>();
        foreach (var ability in _activatedAbilities)
        {
            foreach (var effect in ability.ActiveEffects)
            {
                if (effect.Model.Data.TargetType == primaryTarget)
                {
                    effects.Add(effect);
                }
            }
        }

        return effects;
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

    private static bool AreAllTogglesOff(PersistentAbility ability)
    {
        var hasToggle = false;
        foreach (var effect in ability.ActiveEffects)
        {
            foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
            {
                if (behaviour is ToggleBoardBehaviour toggle)
                {
                    hasToggle = true;
                    if (toggle.ToggleStateActive)
                    {
                        return false;
                    }
                }
            }
        }

        return hasToggle;
    }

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

    /// <summary>Lets the screen add what the ability shows for a trigger. The rules never depend on it.</summary>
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

    private PersistentAbility? FindByCaster(BattleDragonModel caster)
    {
        foreach (var ability in _activatedAbilities)
        {
            if (ability.Caster == caster)
            {
                return ability;
            }
        }

        return null;
    }

    private PersistentAbility? FindByEffect(EffectLogic effect)
    {
        foreach (var ability in _activatedAbilities)
        {
            if (ability.ActiveEffects.Contains(effect))
            {
                return ability;
            }
        }

        return null;
    }

    private void CleanExpiredAbilities() => _activatedAbilities.RemoveAll(static ability => !ability.IsActive);

    /// <summary>What an effect of the same trigger can aim at again.</summary>
    private struct PreviousTargets()
    {
        public BattleDragonModel? Dragon;
        public CellCoord Cell = new(-1, -1);
    }
}
