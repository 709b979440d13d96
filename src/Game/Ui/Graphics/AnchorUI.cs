using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Keeps a part of the interface over something in the world. Its owner tells it each frame where that is.</summary>
public sealed partial class AnchorUI : Component
{
    private Vector2 _lastViewportPoint;
    private Camera? _mainCamera;

    /// <summary>What is followed.</summary>
    public RectTransform? NodeToFollow { get; private set; }

    public void Initialize(RectTransform targetNode, Camera mainCamera) => (NodeToFollow, _mainCamera) = (targetNode, mainCamera);

    /// <summary>Takes the size that an object of the world has on the screen; none while the camera doesn't see it.</summary>
    public void UpdateSize(RectTransform reference)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var (rect, isBehind) = (reference.Rect, false);
        Span<Vector2> corners = [rect.Min, rect.Max, new(rect.Min.X, rect.Max.Y), new(rect.Max.X, rect.Min.Y)];
        foreach (var corner in corners)
        {
            var seen = _mainCamera!.WorldToViewport(reference.TransformPoint(new Vector3(corner, 0)));
            (min, max) = (Vector2.Min(min, new(seen.X, seen.Y)), Vector2.Max(max, new(seen.X, seen.Y)));
            isBehind |= seen.Z <= 0;
        }

        var isVisible = !isBehind && max is { X: > 0, Y: > 0 } && min is { X: < 1, Y: < 1 };
        Transform.SizeDelta = isVisible ? (max - min) * StageSpace.Size : Vector2.Zero;
    }

    /// <param name="viewportPoint">From 0, 0 at the lower left to 1, 1.</param>
    public void UpdatePosition(Vector2 viewportPoint)
    {
        if (viewportPoint != _lastViewportPoint)
        {
            Transform.AnchorMin = Transform.AnchorMax = _lastViewportPoint = viewportPoint;
        }
    }
}
