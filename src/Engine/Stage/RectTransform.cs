using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// The rectangle of an object: anchors hold it to shares of the parent's rectangle, the rest is measured from there.
/// x runs to the right and y upward.
/// </summary>
public sealed partial class RectTransform : Transform
{
    private static readonly Vector2 Middle = new(0.5f);

    private Vector2 _size;
    private Vector2 _sizeDelta;
    private bool _hasOwnWidth;
    private bool _hasOwnHeight;
    private Vector3 _position;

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
}
