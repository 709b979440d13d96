namespace Ombrel.Match3Engine;

/// <summary>Lets tiles fall straight down their column. Tiles that cannot move stay, and others fall past them.</summary>
public sealed class StandardGridCollapser : IGridCollapser
{
    private const int None = -1;

    public void CollapseGrid(TileGrid tileGrid, IList<TileMove> movedTiles)
    {
        movedTiles.Clear();
        for (var x = 0; x < tileGrid.Width; x++)
        {
            CollapseColumn(tileGrid, x, movedTiles);
        }
    }

    private static void CollapseColumn(TileGrid grid, int x, IList<TileMove> moves)
    {
        var hole = None;
        for (var y = 0; y < grid.Height; y++)
        {
            if (grid[x, y] is not { IsBeingRemoved: false } tile)
            {
                hole = hole == None ? y : hole;
            }
            else if (hole != None && tile.CanMove)
            {
                moves.Add(new TileMove(tile, new CellCoord(x, hole)));
                hole = NextHole(grid, x, hole);
            }
        }
    }

    /// <summary>Every movable tile below has fallen already, so only tiles that cannot move still fill their cells.</summary>
    private static int NextHole(TileGrid grid, int x, int hole)
    {
        do
        {
            hole++;
        }
        while (grid[x, hole] is { IsBeingRemoved: false, CanMove: false });

        return hole;
    }
}
