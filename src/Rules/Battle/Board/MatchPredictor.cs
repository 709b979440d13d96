using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Plays a move on a copy of the board to see how much it matches.</summary>
public static class MatchPredictor
{
    /// <summary>
    /// The tiles that the move itself matches: nothing falls and nothing new arrives. Tiles that stay when matched would be matched for
    /// ever, so a step that takes nothing off the board is the last.
    /// </summary>
    public static int GetMatchedTileCount(Match3InstanceData instanceData, TileSwap swap)
    {
        using var clone = instanceData.TakeClone();
        var step = clone.ScratchMatchData;
        step.Clear();
        if (swap.IsTap && clone.TileGrid[swap.FromCoord] is { TapToTrigger: true })
        {
            GridController.UseTileEffect(clone, swap.FromCoord, step, postProcess: false);
        }
        else
        {
            GridController.SwapTiles(clone, swap, step);
        }

        var count = step.MatchedCount;
        do
        {
            GridController.ProcessGrid(clone, step, postProcess: false, null);
            count += step.MatchedCount;
        }
        while (step.RemovedCount + step.ModifiedCount > 0);

        return count;
    }
}
