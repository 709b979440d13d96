/*
 * Runs one step of a cascade on the grid and notes every change in the MatchData. ProcessGrid
 * takes the tiles marked by the game, lets the resolver find runs and the processor decide what is
 * matched, removed or modified. PostProcessGrid then lets tiles fall, adds new ones and looks for
 * a move. Removed tiles stay in their cells, only flagged, until the second part runs, so a caller
 * that passes postProcess as false has to call PostProcessGrid itself before the next step.
 */
using Ombrel.Match3Engine.Utilities;

namespace Ombrel.Match3Engine;

/// <content>One step of a cascade: tiles match, go, fall and are replaced.</content>
public static partial class GridController
{
    /// <summary>One cascade step: removes the marked tiles and every run.</summary>
    public static void ProcessGrid(Match3InstanceData instanceData, MatchData matchData, bool postProcess, TileSwap? swapAction)
    {
        // The same object serves step after step, so the changes of the last one must go first.
        matchData.Clear();
        // Comes before the resolver, which therefore meets these tiles already flagged as being
        // removed.
        CollectRemovedTiles(instanceData, matchData);
        using var groups = ListPool.GetList<TileGroup>();
        instanceData.Modules.Resolver.ResolveGrid(instanceData.TileGrid, groups, breakOnMatchFound: false);
        ProcessGrid(instanceData, matchData, postProcess, swapAction, groups);
    }

    /// <summary>Lets the tiles fall, fills the holes and looks whether a move is left.</summary>
    public static void PostProcessGrid(Match3InstanceData instanceData, MatchData matchData)
    {
        // The order matters: falling moves the holes to where new tiles enter, the generator fills
        // them, and only the full board can tell whether a move is left.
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
        // The groups are disposed only after this call, since the processor still reads them.
        ProcessMatches(instanceData, matchData, groups, swapAction);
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
        instanceData.Modules.Processor.ProcessMatches(grid, groups, results, swapAction, instanceData.Random);
        foreach (var tile in results.MatchedTiles)
        {
            matchData.MatchTile(tile);
        }

        foreach (var tile in results.RemovedTiles)
        {
            matchData.RemoveTile(tile);
            // The flag is set on the tile found in the cell, so the cell must not be empty.
            grid[tile.Coordinates]!.IsBeingRemoved = true;
        }

        // Runs after the removals, because a cell may be in both lists: the old tile gets the
        // flag, then the new one takes its cell without it. In the other order the new tile would
        // be flagged.
        foreach (var tile in results.ModifedTiles)
        {
            matchData.ModifyTile(tile);
            grid[tile.Coordinates] = tile;
        }

        matchData.SetTileWaves(results.TileMatchWaves);
    }

    /// <summary>Marked tiles are matched and removed as they are: their own effect does not fire here.</summary>
    private static void CollectRemovedTiles(Match3InstanceData instanceData, MatchData matchData)
    {
        foreach (var tile in instanceData.TileGrid)
        {
            // Tiles already on their way out are skipped, so none is reported twice.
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
        // Moves are applied one by one, so those nearest the landing side must come first. With a
        // hole at y = 0, the tile at 1 goes to 0 and then the tile at 2 goes to 1. The other way
        // round, the tile from 2 would overwrite the one at 1.
        foreach (var move in moves)
        {
            // Read before the tile is put in its new cell, since its coordinates may then no
            // longer name the cell it left.
            var emptied = move.Tile.Coordinates;
            PutInCell(instanceData.TileGrid, move.Tile, move.NewCoordinates);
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
        // Each new tile already carries its coordinates, which decide the cell it fills.
        foreach (var tile in newTiles)
        {
            matchData.AddTile(tile, tile.Coordinates);
            instanceData.TileGrid[tile.Coordinates] = tile;
        }
    }
}
