using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Plays a move on a copy of the board to see how much it matches.</summary>
public static class MatchPredictor
{
    /// <summary>
    /// The tiles that the move itself matches: nothing falls and nothing new arrives. Tiles that stay when matched would be matched for
    /// ever, so a step that takes nothing off the board is the last.
    /// </summary>
    public static int GetMatchedTileCount(Match3InstanceData instanceData, TileSwap swap) => Predict(instanceData, swap, onMatched: null);

    /// <summary>The longest match that a swap makes at one of its two cells. A second match at the other cell adds nothing.</summary>
    public static int GetMatchLength(Match3InstanceData instanceData, TileSwap swap)
    {
        var grid = instanceData.TileGrid.GetTempClone();
        var (from, to) = (grid[swap.FromCoord]!, grid[swap.ToCoord]!);
        (grid[swap.FromCoord], grid[swap.ToCoord]) = (to, from);
        (from.Coordinates, to.Coordinates) = (to.Coordinates, from.Coordinates);
        var resolver = instanceData.Modules.Resolver;
        var length = Math.Max(resolver.GetTileInitialMatchCount(grid, from), resolver.GetTileInitialMatchCount(grid, to));
        grid.Free();
        return length;
    }

    /// <summary>The tile that alone has kept a swap from making a match: it lies there in the right colour, but can't be matched.</summary>
    public static BaseTile? FindSpoiler(TileGrid grid, BaseTile first, BaseTile second) =>
        FindSpoiler(grid, first, second.Coordinates) ?? FindSpoiler(grid, second, first.Coordinates);

    /// <summary>All that a move matches, and hands out each tile where it was matched.</summary>
    public static int Predict(Match3InstanceData instanceData, TileSwap swap, Action<BaseTile>? onMatched)
    {
        using var clone = instanceData.TakeClone();
        var step = clone.ScratchMatchData;
        step.Clear();
        if (SpecialPair.Read(swap) is { } pair)
        {
            pair.Fire(clone, step, postProcess: false);
        }
        else if (swap.IsTap && clone.TileGrid[swap.FromCoord] is { TapToTrigger: true })
        {
            GridController.UseTileEffect(clone, swap.FromCoord, step, postProcess: false);
        }
        else
        {
            GridController.SwapTiles(clone, swap, step);
        }

        var count = Count(step);
        do
        {
            GridController.ProcessGrid(clone, step, postProcess: false, null);
            count += Count(step);
        }
        while (step.RemovedCount + step.ModifiedCount > 0);

        return count;

        int Count(MatchData step)
        {
            if (onMatched != null)
            {
                step.GetMatchedTiles().ForEach(onMatched);
            }

            return step.MatchedCount;
        }
    }

    private static BaseTile? FindSpoiler(TileGrid grid, BaseTile moved, CellCoord to)
    {
        List<BaseTile>[] lines = [[.. Follow(-1, 0), .. Follow(1, 0)], [.. Follow(0, -1), .. Follow(0, 1)]];
        return lines.Where(static line => line.Count + 1 >= StandardGridResolver.MinCount).SelectMany(static line => line).FirstOrDefault(static tile => !tile.CanBeMatched);

        IEnumerable<BaseTile> Follow(int dx, int dy)
        {
            for (var cell = new CellCoord(to.x + dx, to.y + dy);
                grid.CoordinatesAreValid(cell) && grid[cell] is { } tile && tile != moved && tile.TypeIndex == moved.TypeIndex;
                cell = new CellCoord(cell.x + dx, cell.y + dy))
            {
                yield return tile;
            }
        }
    }
}
