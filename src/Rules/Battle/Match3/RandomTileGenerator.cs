using Kelvar.Engine;

namespace Ombrel.Match3Engine;

/// <summary>Makes tiles of random colours and shuffles those of a board without moves.</summary>
public class RandomTileGenerator(List<int> validTypeIndices) : ITileGenerator
{
    /// <summary>Bounds that only a board beyond help reaches: every candidate refused, or no arrangement with a move.</summary>
    private const int MostCandidates = 100;
    private const int MostShuffles = 100;

    public void GenerateFullGrid(IGridResolver resolver, Match3InstanceData instanceData, IList<BaseTile> newTiles) =>
        GenerateTiles(resolver, instanceData, newTiles, newgrid: true);

    public void GenerateNewTiles(IGridResolver resolver, Match3InstanceData instanceData, IList<BaseTile> newTiles) =>
        GenerateTiles(resolver, instanceData, newTiles, newgrid: false);

    public void ShuffleGrid(IGridResolver resolver, Match3InstanceData instanceData, IList<BaseTile> newTiles)
    {
        var arranged = new TileGrid(instanceData.TileGrid.Width, instanceData.TileGrid.Height);
        for (var attempt = 0; attempt < MostShuffles; attempt++)
        {
            ShuffleOnce(instanceData, newTiles);
            arranged.Clear();
            foreach (var tile in newTiles)
            {
                arranged[tile.Coordinates] = tile;
            }

            if (GridController.HasValidMoves(instanceData, arranged) || resolver.GridHasOneOrMoreMatches(arranged))
            {
                return;
            }
        }

        if (FreeStuckTiles(instanceData.TileGrid))
        {
            ShuffleGrid(resolver, instanceData, newTiles);
            return;
        }

        Log.Warning($"The board has no arrangement with a move: {MostShuffles} were tried.");
    }

    /// <summary>Called when no arrangement has a move: sets free what keeps tiles in place, and tells whether there was anything.</summary>
    protected virtual bool FreeStuckTiles(TileGrid tileGrid) => false;

    /// <summary>The colour of a new tile: one draw.</summary>
    protected int GetRandomType(Match3InstanceData instanceData) => instanceData.Random.RandomElement(validTypeIndices);

    protected virtual BaseTile CreateTile(int uid, int typeIndex) => new DefaultTile(uid, typeIndex);

    /// <summary>Fills the holes of the grid column by column. On a new grid no tile completes a run with those before it.</summary>
    protected virtual void GenerateTiles(
        IGridResolver resolver, Match3InstanceData instanceData, IList<BaseTile> newTiles, bool newgrid)
    {
        newTiles.Clear();
        var grid = instanceData.TileGrid;
        for (var x = 0; x < grid.Width; x++)
        {
            for (var y = 0; y < grid.Height; y++)
            {
                if (grid[x, y] is not { IsBeingRemoved: false })
                {
                    newTiles.Add(grid[x, y] = GenerateTile(resolver, instanceData, new CellCoord(x, y), newgrid));
                }
            }
        }
    }

    private BaseTile GenerateTile(IGridResolver resolver, Match3InstanceData instanceData, CellCoord cell, bool newgrid)
    {
        for (var candidate = 1; ; candidate++)
        {
            var tile = CreateTile(instanceData.NextTileUid, GetRandomType(instanceData));
            tile.Coordinates = cell;
            var isRefused = newgrid && resolver.TileCreatesMatch(instanceData.TileGrid, tile, backwardsCheckOnly: true);
            if (!isRefused || candidate == MostCandidates)
            {
                instanceData.NextTileUid++;
                return tile;
            }
        }
    }

    private static void ShuffleOnce(Match3InstanceData instanceData, IList<BaseTile> newTiles)
    {
        newTiles.Clear();
        var grid = instanceData.TileGrid;
        foreach (var tile in grid)
        {
            if (tile.CanMove)
            {
                newTiles.Add(tile);
            }
        }

        instanceData.Random.Shuffle(newTiles);
        var next = 0;
        for (var x = 0; x < grid.Width; x++)
        {
            for (var y = 0; y < grid.Height; y++)
            {
                if (grid[x, y] is { CanMove: false } standing)
                {
                    newTiles.Add(standing);
                }
                else
                {
                    newTiles[next++].Coordinates = new CellCoord(x, y);
                }
            }
        }
    }
}
