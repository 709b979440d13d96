/*
 * Drives abilities from cast to expiry and returns what happened as BattleAction trees. A cast or
 * trigger ends in the private ActivateTrigger, which applies the waiting templates, tells the live
 * effects, and may call itself once more for AgeExpiration. Applying a template chooses targets
 * with ProcessTargets, places an effect on each, and reports those that took hold through the
 * caller's tickedEffects. The methods share _activatedAbilities; triggers walk pooled copies of
 * it, because a nested trigger can sweep expired entries out. Random choices draw from the
 * battle's one generator, so the order and number of draws are part of the behaviour.
 */
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>
/// Runs the abilities of one battle. It knows every ability at work and brings triggers to them and their effects. Abilities are
/// always walked in the order of their first cast, templates in step order and effects in the order of their arrival, because the
/// draws of chance follow from it.
/// </summary>
public sealed class BattleAbilityHandler(BattleManager battle)
{
    /// <summary>
    /// Holds the abilities in the order in which they were added. KickstartAbility reuses the entry
    /// of a caster that is already at work, and CleanExpiredAbilities takes out those that are no
    /// longer active.
    /// </summary>
    private readonly List<PersistentAbility> _activatedAbilities = [];

    /// <summary>
    /// This is the live list and not a snapshot, so a caller must not cast or trigger while
    /// enumerating it.
    /// </summary>
    public IReadOnlyList<PersistentAbility> ActivatedAbilities => _activatedAbilities;

    /// <summary>
    /// Each draw moves the battle's shared generator on, so one draw more or less anywhere in this
    /// class changes the later choices too.
    /// </summary>
    private Random Rng => battle.Rng;

    /// <summary>Casts an ability. Effects that take hold come back in the list, to be registered for ticking.</summary>
    public BattleAction? KickstartAbility(BattleAbility ability, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        // A caster whose ability is still at work keeps its entry, with its live effects and its
        // place in the order. Only a caster without one gets a new entry, at the end.
        var activated = FindByCaster(ability.Caster);
        if (activated is null)
        {
            activated = new PersistentAbility(ability, ability.EffectModels, ability.AbilityId);
            _activatedAbilities.Add(activated);
        }

        // Effects count as the first of a cast only while the ability's first targets are null.
        // Without the reset, a second cast would find those of the cast before it and show them
        // again.
        activated.ResetFirsts();
        var main = ActivateTrigger(activated, TriggerType.AbilityCast, parameters, tickedEffects, skipAgeCheck: true);
        // Has to follow the trigger, which fills the lists of first targets and first steps that
        // are read here.
        var presentation = Present(ability, activated, tickedEffects);
        CleanExpiredAbilities();
        // This can be null although effects were placed, because the steps of the first effects go
        // to the ability's own lists and reach the result only through the presentation.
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
        // Walks a copy, so the list may change while the effects of an ability are being removed.
        using var abilities = _activatedAbilities.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var ability in abilities)
        {
            actions.AddIfNotNull(ability.RemoveAllEffectObjects());
        }

