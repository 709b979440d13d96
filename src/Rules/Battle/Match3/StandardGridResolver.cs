namespace Ombrel.Match3Engine;

/// <summary>Finds runs of three or more tiles of one colour, the vertical ones first.</summary>
public class StandardGridResolver : IGridResolver
{
    public const int MinCount = 3;

    public bool ResolveGrid(TileGrid tileGrid, IList<TileGroup> groupList, bool breakOnMatchFound)
    {
        groupList.Clear();
        for (var x = 0; x < tileGrid.Width; x++)
        {
            if (ResolveLine(tileGrid, new CellCoord(x, 0), 0, 1, groupList, breakOnMatchFound))
            {
                return true;
            }
        }

        for (var y = 0; y < tileGrid.Height; y++)
        {
            if (ResolveLine(tileGrid, new CellCoord(0, y), 1, 0, groupList, breakOnMatchFound))
            {
                return true;
            }
        }

        return groupList.Count > 0;
    }

    public bool GridHasOneOrMoreMatches(TileGrid tileGrid) => ResolveGrid(tileGrid, new List<TileGroup>(), breakOnMatchFound: true);

    public bool SwapCreatesMatch(TileGrid tileGrid, TileSwap swap)
    {
        var from = tileGrid[swap.FromCoord]!;
        var to = tileGrid[swap.ToCoord]!;
        (tileGrid[swap.FromCoord], tileGrid[swap.ToCoord]) = (to, from);
        var creates = (StandsInRun(tileGrid, from.TypeIndex, swap.ToCoord, backwardsOnly: false) && CanMatchAfterSwap(from))
            || (StandsInRun(tileGrid, to.TypeIndex, swap.FromCoord, backwardsOnly: false) && CanMatchAfterSwap(to));
        (tileGrid[swap.FromCoord], tileGrid[swap.ToCoord]) = (from, to);
        return creates;
    }

    public bool TileCreatesMatch(TileGrid tileGrid, BaseTile newTile, bool backwardsCheckOnly) =>
        newTile.CanBeMatched && StandsInRun(tileGrid, newTile.TypeIndex, newTile.Coordinates, backwardsCheckOnly);

    public int GetTileInitialMatchCount(TileGrid tileGrid, BaseTile newTile)
    {
        if (!newTile.CanBeMatched)
        {
            return 0;
        }

        var horizontal = FullRunLength(tileGrid, newTile, 1, 0);
        var vertical = FullRunLength(tileGrid, newTile, 0, 1);
        return (horizontal >= MinCount ? horizontal : 0) + (vertical >= MinCount ? vertical : 0);
    }

    /// <summary>Whether a tile that was exchanged may take part in the run it would make.</summary>
    protected virtual bool CanMatchAfterSwap(BaseTile tile) => true;

    /// <summary>Whether a tile of the wanted colour lengthens the run next to it.</summary>
    protected virtual bool ExtendsRun(BaseTile tile) => tile.CanBeMatched;

    /// <summary>
    /// A run counts when a tile that is not being removed, or the end of the line, ends it: tiles over a hole are about to fall.
    /// </summary>
    private static bool ResolveLine(
        TileGrid grid, CellCoord first, int dx, int dy, IList<TileGroup> groups, bool breakOnMatchFound)
    {
        var length = dx == 1 ? grid.Width : grid.Height;
        var start = grid[first];
        var startIndex = 0;
        for (var i = 1; i < length; i++)
        {
            var tile = grid[first.x + i * dx, first.y + i * dy];
            if (start is { IsBeingRemoved: false } && tile is { IsBeingRemoved: false })
            {
                var continues = tile.TypeIndex == start.TypeIndex && start.CanBeMatched && tile.CanBeMatched;
                if (continues && i < length - 1)
                {
                    continue;
                }

                var end = continues ? i + 1 : i;
                if (end - startIndex >= MinCount)
                {
                    groups.Add(GroupOf(grid, first, dx, dy, startIndex, end));
                    if (breakOnMatchFound)
                    {
                        return true;
                    }
                }
            }

            start = tile;
            startIndex = i;
        }

        return false;
    }

    private static TileGroup GroupOf(TileGrid grid, CellCoord first, int dx, int dy, int start, int end)
    {
        var group = TileGroup.Take();
        for (var i = start; i < end; i++)
        {
            group.Add(grid[first.x + i * dx, first.y + i * dy]!);
        }

        return group;
    }

    private static int FullRunLength(TileGrid grid, BaseTile tile, int dx, int dy)
    {
        return 1 + Reach(1) + Reach(-1);

        int Reach(int direction)
        {
            var count = 0;
            while (Belongs(tile.Coordinates.x + direction * dx * (count + 1), tile.Coordinates.y + direction * dy * (count + 1)))
            {
                count++;
            }

            return count;
        }

        bool Belongs(int x, int y) =>
            grid.CoordinatesAreValid(x, y)
            && grid[x, y] is { IsBeingRemoved: false, CanBeMatched: true } other
            && other.TypeIndex == tile.TypeIndex;
    }

    /// <summary>Whether a tile of the colour on that cell would be part of a run; what stands on the cell itself is not looked at.</summary>
    private bool StandsInRun(TileGrid grid, int type, CellCoord at, bool backwardsOnly) =>
        IsRun(grid, type, at, 1, 0, backwardsOnly) || IsRun(grid, type, at, 0, 1, backwardsOnly);

    private bool IsRun(TileGrid grid, int type, CellCoord at, int dx, int dy, bool backwardsOnly)
    {
        var length = 1 + Extend(grid, type, at, -dx, -dy);
        return length >= MinCount || (!backwardsOnly && length + Extend(grid, type, at, dx, dy) >= MinCount);
    }

    /// <summary>Counts the tiles, at most two, by which a run goes on from a cell.</summary>
    private int Extend(TileGrid grid, int type, CellCoord from, int dx, int dy)
    {
        var (x, y) = from;
        for (var count = 0; count < MinCount - 1; count++)
        {
            x += dx;
            y += dy;
            if (!grid.CoordinatesAreValid(x, y) || grid[x, y] is not { } tile || tile.TypeIndex != type || !ExtendsRun(tile))
            {
                return count;
            }
        }

        return MinCount - 1;
    }
}
