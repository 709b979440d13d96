/*
 * Changes a board by asking its resolver, processor, collapser and generator what should happen,
 * then writing their answers into both the TileGrid and a MatchData record. A move begins with
 * SwapTiles or a tile effect. After a swap, ProcessGrid finds the runs, lets the processor judge
 * them and, if postProcess is set, goes on to the fall, the refill and the search for a remaining
 * move. One call is one step: runs made by falling or new tiles wait for the next call.
 * PostProcessGrid adds to the record it is given, whereas the operations before it clear theirs
 * first, so read a record before using it again.
 */
using Ombrel.Match3Engine.Utilities;

namespace Ombrel.Match3Engine;

/// <summary>
/// The operations that change a board. Each reports what it did in a <see cref="MatchData"/>; the modules of the board decide.
/// </summary>
public static class GridController
{
    /// <summary>
    /// Bounds the search in Initialize: when ten boards in a row have no swap, the tenth is kept.
    /// </summary>
    private const int MostFills = 10;

    /// <summary>Whether the player can do anything. A grid that is given is judged in place of the board's own.</summary>
    public static bool HasValidMoves(Match3InstanceData instanceData, TileGrid? postShuffleGrid = null) =>
        GridContainsTappableTiles(instanceData.TileGrid) || GridContainsPossibleMatches(instanceData, postShuffleGrid);

    /// <summary>
    /// Stops at the first swap found; a board without one is searched to the end. Tappable tiles do
    /// not count here, only in HasValidMoves.
    /// </summary>
    public static bool GridContainsPossibleMatches(Match3InstanceData instanceData, TileGrid? postShuffleGrid = null)
    {
        using var swaps = ListPool.GetList<TileSwap>();
        GetTileSwaps(instanceData, breakOnFind: true, swaps, postShuffleGrid);
        return swaps.Count > 0;
    }

    /// <summary>Fills the board anew, if it can with a board that has a move.</summary>
    public static void Initialize(Match3InstanceData instanceData, MatchData matchData)
    {
        using var newTiles = ListPool.GetList<BaseTile>();
        for (var attempt = 0; attempt < MostFills; attempt++)
        {
            // Record and board start empty on each attempt, or the record would still list the
            // tiles of rejected boards.
            matchData.Clear();
            instanceData.TileGrid.Clear();
            instanceData.Modules.Generator.GenerateFullGrid(instanceData.Modules.Resolver, instanceData, newTiles);
            PlaceGeneratedTilesInGrid(instanceData, matchData, newTiles);
            // Only swaps count, so a board whose sole move is a tap is rejected too. If the last
            // attempt fails as well, its tiles stay on the board and in the record, and
            // NoMoreMatches is not set.
            if (GridContainsPossibleMatches(instanceData))
            {
                return;
            }
        }
    }

    /// <summary>Exchanges two neighbouring tiles if that makes a run; otherwise refuses and changes nothing.</summary>
    public static bool SwapTiles(Match3InstanceData instanceData, TileSwap swap, MatchData matchData)
    {
        // Cleared before the checks, so a refusal leaves an empty record and not that of the step
        // before.
        matchData.Clear();
        var grid = instanceData.TileGrid;
        if (!grid.CoordinatesAreValid(swap.FromCoord) || !grid.CoordinatesAreValid(swap.ToCoord))
        {
            return false;
        }

        // The patterns also refuse empty cells, and they bind both tiles for the neighbour test.
        // The resolver comes last and judges the grid as it stands before the exchange.
        if (grid[swap.FromCoord] is not { CanMove: true } a
            || grid[swap.ToCoord] is not { CanMove: true } b
            || !TileGrid.TilesAreNeighbour(a, b)
            || !instanceData.Modules.Resolver.SwapCreatesMatch(grid, swap))
        {
            return false;
        }

        // Both tiles were read above, so overwriting the target cell loses nothing. The run itself
        // stays on the board until ProcessGrid is called; passing it the same swap lets the
        // processor place a special tile where the player's move ended.
        PutInCell(grid, a, swap.ToCoord);
        PutInCell(grid, b, swap.FromCoord);
        matchData.MoveTile(a, swap.ToCoord);
        matchData.MoveTile(b, swap.FromCoord);
        return true;
    }