        // Cleared only after the loop, so while effects are ending their abilities can still be
        // looked up in the list.
        _activatedAbilities.Clear();
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>The live effects of a kind. The caller disposes the list.</summary>
    public ListPool.List<EffectLogic> GetAllActiveEffects(AbilityContextType primaryTarget)
    {
        // Neither IsActive nor Expired is looked at here. A caller that needs unexpired effects
        // has to check that itself, as the search for occupied cells does.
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

    /// <summary>
    /// Gives the first match in list order. Since KickstartAbility asks here before it adds
    /// anything, a repeated cast does not create a second entry for the caster.
    /// </summary>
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

    /// <summary>
    /// An effect is found only while it stands in the ActiveEffects of an ability. Once it has left
    /// them, the trigger for a single effect treats it as one without an owner.
    /// </summary>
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

    /// <summary>
    /// Keeps the order of those that remain. It runs after the walks and not within them, so an
    /// ability that has just ended can still be given its AgeExpiration trigger.
    /// </summary>
    private void CleanExpiredAbilities() => _activatedAbilities.RemoveAll(static ability => !ability.IsActive);

    /// <summary>The cells in order. The caller disposes the list.</summary>
    public ListPool.List<CellCoord> ProcessTargets(
        BoardTargetType targetType,
        BattleEnvironmentParameters parameters,
        CellCoord previousTarget,
        int spawnNumber,
        bool prioritizeSpecialTiles,
        bool ignoreOccupiedCoordinates,
        List<EffectLogic>? leafList)
    {
        // Stays empty unless asked for, and then no cell is ruled out as occupied.
        using var occupied = ListPool.GetList<CellCoord>();
        if (ignoreOccupiedCoordinates)
        {
            using var effects = GetAllActiveEffects(AbilityContextType.Board);
            foreach (var effect in effects)
            {
                // The validity check is needed because abilities also follow board effects that no
                // tile has taken, and these need not name a cell on the board.
                if (!effect.Model.Expired && parameters.Grid.CoordinatesAreValid(effect.BoardRecipientCoordinates))
                {
                    occupied.Add(effect.BoardRecipientCoordinates);
                }
            }
        }

        // Not disposed here, unlike the list of occupied cells, because it passes to the caller.
        var result = ListPool.GetList<CellCoord>();
        new BoardTargeting(parameters.Grid, Rng, previousTarget, occupied, leafList ?? [])
            .Choose(targetType, spawnNumber, prioritizeSpecialTiles, result);
        return result;
    }

    /// <summary>Puts a copy of an effect on a cell, without what would copy or strike again.</summary>
    public BattleAction? DuplicateEffectOnTile(
        EffectModel original, CellCoord target, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        // The copy runs under the ability of the original's caster. Once that ability is gone
        // nothing is placed.
        if (FindByCaster(original.Caster) is not { } ability)
        {
            return null;
        }

        // The behaviours below are created against this copy, so the new effect has a model of its
        // own and does not share the original's.
        var copy = original.DeepCopy();
        using var behaviours = ListPool.GetList<IBehaviourLogic>();
        foreach (var model in copy.BehaviourModels)
        {
            // Only the running behaviours are filtered; the copied model still lists all of them.
            // For a model with Duplicate, Damage and one other behaviour, just the last gets its
            // logic. Without the first exclusion a copy could make further copies.
            var isLeftOut = model is BoardBehaviourModel { LogicType: BoardBehaviourType.Duplicate }
                or DragonBehaviourModel { LogicType: DragonBehaviourType.Damage };
            if (!isLeftOut && BattleUtil.CreateBehaviour(model, copy) is { } behaviour)
            {
                behaviours.Add(behaviour);
            }
        }

        var effect = new EffectLogic(copy, behaviours) { EffectVisualFlag = EffectVisualType.IsDuplicate };
        var action = ApplyEffectOnTarget(effect, target, parameters, tickedEffects);
        // Runs whether or not the tile has accepted the copy; only the ticking list depends on
        // that.
        ability.AddNewEffectObject(effect);
        return action;
    }

    private BattleAction? ApplyBoardEffect(
        EffectModel model,
        PersistentAbility ability,
        BattleEnvironmentParameters parameters,
        ref CellCoord previousTarget,
        List<ITickable> tickedEffects)
    {
        // One behaviour that avoids occupied cells is enough to keep the whole effect away from
        // them.
        var avoidsOccupied = model.BehaviourModels.Exists(static behaviour =>
            behaviour is BoardBehaviourModel board && board.LogicType.IgnoreOccupiedCoordinates());
        using var cells = ProcessTargets(
            model.Data.BoardTarget, parameters, previousTarget, model.Data.SpawnNumber, model.Data.PrioritizeSpecialTiles, avoidsOccupied, null);
        if (cells.Count == 0)
        {
            return null;
        }

        // Remembers the last cell, whereas the dragon path remembers its first target. After the
        // cells (1,2) and (4,0), a later template of this trigger starts from (4,0).
        previousTarget = cells[^1];
        var isWithheld = IsWithheld(model);
        // A withheld effect does not claim the place of the first board effect, so a later
        // template can still take it and be shown with the cast.
        var isFirst = !isWithheld && ability.FirstBoardTargets is null;
        if (isFirst)
        {
            ability.FirstBoardTargets = [.. cells];
        }

        using var actions = ListPool.GetList<BattleAction>();
        foreach (var cell in cells)
        {
            // The effect is placed even when it is withheld; only its step is kept out of the
            // result.
            var step = ApplyBoardEffect(model, ability, cell, parameters, tickedEffects, out _);
            (isFirst ? ability.FirstBoardEffectActions : actions).AddIfNotNull(isWithheld ? null : step);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// Whether only the other side leaves the effect on the board. From this one it ends with the cast, and seeing it come and go would look as if
    /// dragons harmed their own team.
    /// </summary>
    private bool IsWithheld(EffectModel model) => model.BehaviourModels.Exists(behaviour =>
        behaviour is EffectBehaviourModel { LogicType: EffectBehaviourType.Destroy, Trigger: TriggerType.AbilityCast }
        && behaviour.BehaviourData.TriggerTurn == battle.CurrentTurnPhase);

    /// <summary>The ability follows the effect even when no tile has taken it.</summary>
    private BattleAction? ApplyBoardEffect(
        EffectModel model,
        PersistentAbility ability,
        CellCoord cell,
        BattleEnvironmentParameters parameters,
        List<ITickable> tickedEffects,
        out EffectLogic effect)
    {
        // Built anew for each cell, so every cell gets its own deep copy of the model and the
        // effects can run down separately.
        effect = CreateBoardEffect(model);
        var action = ApplyEffectOnTarget(effect, cell, parameters, tickedEffects);
        ability.AddNewEffectObject(effect);
        return action;
    }

    /// <summary>
    /// Turns a template into an effect with its own model. Behaviour models for which
    /// CreateBehaviour gives null are left out of the running behaviours.
    /// </summary>
    private static EffectLogic CreateBoardEffect(EffectModel model)
    {
        var copy = model.DeepCopy();
        using var behaviours = ListPool.GetList<IBehaviourLogic>();
        foreach (var behaviourModel in copy.BehaviourModels)
        {
            if (BattleUtil.CreateBehaviour(behaviourModel, copy) is { } behaviour)
            {
                // The support goes in before the behaviour that needs it, and only if no earlier
                // one is a toggle. So ToggleOn followed by ToggleOff becomes Toggle, ToggleOn,
                // ToggleOff: the second finds the toggle that the first has brought.
                if (GetSupportBehaviour(behaviour, behaviours) is { } support)
                {
                    behaviours.Add(support);
                }

                behaviours.Add(behaviour);
            }
        }

        return new EffectLogic(copy, behaviours);
    }

    /// <summary>
    /// The dragon version reports through an out parameter whether the effect was taken; this one
    /// does not. A null result therefore does not prove a refusal, and callers that need the answer
    /// must look elsewhere.
    /// </summary>
    private static BattleAction? ApplyEffectOnTarget(
        EffectLogic effect, CellCoord target, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        // The validity check has to come first, because it guards the access to the grid. A tile
        // that is already being removed takes no new effect.
        if (!parameters.Grid.CoordinatesAreValid(target) || parameters.Grid[target] is not IKelvarTile { IsBeingRemoved: false } tile)
        {
            return null;
        }

        var action = tile.GainEffect(effect, out var accepted);
        if (accepted)
        {
            tickedEffects.Add(effect);
        }

        return action;
    }

    /// <summary>What switches toggles on or off needs one of its own.</summary>
    private static ToggleBoardBehaviour? GetSupportBehaviour(IBehaviourLogic newLogic, List<IBehaviourLogic> currentBehaviours) =>
        newLogic is ToggleOnBoardBehaviour or ToggleOffBoardBehaviour && !currentBehaviours.Exists(static other => other is ToggleBoardBehaviour)
            ? new(BattleUtil.CreateBehaviourModel(BoardBehaviourType.Toggle, BoardTargetType.Self, TriggerType.Invalid, "supportBeh"))
            : null;

    /// <summary>Tells every ability whose toggles are all off.</summary>
    public BattleAction? AttemptToggleOffTrigger(BattleEnvironmentParameters parameters)
    {
        using var abilities = _activatedAbilities.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        using var ticked = ListPool.GetList<ITickable>();
        foreach (var ability in abilities)
        {
            // Checked when the turn of the ability comes, not beforehand, so toggles that an
            // earlier ability has switched in this loop are seen in their new state.
            if (AreAllTogglesOff(ability))
            {
                actions.AddIfNotNull(ActivateTrigger(ability, TriggerType.AllTogglesOff, parameters, ticked, skipAgeCheck: false));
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
            // Allies and Enemies are meant from the caster's point of view, so each ability needs
            // the parameters of its own side.
            var parameters = ability.Caster.IsPlayer ? playerParams : enemyParams;
            // ApplyTemplates does nothing for this trigger, so only live effects hear of it. The
            // age check stays on, as it is what holds back those that have not reached their age.
            actions.AddIfNotNull(ActivateTrigger(ability, TriggerType.AgeEquals, parameters, ticked, skipAgeCheck: false));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// An ability without any toggle gives false, or it would be told on every attempt. Two toggles
    /// that are off give true; one off and one on give false.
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

    /// <summary>The targets in order; a barrage can hit the same dragon several times.</summary>
    public ListPool.List<BattleDragonModel> ProcessTargets(
        DragonTargetType targetType,
        BattleDragonModel caster,
        BattleEnvironmentParameters parameters,
        BattleDragonModel? previousTarget = null,
        int barrageTargetCount = 0,
        List<BattleDragonModel>? lowPriorityTargets = null)
    {
        var result = ListPool.GetList<BattleDragonModel>();
        // Returns before anything is drawn, so a hostile choice without enemies leaves the
        // generator untouched.
        if (targetType.IsHostile() && parameters.Enemies.Count == 0)
        {
            return result;
        }

        // Looked up for friendly target types as well, because a taunt among the enemies also
        // keeps ChooseMainTarget from using the focused dragon.
        using var taunters = GetTaunting(parameters.Enemies);
        var isTaunted = taunters.Count > 0 && targetType.IsHostile();
        // This is null only when there are no enemies, which hostile types have ruled out above.
        // The cases below that use main with a null-forgiving mark rely on that, so a new one must
        // belong to a hostile type or check for null.
        var main = isTaunted ? Rng.RandomElement(taunters) : ChooseMainTarget(caster, parameters, taunters.Count, lowPriorityTargets);
        // Types that a taunt does not bind alone go on to the switch. There AllEnemies, for
        // example, still reaches everyone, and main is the taunter for those that use it.
        if (isTaunted && targetType.IsTauntSoleTarget())
        {
            result.Add(main!);
            return result;
        }

        // A type without a case gives an empty list, which the callers take as no target and so
        // place no effect.
        switch (targetType)
        {
            case DragonTargetType.AllAllies:
                result.AddRange(parameters.Allies);
                break;
            case DragonTargetType.AllEnemies:
                result.AddRange(parameters.Enemies);
                break;
            case DragonTargetType.ExcludeSelf:
                result.AddRange(parameters.Allies);
                result.Remove(caster);
                break;
            case DragonTargetType.PreviousEffectTarget:
                // A taunt draws the effect away from an enemy or from nobody, but not from a
                // dragon on the caster's own side. With no taunt and no previous target the list
                // stays empty.
                var isHarmless = previousTarget is not null && previousTarget.IsPlayer == caster.IsPlayer;
                AddIfPresent(result, isTaunted && !isHarmless ? main : previousTarget);
                break;
            case DragonTargetType.Ricochet:
                result.Add(main!);
                // Adds one more enemy other than main. With enemies A, B and C and main B, index 1
                // is left out and A or C is drawn; if B stands alone, it stays the only target.
                AddRandomElementsFromPool(result, parameters.Enemies, 1, parameters.Enemies.IndexOf(main!));
                break;
            case DragonTargetType.Self:
                result.Add(caster);
                break;
            case DragonTargetType.SingleEnemy:
                result.Add(main!);
                break;
            case DragonTargetType.WeakestAlly:
                // Gives nobody when all allies are exhausted, since exhausted dragons are passed
                // over.
                AddIfPresent(result, FindWeakestDragonAmongst(parameters.Allies, excluded: null));
                break;
            case DragonTargetType.Nurture:
            case DragonTargetType.Retaliation:
                // The caster never counts here, so a caster without another standing ally finds no
                // target.
                AddIfPresent(result, FindWeakestDragonAmongst(parameters.Allies, excluded: caster));
                break;
            case DragonTargetType.Barrage:
                AddBarrage(result, main!, parameters.Enemies, barrageTargetCount, isTaunted);
                break;
        }

        return result;
    }

    /// <summary>Whom the first effect of an ability would reach now; dragons of the second list only when no other is left.</summary>
    public ListPool.List<BattleDragonModel> ProcessTargets(BattleAbility ability, List<BattleDragonModel>? previousTargets)
    {
        // The ability must have at least one effect model. No previous target is passed on, as
        // nothing has been hit yet, and the parameters are those of the caster's side.
        var first = ability.EffectModels[0];
        return ProcessTargets(
            first.Data.DragonTarget,
            ability.Caster,
            battle.GetStandardEnvironmentParameters(ability.Caster.IsPlayer),
            null,
            first.Data.BarrageTargetCount,
            previousTargets);
    }

    /// <summary>Whether a cast would find targets. This draws like the cast itself.</summary>
    public bool AbilityHasValidTargets(BattleAbility ability)
    {
        // Without dragon effects no cell is searched for: having a board effect is enough, and
        // nothing is drawn.
        if (!ability.HasDragonEffects())
        {
            return ability.HasBoardEffects();
        }

        // An ability with such a pool is judged by the pool and not by its first effect. The
        // handler passes itself along for that check.
        if (MultipleHitDragonMetaBehaviour.FirstPool(ability) is { } firstPool)
        {
            return MultipleHitDragonMetaBehaviour.HasValidTargets(firstPool, this);
        }

        using var targets = ProcessTargets(ability, null);
        return targets.Count > 0;
    }

    /// <summary>The standing dragon with the smallest share of its health left; of equals the first.</summary>
    public static BattleDragonModel? FindWeakestDragonAmongst(List<BattleDragonModel> dragons, BattleDragonModel? excluded)
    {
        // The strict comparison keeps the earlier of two equals. For ratios 0.5, 0.3 and 0.3 the
        // second dragon wins, and if it is exhausted or excluded the third does. When nobody
        // qualifies the result is null.
        BattleDragonModel? weakest = null;
        foreach (var dragon in dragons)
        {
            if (dragon != excluded && !dragon.Exhausted && (weakest is null || dragon.StaminaFillRatio < weakest.StaminaFillRatio))
            {
                weakest = dragon;
            }
        }

        return weakest;
    }

    /// <summary>The dragons that carry a taunt.</summary>
    internal static ListPool.List<BattleDragonModel> GetTaunting(List<BattleDragonModel> dragons)
    {
        // Keeps the order of the given dragons, on which the draw among several taunters depends.
        // The caller disposes the list.
        var taunting = ListPool.GetList<BattleDragonModel>();
        foreach (var dragon in dragons)
        {
            if (dragon.HasEffectWithBehaviour<TauntDragonBehaviour>())
            {
                taunting.Add(dragon);
            }
        }

        return taunting;
    }

    /// <summary>The focused enemy, otherwise one drawn: also for targets that need none, because the draw is part of every choice.</summary>
    private BattleDragonModel? ChooseMainTarget(
        BattleDragonModel caster, BattleEnvironmentParameters parameters, int taunterCount, List<BattleDragonModel>? lowPriorityTargets)
    {
        // The focus belongs to the player, so enemy casters always draw. It also gives way to a
        // taunt and to a list of less wanted targets, which could otherwise contain the focused
        // dragon itself.
        var hasFocus = caster.IsPlayer && taunterCount == 0 && lowPriorityTargets is not { Count: > 0 };
        // Taking the focused dragon costs no draw, while an exhausted one falls through to the
        // draw below.
        if (hasFocus && parameters.FocusedDragon is { Exhausted: false } focused)
        {
            return focused;
        }

        // Reached by friendly target types, which may be chosen without any enemy; hostile ones
        // have returned earlier.
        if (parameters.Enemies.Count == 0)
        {
            return null;
        }

        using var candidates = parameters.Enemies.ToPooledList();
        // With three enemies and two of low priority, one candidate is left. With three and three
        // nothing is removed, since the draw needs at least one candidate.
        if (lowPriorityTargets is not null && lowPriorityTargets.Count < parameters.Enemies.Count)
        {
            candidates.RemoveAll(lowPriorityTargets.Contains);
        }

        return Rng.RandomElement(candidates);
    }

    /// <summary>Further hits on drawn enemies, never two in a row on the same one unless there is no other.</summary>
    private void AddBarrage(
        List<BattleDragonModel> result, BattleDragonModel main, List<BattleDragonModel> enemies, int count, bool isTaunted)
    {
        // The main target is hit even if the count is 0 or 1, so a barrage never comes back empty.
        result.Add(main);
        while (result.Count < count)
        {
            // Needed for the loop to end: a single enemy would always equal the last hit and be
            // turned down for ever. A taunter takes all hits, and neither case draws anything.
            if (isTaunted || enemies.Count == 1)
            {
                result.Add(main);
                continue;
            }

            var next = Rng.RandomElement(enemies);
            // A draw that repeats the last hit is thrown away but has still moved the generator.
            // With main A, a count of 3 and the draws A, B, A, the hits are A, B, A after three
            // draws for two places.
            if (next != result[^1])
            {
                result.Add(next);
            }
        }
    }

    private void AddRandomElementsFromPool(
        List<BattleDragonModel> targets, List<BattleDragonModel> pool, int nbDragonsToAdd, int excludedIndex)
    {
        // Candidates are removed from a copy, because the pool passed in is the parameters' own
        // list of enemies.
        using var candidates = pool.ToPooledList();
        // IndexOf gives -1 for a dragon that is not in the pool, and then nobody is excluded.
        if (excludedIndex >= 0)
        {
            candidates.RemoveAt(excludedIndex);
        }

        // Chosen dragons leave the candidates, so none is added twice from one place in the pool.
        // It ends early when the candidates run out: two asked for from a pool of one give one.
        for (var i = 0; i < nbDragonsToAdd && candidates.Count > 0; i++)
        {
            var chosen = Rng.Next(candidates.Count);
            targets.Add(candidates[chosen]);
            candidates.RemoveAt(chosen);
        }
    }

    private static void AddIfPresent(List<BattleDragonModel> targets, BattleDragonModel? dragon)
    {
        if (dragon is not null)
        {
            targets.Add(dragon);
        }
    }

    /// <summary>Gives an effect to a dragon, which may refuse it.</summary>
    public BattleAction? ApplyEffectOnTarget(
        EffectLogic effect, BattleDragonModel target, List<ITickable> tickedEffects, out bool effectGained)
    {
        // The action is returned whatever the answer; only the entry for ticking depends on it.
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
        // Checked before the target is touched, so without an ability of the caster the dragon
        // never sees the effect.
        if (FindByCaster(effect.Model.Caster) is not { } ability)
        {
            return null;
        }

        var action = ApplyEffectOnTarget(effect, target, tickedEffects, out _);
        ability.AddNewEffectObject(effect);
        return action;
    }

    /// <summary>
    /// Dragons and cells are remembered separately, so a board template in between does not change
    /// which dragon the next dragon template finds. Other target types do nothing.
    /// </summary>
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
        if (targets.Count == 0)
        {
            return null;
        }

        // Draws for each such template, and changes both the order of the steps and the dragon
        // remembered below.
        if (!model.Data.DragonTarget.IsTargetOrderRequired())
        {
            Rng.Shuffle(targets);
        }

        previousTarget = targets[0];
        // True for just one template until the firsts are reset. Its steps are kept on the
        // ability, for Present or the global trigger to collect, and later templates return theirs
        // directly.
        var isFirst = ability.FirstDragonTargets is null;
        ability.FirstDragonTargets ??= [.. targets];
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var target in targets)
        {
            var step = ApplyDragonEffect(model, ability, target, tickedEffects, out _);
            (isFirst ? ability.FirstDragonEffectActions : actions).AddIfNotNull(step);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    private BattleAction? ApplyDragonEffect(
        EffectModel model, PersistentAbility ability, BattleDragonModel target, List<ITickable> tickedEffects, out EffectLogic effect)
    {
        effect = EffectLogic.FromModel(model);
        var action = ApplyEffectOnTarget(effect, target, tickedEffects, out var accepted);
        // Unlike a board effect, a refused dragon effect is not followed by the ability, so it
        // hears no later trigger from it.
        if (accepted)
        {
            ability.AddNewEffectObject(effect);
        }

        return action;
    }

    /// <summary>Ends everything and places the server's effects. None of them acts again for it.</summary>
    public BattleAction? ForceAbilityState(
        AbilityState state,
        BattleEnvironmentParameters playerContextParameters,
        BattleEnvironmentParameters enemyContextParameters,
        List<ITickable> playerTicks,
        List<ITickable> enemyTicks)
    {
        using var actions = ListPool.GetList<BattleAction>();
        // Must come first, or the effects placed below would be removed together with the old
        // ones.
        actions.AddIfNotNull(ClearAllEffects());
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
        if (abilityState.CasterIndex < 0 || abilityState.CasterIndex >= parameters.Allies.Count)
        {
            return;
        }

        var caster = parameters.Allies[abilityState.CasterIndex];
        var effects = abilityState.Effects ?? [];
        // The templates can include those of other abilities, so this entry may know more steps
        // than the caster's own ability has.
        var ability = new PersistentAbility(caster.Ability, CollectTemplates(caster, effects), caster.Ability.AbilityId + "_forcedState");
        // Added before its effects are restored, and kept even if none can be placed; the next
        // sweep takes it out if it is not active.
        _activatedAbilities.Add(ability);
        foreach (var effectState in effects)
        {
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
        // Each foreign ability is needed once, however many saved effects came from it. Null or
        // empty ids and the caster's own are left out, as those templates are already in the list.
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
        // Board effects need CreateBoardEffect, which adds the supporting toggles that a saved
        // state does not name as effects.
        var effect = isOnDragon ? EffectLogic.FromModel(template) : CreateBoardEffect(template);
        effect.CastTriggerFlag = true;
        // Set before placing, so the target already meets the effect with its saved number of
        // ticks.
        effect.Model.NbTicksRemaining = state.NbTicksRemaining;
        var cell = new CellCoord(state.BoardTargetCoords?.X ?? -1, state.BoardTargetCoords?.Y ?? -1);
        var isPlaced = false;
        if (!isOnDragon && parameters.Grid.CoordinatesAreValid(cell))
        {
            actions.AddIfNotNull(ApplyEffectOnTarget(effect, cell, parameters, tickedEffects));
            isPlaced = true;
        }
        else if (isOnDragon && BattleSnapshot.GetDragonTargetFromIndex(template, state, parameters.Allies, parameters.Enemies) is { } bearer)
        {
            actions.AddIfNotNull(ApplyEffectOnTarget(effect, bearer, tickedEffects, out isPlaced));
        }

        // An effect that was not placed is dropped entirely: it gets no links and the ability does
        // not follow it.
        if (!isPlaced)
        {
            return;
        }

        actions.AddIfNotNull(effect.RestoreLinks());
        effect.Model.TurnCast = state.TurnCast;
        ability.AddNewEffectObject(effect);
    }

    /// <summary>The first effects of a cast are shown as what the ability does when it hits.</summary>
    private static BattleAction? Present(BattleAbility ability, PersistentAbility activated, List<ITickable> tickedEffects)
    {
        using var actions = ListPool.GetList<BattleAction>();
        // Dragons and cells are shown independently, so a cast that reaches both gives two steps,
        // the dragons' first.
        if (activated.FirstDragonTargets is { Count: > 0 } dragons)
        {
            var overtime = GetOvertimeBehaviours(tickedEffects);
            var step = MainAbilityTriggersOnlyCast(ability)
                ? new PlayDragonAbilityChargeVfxBattleAction(dragons, ability.Caster, overtime, canSoftComplete: true)
                : new PlayDragonAbilityVfxBattleAction(dragons, ability.Caster, overtime, canSoftComplete: true);
            // The steps of the effects become part of the step that shows the hit, which is why
            // they were kept out of the trigger's own action.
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

    /// <summary>The ability itself shows nothing but how it is charged; the abilities that it casts show the rest.</summary>
    private static bool MainAbilityTriggersOnlyCast(BattleAbility ability) =>
        ability.FirstBehaviour is DragonBehaviourModel first && first.LogicType.IsTriggersOnlyCharge();

    private static List<DragonBehaviourLogic> GetOvertimeBehaviours(List<ITickable> effects)
    {
        var overtime = new List<DragonBehaviourLogic>();
        foreach (var effect in effects)
        {
            // The cast demands that every entry is an EffectLogic; any other ITickable throws.
            // KickstartAbility hands on its caller's list, so that list must meet this too.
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

    /// <summary>Lets the screen add what the ability shows for a trigger that has led to something.</summary>
    private static BattleAction? TryTriggerVfx(PersistentAbility ability, BattleAction? action, TriggerType trigger)
    {
        // A trigger without any result stays null, so callers can tell that nothing has happened.
        if (action is null)
        {
            return null;
        }

        var group = new BattleActionGroup(canSoftComplete: true);
        group.Add(action);
        group.Add(new LaunchTriggerVfxBattleAction(ability.Source, trigger));
        return group;
    }

    /// <summary>One trigger for every active ability of a caster.</summary>
    public BattleAction? ActivateTrigger(
        BattleDragonModel originalCaster, TriggerType trigger, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        using var abilities = _activatedAbilities.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var ability in abilities)
        {
            // Tested on each turn of the loop, because an earlier ability may have ended this one
            // while it still stands in the copy.
            if (ability.IsActive && ability.Caster == originalCaster)
            {
                actions.AddIfNotNull(ActivateTrigger(ability, trigger, parameters, tickedEffects, skipAgeCheck: false));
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
                // Emptied for each ability, so that the two lists read after the trigger hold only
                // steps of this trigger. No presentation is built here, and without those two
                // lines the steps of the first effects would be lost.
                ability.ResetFirsts();
                actions.AddIfNotNull(ActivateTrigger(ability, trigger, parameters, tickedEffects, skipAgeCheck: false));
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
        // Stays false unless the ability reacts to its expiry below, so false does not mean that
        // the caster is an enemy.
        isPlayer = false;
        if (FindByEffect(effect) is not { } ability)
        {
            CleanExpiredAbilities();
            return effect.DirectTrigger(trigger, skipAgeCheck);
        }

        // An ability that has ended but is not yet swept out keeps its effects from reacting.
        if (!ability.IsActive)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        actions.AddIfNotNull(effect.DirectTrigger(trigger, skipAgeCheck));
        // Both parts matter: the trigger must have left no live effect, and this one must have run
        // out by age. An effect ended in another way gives no follow-up.
        if (ability.ActiveEffects.Count == 0 && effect.Model.NaturalExpired)
        {
            // The side is known only now, so the parameters are made through the factory, and only
            // when they are needed.
            isPlayer = ability.Caster.IsPlayer;
            actions.AddIfNotNull(ActivateTrigger(
                ability, TriggerType.AgeExpiration, parametersFactory(isPlayer), tickedEffects, skipAgeCheck));
        }

        CleanExpiredAbilities();
        return TryTriggerVfx(ability, BattleAction.ConsolidateToGroup(actions, canSoftComplete: true), trigger);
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
        // Comes before the effects are told, so an effect that this trigger has just placed hears
        // the same trigger in the same pass.
        ApplyTemplates(ability, trigger, parameters, tickedEffects, actions);
        var haveAllRunOut = TellEffects(ability, trigger, skipAgeCheck, actions);
        // The first test stops the recursion after one step, since the follow-up itself runs with
        // AgeExpiration. TellEffects gives true for an empty list, so an ability that had no live
        // effects to tell gets the follow-up as well.
        if (trigger != TriggerType.AgeExpiration && ability.ActiveEffects.Count == 0 && haveAllRunOut)
        {
            actions.AddIfNotNull(ActivateTrigger(ability, TriggerType.AgeExpiration, parameters, tickedEffects, skipAgeCheck));
        }

        return TryTriggerVfx(ability, BattleAction.ConsolidateToChain(actions, canSoftComplete: true), trigger);
    }

    private void ApplyTemplates(
        PersistentAbility ability,
        TriggerType trigger,
        BattleEnvironmentParameters parameters,
        List<ITickable> tickedEffects,
        List<BattleAction> actions)
    {
        // This trigger is meant for live effects alone, so templates are not applied even if they
        // name it.
        if (trigger == TriggerType.AgeEquals)
        {
            return;
        }

        // Starts empty for each ability and trigger, so a template can aim only at what an earlier
        // template of this same run has hit.
        var previous = new PreviousTargets();
        foreach (var template in ability.EffectModelTemplates)
        {
            if (template.Trigger == trigger)
            {
                actions.AddIfNotNull(ApplyEffect(template, ability, parameters, ref previous, tickedEffects));
            }
        }
    }

    private static bool TellEffects(PersistentAbility ability, TriggerType trigger, bool skipAgeCheck, List<BattleAction> actions)
    {
        var haveAllRunOut = true;
        // Effects may leave ActiveEffects while they react, which would break a walk over the list
        // itself.
        using var effects = ability.ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            // When an ability is cast again, effects from the earlier cast stay silent and only
            // the newly placed ones are told. A skipped effect has no say in the result either.
            if (trigger == TriggerType.AbilityCast && effect.CastTriggerFlag)
            {
                continue;
            }

            actions.AddIfNotNull(effect.DirectTrigger(trigger, skipAgeCheck));
            // One effect that lives on or was ended by other means makes the result false for
            // good: of three effects, two run out by age and one destroyed give false.
            haveAllRunOut &= effect.Model.Expired && effect.Model.NaturalExpired;
            // Set after any trigger and not just a cast, so an effect that has once been told
            // something no longer reacts to a cast.
            effect.CastTriggerFlag = true;
        }

        return haveAllRunOut;
    }

    /// <summary>What an effect of the same trigger can aim at again.</summary>
    private struct PreviousTargets()
    {
        public BattleDragonModel? Dragon;
        /// <summary>
        /// Stands for no cell yet; a plain default would be (0,0). The struct is passed on by
        /// reference, or what a template writes here would be lost with its copy.
        /// </summary>
        public CellCoord Cell = new(-1, -1);
    }
}
