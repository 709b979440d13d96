/*
 * Runs board behaviours: each application finds target cells, turns them into tiles and hands them
 * one by one to the subclass. A subclass that copies its effect reports the copies through
 * AddLeaves, and they are kept only when the target type is AdjacentLeaf. Each later application
 * first drops the leaves cut off from the root, then passes the rest to the target search.
 * GetDoneAction deletes whatever leaves remain.
 */
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>A behaviour that acts on tiles. It may grow leaves: copies of its effect that live as long as they touch it.</summary>
public abstract class BoardBehaviourLogic(BoardBehaviourModel model) : BehaviourLogic<BoardBehaviourModel>(model)
{
    /// <summary>The cells beside a cell, in the order in which they are looked at.</summary>
    internal static readonly CellCoord[] Beside = [new(0, -1), new(0, 1), new(-1, 0), new(1, 0)];

    /// <summary>
    /// Filled only through AddLeaves. A deep copy of the behaviour starts with none.
    /// </summary>
    private readonly List<EffectLogic> _leafEffects = [];

    /// <summary>A root takes its leaves with it.</summary>
    public override BattleAction? GetDoneAction()
    {
        // The list is copied and emptied first, so the loop is unaffected if a deletion leads back
        // to this behaviour.
        using var leaves = _leafEffects.ToPooledList();
        _leafEffects.Clear();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var leaf in leaves)
        {
            actions.AddIfNotNull(leaf.DeleteEffect());
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    protected sealed override BattleAction? OnApply()
    {
        var parameters = Battle.GetStandardEnvironmentParameters(Caster.IsPlayer);
        using var actions = ListPool.GetList<BattleAction>();
        // Must come before GetTargetCells, which passes the leaves on to the search.
        actions.AddIfNotNull(CheckAdjacentLeaves(parameters.Grid));
        using var cells = GetTargetCells(parameters);
        // Tiles are gathered before the first is acted on, because an application may change the
        // grid.
        using var tiles = ListPool.GetList<IKelvarTile>();
        foreach (var cell in cells)
        {
            if (parameters.Grid.CoordinatesAreValid(cell) && parameters.Grid[cell] is IKelvarTile tile)
            {
                tiles.Add(tile);
            }
        }

        foreach (var tile in tiles)
        {
            actions.AddIfNotNull(OnApply(tile));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    protected abstract BattleAction? OnApply(IKelvarTile tileTarget);

    protected void AddLeaves(IEnumerable<EffectLogic> effects)
    {
        // With any other target type the copies are not tracked, so they outlive this behaviour.
        if (Model.SpecificData.Target == BoardTargetType.AdjacentLeaf)
        {
            _leafEffects.AddRange(effects);
        }
    }

    private ListPool.List<CellCoord> GetTargetCells(BattleEnvironmentParameters parameters)
    {
        var root = ParentEffect.BoardRecipientCoordinates;
        if (Model.SpecificData.Target == BoardTargetType.Self)
        {
            var cells = ListPool.GetList<CellCoord>();
            cells.Add(root);
            return cells;
        }

        // One cell is asked for per application. With an ApplyCount of 3 the search runs three
        // times, and each run sees the leaves added before it.
        return Battle.AbilityHandler.ProcessTargets(
            Model.SpecificData.Target,
            parameters,
            previousTarget: root,
            spawnNumber: 1,
            ParentEffect.Model.Data.PrioritizeSpecialTiles,
            Model.LogicType.IgnoreOccupiedCoordinates(),
            _leafEffects);
    }

    /// <summary>Deletes the leaves that no longer touch the root, directly or through other leaves.</summary>
    private BattleAction? CheckAdjacentLeaves(TileGrid grid)
    {
        if (_leafEffects.Count == 0 || Model.SpecificData.Target != BoardTargetType.AdjacentLeaf)
        {
            return null;
        }

        var connected = FindConnectedCells(grid);
        using var cutOff = ListPool.GetList<EffectLogic>();
        // Collected apart, since removing from _leafEffects while enumerating it would throw.
        cutOff.AddRange(_leafEffects.Where(leaf => !connected.Contains(leaf.BoardRecipientCoordinates)));
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var leaf in cutOff)
        {
            actions.AddIfNotNull(leaf.DeleteEffect());
            _leafEffects.Remove(leaf);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private HashSet<CellCoord> FindConnectedCells(TileGrid grid)
    {
        // Spreads outwards from the root. With the root at (2,2) and leaves at (2,3), (2,4) and
        // (4,2), the first two are reached; (4,2) is not, as (3,2) holds no leaf.
        var connected = new HashSet<CellCoord> { ParentEffect.BoardRecipientCoordinates };
        var open = new Queue<CellCoord>(connected);
        while (open.TryDequeue(out var cell))
        {
            foreach (var (dx, dy) in Beside)
            {
                var next = new CellCoord(cell.x + dx, cell.y + dy);
                // Add is false for a cell already seen, which ends the search.
                if (HoldsLeaf(grid, next) && connected.Add(next))
                {
                    open.Enqueue(next);
                }
            }
        }

        return connected;
    }

    /// <summary>
    /// A tile being removed or without effects breaks the link, as does a cell holding only effects
    /// from elsewhere.
    /// </summary>
    private bool HoldsLeaf(TileGrid grid, CellCoord cell) =>
        grid.CoordinatesAreValid(cell)
        && grid[cell] is IKelvarTile { IsBeingRemoved: false, ActiveEffects.Count: > 0 }
        && _leafEffects.Exists(leaf => leaf.BoardRecipientCoordinates == cell);
}
