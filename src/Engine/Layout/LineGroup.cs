namespace Kelvar.Engine;

/// <summary>Children one after the other. Spare room goes to those that are flexible; when there is too little, all give way down to their minimum.</summary>
public abstract partial class LineGroup : LayoutGroup
{
    /// <summary>Room between neighbours.</summary>
    [Authored]
    public float Spacing { get; set => Change(ref field, value); }

    /// <summary>Makes each child as wide as a column, or as high as a row.</summary>
    [Authored]
    public bool Stretch { get; set => Change(ref field, value); }

    private protected abstract Axis Along { get; }

    private protected override LayoutSize Measure(Axis axis)
    {
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var member in Members)
        {
            var size = member.Measure(axis);
            (min, preferred, flexible) = axis == Along
                ? (min + size.Min, preferred + size.Preferred, flexible + size.Flexible)
                : (MathF.Max(min, size.Min), MathF.Max(preferred, size.Preferred), MathF.Max(flexible, size.Flexible));
        }

        var extra = PaddingOf(axis) + (axis == Along ? Spacing * Math.Max(0, Members.Count - 1) : 0);
        return new LayoutSize(min + extra, preferred + extra, flexible);
    }

    private protected override void ArrangeMembers(Axis axis)
    {
        if (axis == Along)
        {
            ArrangeAlong(axis);
        }
        else
        {
            ArrangeAcross(axis);
        }
    }

    private void ArrangeAlong(Axis axis)
    {
        var needs = Measure(axis);
        var spare = RoomOf(axis) + PaddingOf(axis) - needs.Preferred;
        var lack = spare < 0 && needs.Preferred > needs.Min ? MathF.Min(1, -spare / (needs.Preferred - needs.Min)) : 0;
        var perShare = spare > 0 && needs.Flexible > 0 ? spare / needs.Flexible : 0;
        var edge = PaddingBefore(axis) + (perShare == 0 && spare > 0 ? spare * Align.Share(axis) : 0);
        foreach (var member in Members)
        {
            var size = member.Measure(axis);
            var given = size.Preferred - ((size.Preferred - size.Min) * lack) + (size.Flexible * perShare);
            member.Place(axis, edge, given);
            edge += given + Spacing;
        }
    }

    private void ArrangeAcross(Axis axis)
    {
        var room = RoomOf(axis);
        foreach (var member in Members)
        {
            var size = member.Measure(axis);
            var given = Stretch || size.Flexible > 0 ? MathF.Max(room, size.Min) : Math.Clamp(room, size.Min, size.Preferred);
            member.Place(axis, PaddingBefore(axis) + ((room - given) * Align.Share(axis)), given);
        }
    }
}

/// <summary>Children from left to right, on one middle line unless aligned otherwise.</summary>
[Element("row")]
public sealed partial class Row : LineGroup
{
    public Row() => Align = Alignment.Left;

    private protected override Axis Along => Axis.Horizontal;
}

/// <summary>Children from top to bottom, on one middle line unless aligned otherwise.</summary>
[Element("column")]
public sealed partial class Column : LineGroup
{
    public Column() => Align = Alignment.Top;

    private protected override Axis Along => Axis.Vertical;
}
