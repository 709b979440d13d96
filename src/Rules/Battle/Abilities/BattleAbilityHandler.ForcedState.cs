/*
 * Replaces the abilities at work by those of a saved state. The old ones are cleared first, then
 * each saved ability becomes a new PersistentAbility, the player's before the enemy's, and that
 * order is the one in which later triggers walk them. Each saved effect is matched to a template,
 * built, placed on its dragon or cell, and only then given its links and its turn of casting.
 */
using Kelvar.Data;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Rebuilds the abilities at work from a state that the server sent.</content>
public sealed partial class BattleAbilityHandler
{
    /// <summary>Ends everything and places the server's effects. None of them acts again for it.</summary>
    public BattleAction? ForceAbilityState(
        AbilityState state,
        BattleEnvironmentParameters playerContextParameters,
        BattleEnvironmentParameters enemyContextParameters,
        List<ITickable> playerTicks,
        List<ITickable> enemyTicks)
    {
        using var actions = ListPool.GetList<BattleAction>();
        actions.AddStep(ClearAllEffects());
        foreach (var ability in state.PlayerAbilities ?? [])
        {
            RecreateAbility(ability, playerContextParameters, playerTicks, actions);
        }

        foreach (var ability in state.EnemyAbilities ?? [])
        {
            RecreateAbility(ability, enemyContextParameters, enemyTicks, actions);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private void RecreateAbility(
        ActiveAbilityState abilityState, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects, List<BattleAction> actions)
    {
        // The index counts within the Allies of the given side: with three dragons, 0 to 2 are
        // used, while -1 or 3 skips the whole ability.
        if (abilityState.CasterIndex < 0 || abilityState.CasterIndex >= parameters.Allies.Count)
        {
            return;
        }

        var caster = parameters.Allies[abilityState.CasterIndex];
        var effects = abilityState.Effects ?? [];
        var ability = new PersistentAbility(caster.Ability, CollectTemplates(caster, effects), caster.Ability.AbilityId + "_forcedState");
        _activatedAbilities.Add(ability);
        foreach (var effectState in effects)
        {
            // A step id alone is not enough, since templates of several abilities can share one. A
            // saved effect without an original ability id counts as the caster's own, and one that
            // matches no template is skipped.
            var template = ability.EffectModelTemplates.FirstOrDefault(model =>
                model.StepId == effectState.StepId && model.OriginalAbilityId == (effectState.OriginalAbilityId ?? caster.Ability.AbilityId));
            if (template is not null)
            {
                RecreateEffect(template, ability, effectState, parameters, tickedEffects, actions);
            }
        }
    }

    /// <summary>The caster's own effects, and those of every ability that a stolen effect came from.</summary>
    private static List<EffectModel> CollectTemplates(BattleDragonModel caster, List<EffectState> effects)
    {
        var templates = caster.Ability.EffectModels.ToList();
        var others = effects.Select(effect => effect.OriginalAbilityId)
            .Where(id => !string.IsNullOrEmpty(id) && id != caster.Ability.AbilityId)
            .Distinct();
        foreach (var abilityId in others)
        {
            templates.AddRange(new BattleAbility(caster, abilityId).EffectModels);
        }

        return templates;
    }

    private void RecreateEffect(
        EffectModel template,
        PersistentAbility ability,
        EffectState state,
        BattleEnvironmentParameters parameters,
        List<ITickable> tickedEffects,
        List<BattleAction> actions)
    {
        var isOnDragon = template.Data.TargetType == AbilityContextType.Dragon;
        var effect = isOnDragon ? EffectLogic.FromModel(template) : CreateBoardEffect(template);
        // With the flag set, TellEffects passes the effect over when the ability is cast again.
        effect.CastTriggerFlag = true;
        effect.Model.NbTicksRemaining = state.NbTicksRemaining;
        // Missing coordinates become -1, which the validity check below has to turn away.
        var cell = new CellCoord(state.BoardTargetCoords?.X ?? -1, state.BoardTargetCoords?.Y ?? -1);
        var isPlaced = false;
        if (!isOnDragon && parameters.Grid.CoordinatesAreValid(cell))
        {
            actions.AddStep(ApplyEffectOnTarget(effect, cell, parameters, tickedEffects));
            // A board effect counts as placed once its cell is valid, even if the tile refuses it;
            // a dragon effect only when the dragon has accepted it.
            isPlaced = true;
        }
        else if (isOnDragon && BattleSnapshot.GetDragonTargetFromIndex(template, state, parameters.Allies, parameters.Enemies) is { } bearer)
        {
            actions.AddStep(ApplyEffectOnTarget(effect, bearer, tickedEffects, out isPlaced));
        }

        if (!isPlaced)
        {
            return;
        }

        actions.AddStep(effect.RestoreLinks());
        // Written after placing, so the saved turn is the one that stands.
        effect.Model.TurnCast = state.TurnCast;
        ability.AddNewEffectObject(effect);
    }
}