    /// <summary>Fires a special tile; refuses a tile without an effect. Whether it may be tapped is the caller's question.</summary>
    public static bool UseTileEffect(Match3InstanceData instanceData, CellCoord coordinates, MatchData matchData, bool postProcess) =>
        UseTileEffects(instanceData, [coordinates], matchData, postProcess);

    /// <summary>Fires several special tiles in the same moment, if all of them have an effect.</summary>
    public static bool UseTileEffects(Match3InstanceData instanceData, ReadOnlySpan<CellCoord> cells, MatchData matchData, bool postProcess)
    {
        matchData.Clear();
        // All cells are checked before the first group is made, so a single empty cell or plain
        // tile refuses the whole call with the board untouched. An empty span passes and still
        // runs the post-processing if that is asked for.
        foreach (var cell in cells)
        {
            if (instanceData.TileGrid[cell] is not { HasEffect: true })
            {
                return false;
            }
        }

        using var groups = ListPool.GetList<TileGroup>();
        foreach (var cell in cells)
        {
            // One group for each cell keeps the effects apart. MatchProcessor merges only groups
            // that share a tile, as happens when a cell is given twice.
            groups.Add(GroupOf(instanceData.TileGrid[cell]!));
        }

        ProcessGrid(instanceData, matchData, postProcess, null, groups);
        return true;
    }

    /// <summary>Removes tiles as if they had been matched one by one, each with its own effect.</summary>
    public static void RemoveTiles(
        Match3InstanceData instanceData, IEnumerable<CellCoord> tileCoords, MatchData matchData, bool tilesAreMatched)
    {
        matchData.Clear();
        using var groups = ListPool.GetList<TileGroup>();
        foreach (var cell in tileCoords)
        {
            var tile = instanceData.TileGrid[cell]!;
            // Recorded before the processing, so the given tiles lead the removal list in the
            // given order. When the processor reports one of them again, the record keeps its
            // single entry.
            matchData.RemoveTile(tile);
            if (tilesAreMatched)
            {
                matchData.MatchTile(tile);
            }

            groups.Add(GroupOf(tile));
        }

        ProcessGrid(instanceData, matchData, postProcess: true, null, groups);
    }

    /// <summary>Gives every movable tile a random cell.</summary>
    public static void ShuffleGrid(Match3InstanceData instanceData, MatchData matchData)
    {
        matchData.Clear();
        using var tiles = ListPool.GetList<BaseTile>();
        // The generator must run before the board is cleared, since it gets its tiles from there.
        // After the clearing only the tiles it listed come back, at the coordinates they now
        // carry.
        instanceData.Modules.Generator.ShuffleGrid(instanceData.Modules.Resolver, instanceData, tiles);
        instanceData.TileGrid.Clear();
        foreach (var tile in tiles)
        {
            instanceData.TileGrid[tile.Coordinates] = tile;
            // The record skips tiles that cannot move, but a movable tile that drew its old cell
            // again is still listed.
            matchData.MoveTile(tile, tile.Coordinates);
        }
    }

    /// <summary>
    /// Keeps the tile's coordinates and the grid in step. The cell the tile leaves is not emptied:
    /// in a swap the other tile overwrites it, and CollapseGrid empties it itself.
    /// </summary>
    private static void PutInCell(TileGrid grid, BaseTile tile, CellCoord cell)
    {
        tile.Coordinates = cell;
        grid[cell] = tile;
    }

    /// <summary>
    /// The private ProcessGrid disposes the group after use, so a group made here has to be passed
    /// on to it.
    /// </summary>
    private static TileGroup GroupOf(BaseTile tile)
    {
        var group = TileGroup.Take();
        group.Add(tile);
        return group;
    }

