/*
 * Puts the effects of abilities on tiles. For each effect model, cells are chosen first, then each
 * cell gets its own deep copy with fresh behaviours, and the tile decides whether to take it. The
 * effect is added to its PersistentAbility either way, but counts as ticked only when the tile
 * accepts it and returns an action. The last cell chosen is handed on as the starting point for
 * later targeting, and an effect already placed can be duplicated onto a further cell.
 */
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Places effects on the board.</content>
public sealed partial class BattleAbilityHandler
{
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
        using var occupied = ListPool.GetList<CellCoord>();
        // Without this flag the occupied list stays empty, so no cell is marked as taken.
        if (ignoreOccupiedCoordinates)
        {
            using var effects = GetAllActiveEffects(AbilityContextType.Board);
            foreach (var effect in effects)
            {
                // Expired effects no longer hold their cell, and coordinates outside the grid are
                // left out.
                if (!effect.Model.Expired && parameters.Grid.CoordinatesAreValid(effect.BoardRecipientCoordinates))
                {
                    occupied.Add(effect.BoardRecipientCoordinates);
                }
            }
        }

        var result = ListPool.GetList<CellCoord>();
        // The same Rng goes into the targeting, so a choice made here can shift later draws.
        new BoardTargeting(parameters.Grid, Rng, previousTarget, occupied, leafList ?? [])
            .Choose(targetType, spawnNumber, prioritizeSpecialTiles, result);
        return result;
    }

    /// <summary>Puts a copy of an effect on a cell, without what would copy or strike again.</summary>
    public BattleAction? DuplicateEffectOnTile(
        EffectModel original, CellCoord target, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        // The copy must belong to an ability of the original's caster; when none is found, nothing
        // is placed.
        if (FindByCaster(original.Caster) is not { } ability)
        {
            return null;
        }

        var copy = original.DeepCopy();
        using var behaviours = ListPool.GetList<IBehaviourLogic>();
        foreach (var model in copy.BehaviourModels)
        {
            // Only the behaviours are left out; their models stay in the copy. Without Duplicate
            // the copy cannot spawn further copies, and without Damage it does not hit a second
            // time.
            var isLeftOut = model is BoardBehaviourModel { LogicType: BoardBehaviourType.Duplicate }
                or DragonBehaviourModel { LogicType: DragonBehaviourType.Damage };
            if (!isLeftOut && BattleUtil.CreateBehaviour(model, copy) is { } behaviour)
            {
                behaviours.Add(behaviour);
            }
        }

        var effect = new EffectLogic(copy, behaviours) { EffectVisualFlag = EffectVisualType.IsDuplicate };
        var action = ApplyEffectOnTarget(effect, target, parameters, tickedEffects);
        // Added even when the tile refused the effect and the action is null.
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
        // One board behaviour that asks for it is enough to keep the whole effect off occupied
        // cells.
        var avoidsOccupied = model.BehaviourModels.Exists(static behaviour =>
            behaviour is BoardBehaviourModel board && board.LogicType.IgnoreOccupiedCoordinates());
        using var cells = ProcessTargets(
            model.Data.BoardTarget, parameters, previousTarget, model.Data.SpawnNumber, model.Data.PrioritizeSpecialTiles, avoidsOccupied, null);
        // Leaves previousTarget and FirstBoardTargets untouched, so a later effect can still be
        // the first to set them.
        if (cells.Count == 0)
        {
            return null;
        }

        // The next effect starts from the last cell: after cells A, B and C it is given C.
        previousTarget = cells[^1];
        // Must be read before the next line fills FirstBoardTargets, or no effect would count as
        // the first. The cells are copied because the pooled list is given back at the end.
        var isFirst = ability.FirstBoardTargets is null;
        ability.FirstBoardTargets ??= [.. cells];
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var cell in cells)
        {
            // Steps of the first effect to find cells go to FirstBoardEffectActions on the
            // ability, not into the returned group; later effects fill the group.
            var step = ApplyBoardEffect(model, ability, cell, parameters, tickedEffects, out _);
            (isFirst ? ability.FirstBoardEffectActions : actions).AddStep(step);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>The ability follows the effect even when no tile has taken it.</summary>
    private BattleAction? ApplyBoardEffect(
        EffectModel model,
        PersistentAbility ability,
        CellCoord cell,
        BattleEnvironmentParameters parameters,
        List<ITickable> tickedEffects,
        out EffectLogic effect)
    {
        effect = CreateBoardEffect(model);
        var action = ApplyEffectOnTarget(effect, cell, parameters, tickedEffects);
        ability.AddNewEffectObject(effect);
        return action;
    }

    /// <summary>
    /// Copies the model for each cell, so that effects on different cells do not share it. Models
    /// for which no behaviour can be created are skipped.
    /// </summary>
    private static EffectLogic CreateBoardEffect(EffectModel model)
    {
        var copy = model.DeepCopy();
        using var behaviours = ListPool.GetList<IBehaviourLogic>();
        foreach (var behaviourModel in copy.BehaviourModels)
        {
            if (BattleUtil.CreateBehaviour(behaviourModel, copy) is { } behaviour)
            {
                // The support toggle has to come before the behaviour that switches it in the
                // list.
                AddSupportToggle(behaviour, behaviours);
                behaviours.Add(behaviour);
            }
        }

        return new EffectLogic(copy, behaviours);
    }

    private static BattleAction? ApplyEffectOnTarget(
        EffectLogic effect, CellCoord target, BattleEnvironmentParameters parameters, List<ITickable> tickedEffects)
    {
        // Refuses cells off the grid, tiles of another kind and tiles that are already being
        // removed.
        if (!parameters.Grid.CoordinatesAreValid(target) || parameters.Grid[target] is not IKelvarTile { IsBeingRemoved: false } tile)
        {
            return null;
        }

        var action = tile.GainEffect(effect, out var accepted);
        // An accepted effect without an action is not reported as ticked.
        if (accepted && action is not null)
        {
            tickedEffects.Add(effect);
        }

        return action;
    }

    /// <summary>What switches toggles on or off needs one of its own.</summary>
    private static void AddSupportToggle(IBehaviourLogic behaviour, List<IBehaviourLogic> behaviours)
    {
        if (behaviour is ToggleOnBoardBehaviour or ToggleOffBoardBehaviour && !behaviours.Exists(static other => other is ToggleBoardBehaviour))
        {
            behaviours.Add(new ToggleBoardBehaviour(
                BattleUtil.CreateBehaviourModel(BoardBehaviourType.Toggle, BoardTargetType.Self, TriggerType.Invalid, "supportBeh")));
        }
    }
}
