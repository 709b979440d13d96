using System.Numerics;

namespace Kelvar.Engine;

public sealed partial class RectTransform
{
    private float _depth;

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

    /// <summary>Fills in the corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = TransformPoint(new Vector3(rect.Min, 0));
        corners[1] = TransformPoint(new Vector3(rect.Min.X, rect.Max.Y, 0));
        corners[2] = TransformPoint(new Vector3(rect.Max, 0));
        corners[3] = TransformPoint(new Vector3(rect.Max.X, rect.Min.Y, 0));
    }

    protected override void CopyAuthored(Component from, Copier copy)
    {
        var it = (RectTransform)from;
        (AnchorMin, AnchorMax, Pivot) = (it.AnchorMin, it.AnchorMax, it.Pivot);
        (AnchoredPosition, SizeDelta, _depth) = (it.AnchoredPosition, it.SizeDelta, it._depth);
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