    /// <summary>One cascade step: removes the marked tiles and every run.</summary>
    public static void ProcessGrid(Match3InstanceData instanceData, MatchData matchData, bool postProcess, TileSwap? swapAction)
    {
        matchData.Clear();
        // Comes before the search for runs, so marked tiles lead the record and already carry
        // IsBeingRemoved when the resolver reads the grid.
        CollectRemovedTiles(instanceData, matchData);
        using var groups = ListPool.GetList<TileGroup>();
        instanceData.Modules.Resolver.ResolveGrid(instanceData.TileGrid, groups, breakOnMatchFound: false);
        ProcessGrid(instanceData, matchData, postProcess, swapAction, groups);
    }

    /// <summary>Lets the tiles fall, fills the holes and looks whether a move is left.</summary>
    public static void PostProcessGrid(Match3InstanceData instanceData, MatchData matchData)
    {
        // The fall comes first because it decides which cells are left for new tiles. The search
        // for a move needs the refilled board, so it comes last.
        CollapseGrid(instanceData, matchData);
        GenerateNewtiles(instanceData, matchData);
        if (!HasValidMoves(instanceData))
        {
            matchData.SetNoMoreMatches();
        }
    }

    private static void ProcessGrid(
        Match3InstanceData instanceData, MatchData matchData, bool postProcess, TileSwap? swapAction, List<TileGroup> groups)
    {
        ProcessMatches(instanceData, matchData, groups, swapAction);
        // Disposing the list does not dispose the groups in it, hence this loop. Groups that
        // MatchProcessor merged away were disposed there and taken off the list, so they are not
        // disposed twice.
        foreach (var group in groups)
        {
            group.Dispose();
        }

        if (postProcess)
        {
            PostProcessGrid(instanceData, matchData);
        }
    }

    private static void ProcessMatches(
        Match3InstanceData instanceData, MatchData matchData, List<TileGroup> groups, TileSwap? swapAction)
    {
        var grid = instanceData.TileGrid;
        var results = instanceData.ProcessorResults;
        // The results are scratch that belongs to the board and is filled again by the next step,
        // so the loops below copy them into the record.
        instanceData.Modules.Processor.ProcessMatches(grid, groups, results, swapAction, instanceData.Random);
        foreach (var tile in results.MatchedTiles)
        {
            matchData.MatchTile(tile);
        }

        foreach (var tile in results.RemovedTiles)
        {
            matchData.RemoveTile(tile);
            // The tile is only marked and keeps its cell here; PostProcessGrid deals with the
            // holes. With postProcess off, marked tiles therefore remain on the grid after the
            // call.
            grid[tile.Coordinates]!.IsBeingRemoved = true;
        }

        foreach (var tile in results.ModifedTiles)
        {
            matchData.ModifyTile(tile);
            // The special tile takes the cell of the tile it was made from, so it must carry the
            // same coordinates.
            grid[tile.Coordinates] = tile;
        }

        matchData.SetTileWaves(results.TileMatchWaves);
    }

    /// <summary>Marked tiles are matched and removed as they are: their own effect does not fire here.</summary>
    private static void CollectRemovedTiles(Match3InstanceData instanceData, MatchData matchData)
    {
        foreach (var tile in instanceData.TileGrid)
        {
            // A tile already being removed was reported by an earlier step and must not be
            // reported twice.
            if (!tile.IsBeingRemoved && (tile.IsManuallyRemoved || tile.IsForceFired))
            {
                tile.IsBeingRemoved = true;
                matchData.RemoveTile(tile);
                matchData.MatchTile(tile);
            }
        }
    }

    private static void CollapseGrid(Match3InstanceData instanceData, MatchData matchData)
    {
        using var moves = ListPool.GetList<TileMove>();
        instanceData.Modules.Collapser.CollapseGrid(instanceData.TileGrid, moves);
        foreach (var move in moves)
        {
            // Has to be read before PutInCell, which overwrites the tile's coordinates.
            var emptied = move.Tile.Coordinates;
            PutInCell(instanceData.TileGrid, move.Tile, move.NewCoordinates);
            // Moves must be made in the order listed. With (2,1) to (2,0) and then (2,2) to (2,1),
            // the first empties (2,1) and the second fills it; the other way round, the second
            // tile would be overwritten and then wiped out.
            instanceData.TileGrid[emptied] = null;
            matchData.MoveTile(move);
        }
    }

