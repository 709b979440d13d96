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
}
