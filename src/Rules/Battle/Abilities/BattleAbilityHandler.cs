using Kelvar.Data;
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

    /// <summary>Drops the abilities at work without ending them, for a battle that begins anew.</summary>
    internal void Forget() => _activatedAbilities.Clear();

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
}
