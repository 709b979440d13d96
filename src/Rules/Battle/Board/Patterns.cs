using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>The shapes of matches that earn special tiles, as cells from their lower left corner.</summary>
public static class Patterns
{
    /// <summary>Five in a line.</summary>
    public static readonly CellCoord[][] ColorMatchPatterns =
    [
        [new(0, 0), new(1, 0), new(2, 0), new(3, 0), new(4, 0)],
        [new(0, 0), new(0, 1), new(0, 2), new(0, 3), new(0, 4)],
    ];

    /// <summary>The four Ls, the four Ts and the plus: two lines of three that cross.</summary>
    public static readonly CellCoord[][] BombPatterns =
    [
        [new(0, 0), new(0, 1), new(0, 2), new(1, 2), new(2, 2)],
        [new(0, 2), new(1, 2), new(2, 2), new(2, 1), new(2, 0)],
        [new(0, 0), new(1, 0), new(2, 0), new(2, 1), new(2, 2)],
        [new(0, 0), new(1, 0), new(2, 0), new(0, 1), new(0, 2)],
        [new(0, 0), new(0, 1), new(0, 2), new(1, 1), new(2, 1)],
        [new(1, 0), new(1, 1), new(1, 2), new(0, 2), new(2, 2)],
        [new(2, 0), new(0, 1), new(1, 1), new(2, 1), new(2, 2)],
        [new(0, 0), new(1, 0), new(2, 0), new(1, 1), new(1, 2)],
        [new(1, 0), new(0, 1), new(1, 1), new(2, 1), new(1, 2)],
    ];

    /// <summary>Four in a column: the special tile reaches its row.</summary>
    public static readonly CellCoord[][] RowPatterns = [[new(0, 0), new(0, 1), new(0, 2), new(0, 3)]];

    /// <summary>Four in a row: the special tile reaches its column.</summary>
    public static readonly CellCoord[][] ColumnPatterns = [[new(0, 0), new(1, 0), new(2, 0), new(3, 0)]];
}
