/*
 * Lays the members out in equal cells, first along the width and then along the height. The column
 * count is worked out anew from the width at each step, so that both axes agree on it. The
 * preferred width is asked for before that width is settled and therefore aims at a roughly square
 * block.
 */
using System.Numerics;

namespace Kelvar.Engine;

/// <summary>Children in cells of one size, row by row.</summary>
[Element("grid")]
public sealed partial class Grid : LayoutGroup
{
    [Authored]
    public Vector2 CellSize { get; set => Change(ref field, value); } = new(100);

    /// <summary>Room between the cells.</summary>
    [Authored]
    public Vector2 Spacing { get; set => Change(ref field, value); }

    /// <summary>Cells in a row; 0 for as many as there is room for.</summary>
    [Authored]
    public int Columns { get; set => Change(ref field, value); }

    /// <summary>All cells stand side by side, however many they are.</summary>
    [Authored]
    public bool IsOneRow { get; set => Change(ref field, value); }

    /// <summary>A last row that isn't full stands in the middle.</summary>
    [Authored]
    public bool CentersLastRow { get; set => Change(ref field, value); }

    /// <summary>Where the first child goes; one of the four corners.</summary>
    [Authored]
    public Alignment StartCorner { get; set => Change(ref field, value); } = Alignment.TopLeft;

    /// <summary>
    /// At least 1 for a single row, because 0 would mean as many columns as fit.
    /// </summary>
    private int FixedColumns => IsOneRow ? Math.Max(Members.Count, 1) : Columns;

    /// <summary>
    /// One gap is added because the last cell has none after it, and 0.01 absorbs rounding: room
    /// 320, cells of 100 and gaps of 10 give 330.01 / 110, so 3. Never below 1, since Rows divides
    /// by it.
    /// </summary>
    private int ColumnsNow => FixedColumns > 0 ? FixedColumns : Math.Max(1, (int)((RoomOf(Axis.Horizontal) + Spacing.X + 0.01f) / (CellSize.X + Spacing.X)));

    private protected override LayoutSize Measure(Axis axis)
    {
        if (axis == Axis.Vertical)
        {
            return LayoutSize.Fixed(Length(axis, Rows(ColumnsNow)) + PaddingOf(axis));
        }

        var smallest = FixedColumns > 0 ? FixedColumns : 1;
        var preferred = FixedColumns > 0 ? FixedColumns : (int)MathF.Ceiling(MathF.Sqrt(Members.Count));
        return new LayoutSize(Length(axis, smallest) + PaddingOf(axis), Length(axis, preferred) + PaddingOf(axis), 0);
    }

    private protected override void ArrangeMembers(Axis axis)
    {
        var columns = ColumnsNow;
        var count = axis == Axis.Horizontal ? Math.Min(columns, Members.Count) : Rows(columns);
        var start = PaddingBefore(axis) + ((RoomOf(axis) - Length(axis, count)) * Align.Share(axis));
        var (cell, gap) = axis == Axis.Horizontal ? (CellSize.X, Spacing.X) : (CellSize.Y, Spacing.Y);
        var fromEnd = StartCorner.Share(axis) > 0.5f;
        var firstOfLastRow = (Rows(columns) - 1) * columns;
        // Half the width of the empty cells: 7 members in 3 columns leave 2 empty, so the last row
        // moves by one cell and gap.
        var indent = CentersLastRow && axis == Axis.Horizontal ? (count - (Members.Count - firstOfLastRow)) * (cell + gap) / 2 : 0;
        for (var i = 0; i < Members.Count; i++)
        {
            var at = axis == Axis.Horizontal ? i % columns : i / columns;
            // Counted from the right, the empty cells lie at the left, so the row moves left.
            var shift = i < firstOfLastRow ? 0 : fromEnd ? -indent : indent;
            Members[i].Place(axis, start + shift + ((fromEnd ? count - 1 - at : at) * (cell + gap)), cell);
        }
    }

    /// <summary>
    /// Rounds up: 7 members in 3 columns give 9 / 3 = 3 rows.
    /// </summary>
    private int Rows(int columns) => (Members.Count + columns - 1) / columns;

    private float Length(Axis axis, int cells) =>
        cells == 0 ? 0 : (cells * (axis == Axis.Horizontal ? CellSize.X : CellSize.Y)) + ((cells - 1) * (axis == Axis.Horizontal ? Spacing.X : Spacing.Y));
}
