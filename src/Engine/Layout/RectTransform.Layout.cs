using System.Numerics;

namespace Kelvar.Engine;

public sealed partial class RectTransform
{
    private LayoutSize _width;
    private LayoutSize _height;
    private int _measuredWidth;
    private int _measuredHeight;

    /// <summary>Whether layout counts it among the children of a row, column or grid.</summary>
    internal bool TakesPart => GameObject.Active && GameObject.GetComponent<LayoutElement>() is not { IgnoreLayout: true };

    internal LayoutGroup? Group => GameObject.GetComponent<LayoutGroup>() is { Enabled: true } group ? group : null;

    internal bool IsMarked { get; set; }

    /// <summary>Lays out this object and everything that depends on it. All sizes are final on the next line, also while it is hidden.</summary>
    public void RebuildLayout()
    {
        MarkContent();
        if (GameObject.ActiveInHierarchy)
        {
            Stage.Current.Layout.Settle();
        }
        else
        {
            LayoutQueue.Arrange(this);
        }
    }

    /// <summary>Something inside has changed: the children are arranged anew, and above them whatever fits itself to its content.</summary>
    internal void MarkContent()
    {
        if (!GameObject.ActiveInHierarchy)
        {
            return;
        }

        if (IsSizedByContent(Axis.Horizontal) || IsSizedByContent(Axis.Vertical))
        {
            MarkSize();
        }
        else
        {
            Stage.Current.Layout.Add(this);
        }
    }

    /// <summary>The room that this object needs has changed, which concerns the row, column or grid around it.</summary>
    internal void MarkSize()
    {
        if (!GameObject.ActiveInHierarchy)
        {
            return;
        }

        if (Parent?.Group is not null && TakesPart)
        {
            Parent.MarkContent();
        }
        else
        {
            Stage.Current.Layout.Add(this);
        }
    }

    /// <summary>True where no size was given and no anchors stretch it.</summary>
    internal bool IsSizedByContent(Axis axis) => axis == Axis.Horizontal
        ? !_hasOwnWidth && AnchorMin.X == AnchorMax.X
        : !_hasOwnHeight && AnchorMin.Y == AnchorMax.Y;

    /// <summary>The room it needs, asked once in each pass of layout.</summary>
    internal LayoutSize Measure(Axis axis)
    {
        ref var size = ref axis == Axis.Horizontal ? ref _width : ref _height;
        ref var measured = ref axis == Axis.Horizontal ? ref _measuredWidth : ref _measuredHeight;
        if (measured != LayoutQueue.Pass)
        {
            measured = LayoutQueue.Pass;
            size = Measuring.Of(this, axis);
        }

        return size;
    }

    /// <summary>Sets the edge (left or top) and size along one axis, inside the parent's rectangle. It remains the layout's to change.</summary>
    internal void Place(Axis axis, float edge, float size)
    {
        SetLaidOutSize(axis, size);
        var parent = Parent!.Rect;
        var target = axis == Axis.Horizontal
            ? new Vector2(parent.Min.X + edge + (size * Pivot.X), 0)
            : new Vector2(0, parent.Max.Y - edge - (size * (1 - Pivot.Y)));
        var at = target - AnchorPoint;
        AnchoredPosition = axis == Axis.Horizontal ? AnchoredPosition with { X = at.X } : AnchoredPosition with { Y = at.Y };
    }

    internal void SetLaidOutSize(Axis axis, float size)
    {
        var delta = axis == Axis.Horizontal ? SizeDelta with { X = size - Span.X } : SizeDelta with { Y = size - Span.Y };
        if (delta != SizeDelta)
        {
            _sizeDelta = delta;
            MarkMoved();
        }
    }
}
