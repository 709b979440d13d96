using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// The rectangle of an object: anchors hold it to shares of the parent's rectangle, the rest is measured from there.
/// x runs to the right and y upward.
/// </summary>
public sealed class RectTransform : Transform
{
    private static readonly Vector2 Middle = new(0.5f);

    private Vector2 _size;
    private Vector2 _sizeDelta;
    private bool _hasOwnWidth;
    private bool _hasOwnHeight;
    private Vector3 _position;
    private LayoutSize _width;
    private LayoutSize _height;
    private int _measuredWidth;
    private int _measuredHeight;
    private float _depth;

    /// <summary>Where the lower left corner is held, as a share of the parent's size.</summary>
    public Vector2 AnchorMin { get; set => Change(ref field, value, isSize: true); } = Middle;

    /// <summary>Where the upper right corner is held, as a share of the parent's size.</summary>
    public Vector2 AnchorMax { get; set => Change(ref field, value, isSize: true); } = Middle;

    /// <summary>The point of the rectangle that is placed, rotated about and scaled from, as a share of its size.</summary>
    public Vector2 Pivot { get; set => Change(ref field, value); } = Middle;

    /// <summary>From the anchors' point to the pivot.</summary>
    public Vector2 AnchoredPosition { get; set => Change(ref field, value); }

    /// <summary>
    /// What the rectangle adds to the span of its anchors: the size itself where the anchors meet.
    /// A width or height of zero leaves it to layout: what has content, such as a label or a row, then fits itself to it.
    /// </summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set
        {
            _hasOwnWidth = value.X == _sizeDelta.X ? _hasOwnWidth : value.X != 0;
            _hasOwnHeight = value.Y == _sizeDelta.Y ? _hasOwnHeight : value.Y != 0;
            Change(ref _sizeDelta, value, isSize: true);
        }
    }

    /// <summary>Moves everything below this object without touching anyone's own place, such as the label of a pressed button.</summary>
    public Vector2 ContentShift { get; set => Change(ref field, value); }

    /// <summary>Width and height. Setting them keeps the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            Settle();
            return _size;
        }
        set => SizeDelta = value - Span;
    }

    /// <summary>The rectangle in the object's own space: its zero is the pivot.</summary>
    public Rect Rect => new(-Pivot * Size, Size);

    public override Vector3 LocalPosition
    {
        get
        {
            Settle();
            return _position;
        }
        set
        {
            _depth = value.Z;
            AnchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
            MarkMoved();
        }
    }

    private Vector2 Span => Parent is null ? Vector2.Zero : Parent.Size * (AnchorMax - AnchorMin);

    private Vector2 AnchorPoint =>
        Parent is null ? Vector2.Zero : Parent.Size * (AnchorMin + ((AnchorMax - AnchorMin) * Pivot) - Parent.Pivot);

    private protected override void SettleRectangle(out Vector3 position)
    {
        _size = Span + SizeDelta;
        _position = position = new Vector3(AnchorPoint + AnchoredPosition, _depth);
    }

    private void Change(ref Vector2 field, Vector2 value, bool isSize = false)
    {
        if (field == value)
        {
            return;
        }

        field = value;
        MarkMoved();
        if (isSize)
        {
            MarkSize();
        }
    }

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

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - (SizeDelta * Pivot);
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + (SizeDelta * (Vector2.One - Pivot));
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>Covers the parent exactly, and follows its size.</summary>
    public void Stretch()
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        SetOffsets(Vector2.Zero, Vector2.Zero);
    }

    /// <summary>Holds the rectangle to one point of the parent, with the pivot on that point.</summary>
    public void PinTo(Vector2 share) => AnchorMin = AnchorMax = Pivot = share;

    protected override void CopyAuthored(Component from, Copier copy)
    {
        var it = (RectTransform)from;
        AnchorMin = it.AnchorMin;
        AnchorMax = it.AnchorMax;
        Pivot = it.Pivot;
        AnchoredPosition = it.AnchoredPosition;
        SizeDelta = it.SizeDelta;
        _depth = it._depth;
        (_hasOwnWidth, _hasOwnHeight) = (it._hasOwnWidth, it._hasOwnHeight);
        (LocalRotation, LocalScale) = (it.LocalRotation, it.LocalScale);
    }

    /// <summary>The upright rectangle between the lower left and the upper right corner, in the world.</summary>
    public Rect WorldRect
    {
        get
        {
            var rect = Rect;
            var min = TransformPoint(new Vector3(rect.Min, 0));
            var max = TransformPoint(new Vector3(rect.Max, 0));
            return Rect.FromCorners(new Vector2(min.X, min.Y), new Vector2(max.X, max.Y));
        }
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + (SizeDelta * Pivot);
    }
}
