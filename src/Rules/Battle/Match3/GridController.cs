using Ombrel.Match3Engine.Utilities;

namespace Ombrel.Match3Engine;

/// <summary>
/// The operations that change a board. Each reports what it did in a <see cref="MatchData"/>; the modules of the board decide.
/// </summary>
public static partial class GridController
{
    private const int MostFills = 10;

    /// <summary>Fills the board anew, if it can with a board that has a move.</summary>
    public static void Initialize(Match3InstanceData instanceData, MatchData matchData)
    {
        using var newTiles = ListPool.GetList<BaseTile>();
        for (var attempt = 0; attempt < MostFills; attempt++)
        {
            matchData.Clear();
            instanceData.TileGrid.Clear();
            instanceData.Modules.Generator.GenerateFullGrid(instanceData.Modules.Resolver, instanceData, newTiles);
            PlaceGeneratedTilesInGrid(instanceData, matchData, newTiles);
            if (GridContainsPossibleMatches(instanceData))
            {
                return;
            }
        }
    }

    /// <summary>Exchanges two neighbouring tiles if that makes a run; otherwise refuses and changes nothing.</summary>
    public static bool SwapTiles(Match3InstanceData instanceData, TileSwap swap, MatchData matchData)
    {
        matchData.Clear();
        var grid = instanceData.TileGrid;
        if (!grid.CoordinatesAreValid(swap.FromCoord) || !grid.CoordinatesAreValid(swap.ToCoord))
        {
            return false;
        }

        if (grid[swap.FromCoord] is not { CanMove: true } a
            || grid[swap.ToCoord] is not { CanMove: true } b
            || !TileGrid.TilesAreNeighbour(a, b)
            || !instanceData.Modules.Resolver.SwapCreatesMatch(grid, swap))
        {
            return false;
        }

        PutInCell(grid, a, swap.ToCoord);
        PutInCell(grid, b, swap.FromCoord);
        matchData.MoveTile(a, swap.ToCoord);
        matchData.MoveTile(b, swap.FromCoord);
        return true;
    }

    /// <summary>Fires a special tile; refuses a tile without an effect. Whether it may be tapped is the caller's question.</summary>
    public static bool UseTileEffect(Match3InstanceData instanceData, CellCoord coordinates, MatchData matchData, bool postProcess)
    {
        matchData.Clear();
        if (instanceData.TileGrid[coordinates] is not { HasEffect: true } tile)
        {
            return false;
        }

        using var groups = ListPool.GetList<TileGroup>();
        groups.Add(GroupOf(tile));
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
        instanceData.Modules.Generator.ShuffleGrid(instanceData.Modules.Resolver, instanceData, tiles);
        instanceData.TileGrid.Clear();
        foreach (var tile in tiles)
        {
            instanceData.TileGrid[tile.Coordinates] = tile;
            matchData.MoveTile(tile, tile.Coordinates);
        }
    }

    private static void PutInCell(TileGrid grid, BaseTile tile, CellCoord cell)
    {
        tile.Coordinates = cell;
        grid[cell] = tile;
    }

    private static TileGroup GroupOf(BaseTile tile)
    {
        var group = TileGroup.Take();
        group.Add(tile);
        return group;
    }
}
