using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Where things of a scene are seen on the screen.</summary>
public static class SceneUtils
{
    private static readonly Rect Viewport = new(0, 0, 1, 1);

    public static bool IsVisibleFrom(RectTransform shown, Camera camera)
    {
        var (min, max) = Project(shown, camera);
        return min.Z > 0 && min.Z < camera.FarClip && Viewport.Overlaps(Rect.FromCorners(min.AsVector2(), max.AsVector2()));
    }

    /// <summary>The upright rectangle around it, in the units of a canvas and from its lower left corner. No canvas is the stage.</summary>
    public static Rect GetBoundsRect(RectTransform shown, Camera mainCamera, RectTransform? canvasScalerTransform)
    {
        var ((min, max), size) = (Project(shown, mainCamera), canvasScalerTransform?.Size ?? StageSpace.Size);
        return Rect.FromCorners(min.AsVector2() * size, max.AsVector2() * size);
    }

    public static void SetLayerRecursive(GameObject instance, int layer)
    {
        instance.Layer = layer;
        foreach (var child in instance.Transform.Children)
        {
            SetLayerRecursive(child.GameObject, layer);
        }
    }

    private static (Vector3 Min, Vector3 Max) Project(RectTransform shown, Camera camera)
    {
        var (min, max, rect) = (new Vector3(float.MaxValue), new Vector3(float.MinValue), shown.Rect);
        foreach (var corner in (Span<Vector2>)[rect.Min, rect.Max, new(rect.Min.X, rect.Max.Y), new(rect.Max.X, rect.Min.Y)])
        {
            var seen = camera.WorldToViewport(shown.TransformPoint(new Vector3(corner, 0)));
            (min, max) = (Vector3.Min(min, seen), Vector3.Max(max, seen));
        }

        return (min, max);
    }
}
