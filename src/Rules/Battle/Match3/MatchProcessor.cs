using Ombrel.Match3Engine.Utilities;

namespace Ombrel.Match3Engine;

/// <summary>
/// Turns groups into matched and removed tiles. A subclass says which special tile, if any, a group of its shape becomes.
/// </summary>
public abstract class MatchProcessor : IMatchProcessor
{
    public void ProcessMatches(
        TileGrid tileGrid, List<TileGroup> matchedGroups, ProcessorResults processorResults, TileSwap? swapAction, Random rng)
    {
        processorResults.Clear();
        ConsolidateGroups(matchedGroups);
        using var converted = ListPool.GetList<int>();
        foreach (var group in matchedGroups)
        {
            ConvertTile(tileGrid, group, converted, processorResults, swapAction, rng);
            foreach (var tile in group)
            {
                if (tile.HasEffect || !converted.Contains(tile.Uid))
                {
                    ProcessTilesRecursive(tileGrid, tile, processorResults.MatchedTiles, 0, processorResults.TileMatchWaves);
                }
            }
        }

        CollectRemovedTiles(processorResults, converted);
    }

    /// <summary>Merges groups that share a tile. One pass only: a merge made later does not bring earlier groups together.</summary>
    public static void ConsolidateGroups(List<TileGroup> groups)
    {
        for (var i = 0; i < groups.Count - 1; i++)
        {
            for (var j = i + 1; j < groups.Count;)
            {
                if (!ShareTile(groups[i], groups[j]))
                {
                    j++;
                    continue;
                }

                groups[i].AddRange(groups[j]);
                groups[j].Dispose();
                groups.RemoveAt(j);
            }
        }
    }

    /// <summary>Matches a tile and, when it is removed by that, everything its effect reaches, one wave later each time.</summary>
    public static void ProcessTilesRecursive(TileGrid tileGrid, BaseTile tile, List<BaseTile> matchedTiles, int wave, TileMatchWaves waves)
    {
        if (!Holds(matchedTiles, tile))
        {
            matchedTiles.Add(tile);
        }

        if (!tile.RemovedWhenMatched || !waves.TryReach(tile, wave) || !tile.HasEffect)
        {
            return;
        }

        using var reached = ListPool.GetList<BaseTile>();
        tile.GetAdditonalMatchedTiles(tileGrid, reached);
        foreach (var next in reached)
        {
            ProcessTilesRecursive(tileGrid, next, matchedTiles, wave + 1, waves);
        }
    }

    /// <summary>
    /// The tile that becomes special: where the player's swap came to rest, otherwise one drawn from the group, which is shuffled for it.
    /// </summary>
    public static BaseTile? FindTileToReplace(
        TileGrid tileGrid, List<int> convertedTiles, TileGroup tileGroup, TileSwap? swapAction, Random rng)
    {
        if (swapAction is { } swap)
        {
            foreach (var cell in (ReadOnlySpan<CellCoord>)[swap.ToCoord, swap.FromCoord])
            {
                if (tileGrid[cell] is { } swapped && Holds(tileGroup, swapped))
                {
                    return swapped;
                }
            }
        }

        rng.Shuffle(tileGroup);
        foreach (var tile in tileGroup)
        {
            if (!tile.HasEffect && !convertedTiles.Contains(tile.Uid))
            {
                return tile;
            }
        }

        return null;
    }

    /// <summary>Whether the group's shape earns a special tile; if so, how to make it of a tile.</summary>
    protected abstract Func<BaseTile, BaseTile>? GetSpecialTileMaker(TileGrid tileGrid, TileGroup group);

    private void ConvertTile(
        TileGrid grid, TileGroup group, List<int> converted, ProcessorResults results, TileSwap? swapAction, Random rng)
    {
        if (GetSpecialTileMaker(grid, group) is { } makeSpecial
            && FindTileToReplace(grid, converted, group, swapAction, rng) is { } replaced)
        {
            converted.Add(replaced.Uid);
            results.MatchedTiles.Add(replaced);
            results.ModifedTiles.Add(makeSpecial(replaced));
        }
    }

    /// <summary>The last matched tile first. Converted tiles do not leave the board: another tile has taken their cell.</summary>
    private static void CollectRemovedTiles(ProcessorResults results, List<int> converted)
    {
        for (var i = results.MatchedTiles.Count - 1; i >= 0; i--)
        {
            var tile = results.MatchedTiles[i];
            if (!converted.Contains(tile.Uid) && tile.RemovedWhenMatched)
            {
                results.RemovedTiles.Add(tile);
            }
        }
    }

    private static bool ShareTile(TileGroup group, TileGroup other)
    {
        foreach (var tile in other)
        {
            if (Holds(group, tile))
            {
                return true;
            }
        }

        return false;
    }

    private static bool Holds(List<BaseTile> tiles, BaseTile tile)
    {
        foreach (var member in tiles)
        {
            if (ReferenceEquals(member, tile))
            {
                return true;
            }
        }

        return false;
    }
}
