/*
 * Decides which special tile, if any, a matched group turns into. GetGroupSpecialTile marks the
 * group's cells on a flat map of the board and slides the shapes in Patterns over it, colour and
 * bomb before column and row. GetSpecialTileMaker turns the answer into a function that builds the
 * tile, or null for a plain one. The map holds only this group's cells, so other tiles of the same
 * colour can't complete a shape.
 */
using Kelvar.Battle;
using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>Chooses the special tile by the shape of the match.</summary>
public sealed class KelvarMatchProcessor : MatchProcessor
{
    private const int SmallestSpecialGroup = 4;

    /// <summary>The kind that the group's shape earns; a plain one for none.</summary>
    public static TileType GetGroupSpecialTile(TileGrid grid, TileGroup group)
    {
        if (group.Count < SmallestSpecialGroup)
        {
            return TileType.Base;
        }

        // One flag per cell, column after column: on a board 8 high, cell (2, 3) is 2 * 8 + 3 =
        // 19. Fits must index the same way.
        Span<bool> occupied = stackalloc bool[grid.Width * grid.Height];
        foreach (var tile in group)
        {
            occupied[tile.Coordinates.x * grid.Height + tile.Coordinates.y] = true;
        }

        // These shapes need five cells. They go before the lines because five in a row also
        // contains four in a row, which would earn only a column tile.
        if (group.Count > SmallestSpecialGroup)
        {
            if (CheckPatterns(grid, occupied, Patterns.ColorMatchPatterns))
            {
                return TileType.Color;
            }

            if (CheckPatterns(grid, occupied, Patterns.BombPatterns))
            {
                return TileType.Bomb;
            }
        }

        return CheckPatterns(grid, occupied, Patterns.ColumnPatterns) ? TileType.Column
            : CheckPatterns(grid, occupied, Patterns.RowPatterns) ? TileType.Row
            : TileType.Base;
    }

    protected override Func<BaseTile, BaseTile>? GetSpecialTileMaker(TileGrid tileGrid, TileGroup group) =>
        GetGroupSpecialTile(tileGrid, group) switch
        {
            TileType.Row => static tile => new KelvarRowTile(tile.Uid, tile),
            TileType.Column => static tile => new KelvarColumnTile(tile.Uid, tile),
            TileType.Bomb => static tile => new KelvarBombTile(tile.Uid, tile),
            TileType.Color => static tile => new KelvarColorMatchTile(tile.Uid, tile),
            _ => null,
        };

    private static bool CheckPatterns(TileGrid grid, ReadOnlySpan<bool> occupied, CellCoord[][] patterns)
    {
        foreach (var pattern in patterns)
        {
            for (var x = 0; x < grid.Width; x++)
            {
                for (var y = 0; y < grid.Height; y++)
                {
                    if (Fits(grid, occupied, pattern, x, y))
                    {
                        return true;
                    }
                }
            }
        }

        return false;
    }

    private static bool Fits(TileGrid grid, ReadOnlySpan<bool> occupied, CellCoord[] pattern, int x, int y)
    {
        foreach (var (dx, dy) in pattern)
        {
            // The bounds check must come first: on a board 8 high, (0, 8) would read index 8, the
            // flag of cell (1, 0).
            if (!grid.CoordinatesAreValid(x + dx, y + dy) || !occupied[(x + dx) * grid.Height + y + dy])
            {
                return false;
            }
        }

        return true;
    }
}
