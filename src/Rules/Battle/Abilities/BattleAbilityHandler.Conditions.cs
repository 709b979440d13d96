/*
 * Fires triggers that depend on the condition of abilities already activated. Both entry points
 * walk a pooled copy of _activatedAbilities, call ActivateTrigger for each ability concerned and
 * merge the steps into one group. Toggles are checked here beforehand, while the age check is left
 * to ActivateTrigger.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Abilities that wait until their effects have reached an age, or are all switched off.</content>
public sealed partial class BattleAbilityHandler
{
    /// <summary>Tells every ability whose toggles are all off.</summary>
    public BattleAction? AttemptToggleOffTrigger(BattleEnvironmentParameters parameters)
    {
        // The copy keeps the loop valid if a trigger changes the set of activated abilities.
        using var abilities = _activatedAbilities.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        using var ticked = ListPool.GetList<ITickable>();
        foreach (var ability in abilities)
        {
            if (AreAllTogglesOff(ability))
            {
                actions.AddStep(ActivateTrigger(ability, TriggerType.AllTogglesOff, parameters, ticked, skipAgeCheck: false));
            }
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
            // Allies and enemies depend on the side of the caster, so each ability gets the
            // parameters of its own side.
            var parameters = ability.Caster.IsPlayer ? playerParams : enemyParams;
            actions.AddStep(ActivateTrigger(ability, TriggerType.AgeEquals, parameters, ticked, skipAgeCheck: false));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// One active toggle is enough for false, and so is having no toggle: two that are off give
    /// true, one on and one off give false. Otherwise abilities without toggles would fire too.
    /// </summary>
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
}
