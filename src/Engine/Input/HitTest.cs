using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Finds what lies under a point, by going through what is drawn from its end.</summary>
internal sealed class HitTest
{
    /// <summary>A surface with one pixel for each stage unit.</summary>
    private static readonly SKRect Surface = SKRect.Create(StageSpace.Size.X, StageSpace.Size.Y);

    private readonly DrawList _list = new();
    private readonly CameraView _view = new();

    /// <summary>Fills in all objects that catch the pointer there, front to back.</summary>
    public void Find(Stage stage, Vector2 position, List<GameObject> found)
    {
        found.Clear();
        _list.Build(stage.Scenes);
        var pixel = new SKPoint(Surface.MidX + position.X, Surface.MidY - position.Y);
        for (var at = 0; at < stage.Cameras.Count; at++)
        {
            var camera = stage.Cameras[at];
            _view.Look(camera, _list);
            for (var i = 0; i < _view.Count; i++)
            {
                var (group, projection) = _view.Get(i, camera, Surface);
                FindIn(group, projection, pixel, found);
            }
        }

        foreach (var group in _list.Interface)
        {
            FindIn(group, Projection.OfInterface(Surface), pixel, found);
        }

        found.Reverse();

        // The pointer may rest for long, and what lay here must not live on because of that.
        _list.Clear();
        _view.Clear();
    }

    private void FindIn(DrawGroup group, Projection projection, SKPoint pixel, List<GameObject> found)
    {
        var (depth, closedAt) = (0, int.MaxValue);
        for (var i = group.First; i < group.End; i++)
        {
            var step = _list.Steps[i];
            if (step.Graphic is { } graphic)
            {
                if (closedAt == int.MaxValue && step.CatchesPointer && graphic.Contains(ToLocal(step.Place, projection, pixel)))
                {
                    found.Add(graphic.GameObject);
                }
            }
            else if (step.Clip is { } clip)
            {
                depth++;
                closedAt = closedAt == int.MaxValue && !clip.Contains(ToLocal(step.Place, projection, pixel)) ? depth : closedAt;
            }
            else
            {
                closedAt = closedAt == depth ? int.MaxValue : closedAt;
                depth--;
            }
        }
    }

    /// <summary>A button that gives under the finger is as large for it as before: else a click at its edge would be lost.</summary>
    private static Vector2 ToLocal(RectTransform place, Projection projection, SKPoint pixel)
    {
        if (!projection.Place(place).TryInvert(out var back))
        {
            return new Vector2(float.NaN);
        }

        var point = back.MapPoint(pixel);
        var rect = place.Rect;
        return new Vector2(rect.Min.X + point.X, rect.Max.Y - point.Y) * place.Squash;
    }
}
