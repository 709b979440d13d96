using Ombrel.Match3Engine.Utilities;

namespace Ombrel.Match3Engine;

/// <content>What the player can do on a board. Nothing here changes it.</content>
public static partial class GridController
{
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

    /// <summary>Whether the player can do anything. A grid that is given is judged in place of the board's own.</summary>
    public static bool HasValidMoves(Match3InstanceData instanceData, TileGrid? postShuffleGrid = null) =>
        GridContainsTappableTiles(instanceData.TileGrid) || GridContainsPossibleMatches(instanceData, postShuffleGrid);

    public static bool GridContainsPossibleMatches(Match3InstanceData instanceData, TileGrid? postShuffleGrid = null)
    {
        using var swaps = ListPool.GetList<TileSwap>();
        GetTileSwaps(instanceData, breakOnFind: true, swaps, postShuffleGrid);
        return swaps.Count > 0;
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
