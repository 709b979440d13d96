namespace Ombrel.Match3Engine;

/// <summary>A cell of a board: the column x from the left, the row y from the side toward which tiles fall.</summary>
public readonly record struct CellCoord(int x, int y)
{
    /// <summary>Axis 0 is x, axis 1 is y.</summary>
    public int this[int axis] => axis == 0 ? x : y;

    public bool IsNeighbourOf(CellCoord other) => Math.Abs(x - other.x) + Math.Abs(y - other.y) == 1;

    public override string ToString() => $"{x},{y}";
}
