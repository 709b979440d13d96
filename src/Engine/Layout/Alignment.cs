namespace Kelvar.Engine;

/// <summary>A corner, the middle of an edge, or the middle.</summary>
public enum Alignment
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
}

internal static class Alignments
{
    /// <summary>Share of the free room that lies before the content: 0 at the left or top, 1 at the right or bottom.</summary>
    public static float Share(this Alignment align, Axis axis) =>
        (axis == Axis.Horizontal ? (int)align % 3 : (int)align / 3) / 2f;
}
