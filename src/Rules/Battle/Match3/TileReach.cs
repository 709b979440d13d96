namespace Ombrel.Match3Engine;

/// <summary>The cells that special tiles reach. Empty cells and tiles being removed are never among them.</summary>
public static class TileReach
{
    private static readonly CellCoord[] Surroundings =
        [new(-1, -1), new(-1, 0), new(-1, 1), new(0, -1), new(0, 1), new(1, -1), new(1, 0), new(1, 1)];

    private static readonly CellCoord[] Cross = [new(0, 1), new(0, -1), new(1, 0), new(-1, 0)];

    /// <summary>The rest of the row: first to the right, then to the left.</summary>
    public static void Row(TileGrid grid, CellCoord from, List<BaseTile> tiles) => Line(grid, from, tiles, 1, 0);

    /// <summary>The rest of the column: first away from row 0, then toward it.</summary>
    public static void Column(TileGrid grid, CellCoord from, List<BaseTile> tiles) => Line(grid, from, tiles, 0, 1);

    /// <summary>The eight cells around.</summary>
    public static void Around(TileGrid grid, CellCoord from, List<BaseTile> tiles) => Offsets(grid, from, tiles, Surroundings);

    /// <summary>The four cells that share a side.</summary>
    public static void Beside(TileGrid grid, CellCoord from, List<BaseTile> tiles) => Offsets(grid, from, tiles, Cross);

    /// <summary>Every tile of the colour.</summary>
    public static void Colour(TileGrid grid, int typeIndex, List<BaseTile> tiles)
    {
        tiles.Clear();
        foreach (var tile in grid)
        {
            if (tile.TypeIndex == typeIndex)
            {
                AddUnlessRemoved(tile, tiles);
            }
        }
    }

    private static void Line(TileGrid grid, CellCoord from, List<BaseTile> tiles, int dx, int dy)
    {
        tiles.Clear();
        for (var step = 1; grid.CoordinatesAreValid(from.x + step * dx, from.y + step * dy); step++)
        {
            AddUnlessRemoved(grid[from.x + step * dx, from.y + step * dy], tiles);
        }

        for (var step = 1; grid.CoordinatesAreValid(from.x - step * dx, from.y - step * dy); step++)
        {
            AddUnlessRemoved(grid[from.x - step * dx, from.y - step * dy], tiles);
        }
    }

    private static void Offsets(TileGrid grid, CellCoord from, List<BaseTile> tiles, CellCoord[] offsets)
    {
        tiles.Clear();
        foreach (var offset in offsets)
        {
            if (grid.CoordinatesAreValid(from.x + offset.x, from.y + offset.y))
            {
                AddUnlessRemoved(grid[from.x + offset.x, from.y + offset.y], tiles);
            }
        }
    }

    private static void AddUnlessRemoved(BaseTile? tile, List<BaseTile> tiles)
    {
        if (tile is { IsBeingRemoved: false })
        {
            tiles.Add(tile);
        }
    }
}