    private static void GenerateNewtiles(Match3InstanceData instanceData, MatchData matchData)
    {
        using var newTiles = ListPool.GetList<BaseTile>();
        instanceData.Modules.Generator.GenerateNewTiles(instanceData.Modules.Resolver, instanceData, newTiles);
        PlaceGeneratedTilesInGrid(instanceData, matchData, newTiles);
    }

    private static void PlaceGeneratedTilesInGrid(Match3InstanceData instanceData, MatchData matchData, List<BaseTile> newTiles)
    {
        foreach (var tile in newTiles)
        {
            // Throws if the record already knows the tile as matched, removed, modified or moved,
            // before the grid is written.
            matchData.AddTile(tile, tile.Coordinates);
            instanceData.TileGrid[tile.Coordinates] = tile;
        }
    }

    /// <summary>Every swap that makes a run, from the left or lower of its cells. The caller disposes the list.</summary>
    public static ListPool.List<TileSwap> GetAllTileSwaps(Match3InstanceData instanceData)
    {
        var swaps = ListPool.GetList<TileSwap>();
        GetTileSwaps(instanceData, breakOnFind: false, swaps, null);
        return swaps;
    }

    /// <summary>Every tile that fires when tapped, as a swap of its cell with itself. The caller disposes the list.</summary>
    public static ListPool.List<TileSwap> GetAllTileTaps(Match3InstanceData instanceData)
    {
        var taps = ListPool.GetList<TileSwap>();
        foreach (var tile in instanceData.TileGrid)
        {
            if (tile.TapToTrigger)
            {
                taps.Add(new TileSwap(tile.Coordinates, tile.Coordinates));
            }
        }

        return taps;
    }

    public static bool GridContainsTappableTiles(TileGrid grid)
    {
        foreach (var tile in grid)
        {
            if (tile.TapToTrigger)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>
    /// Tries only the right and upper neighbour of a cell, so each pair comes up once: a 3 by 3
    /// board gives 6 pairs across and 6 upright. Stopping early relies on the list being empty at
    /// the start.
    /// </summary>
    private static void GetTileSwaps(Match3InstanceData instanceData, bool breakOnFind, List<TileSwap> swaps, TileGrid? postShuffleGrid)
    {
        var grid = postShuffleGrid ?? instanceData.TileGrid;
        for (var x = 0; x < grid.Width; x++)
        {
            for (var y = 0; y < grid.Height; y++)
            {
                var cell = new CellCoord(x, y);
                AddIfPossible(instanceData.Modules.Resolver, grid, new TileSwap(cell, new CellCoord(x + 1, y)), swaps);
                if (breakOnFind && swaps.Count > 0)
                {
                    return;
                }

                AddIfPossible(instanceData.Modules.Resolver, grid, new TileSwap(cell, new CellCoord(x, y + 1)), swaps);
                if (breakOnFind && swaps.Count > 0)
                {
                    return;
                }
            }
        }
    }

    private static void AddIfPossible(IGridResolver resolver, TileGrid grid, TileSwap swap, List<TileSwap> swaps)
    {
        // The bounds test must come first, as cells on the right and top edge ask for neighbours
        // outside the grid. One matchable tile is enough, since a run may form around just one of
        // the two. The resolver's search runs only for pairs that pass the rest.
        if (grid.CoordinatesAreValid(swap.ToCoord)
            && grid[swap.FromCoord] is { CanMove: true } a
            && grid[swap.ToCoord] is { CanMove: true } b
            && (a.CanBeMatched || b.CanBeMatched)
            && resolver.SwapCreatesMatch(grid, swap))
        {
            swaps.Add(swap);
        }
    }
}
