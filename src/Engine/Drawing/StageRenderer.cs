using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Draws the stage into any surface: as large as fits, in the middle, scenes first and the interface over them.</summary>
public sealed class StageRenderer
{
    private readonly DrawList _list = new();
    private readonly List<(DrawGroup Group, float Distance)> _seen = [];
    private SKRect _stage;
    private float _pixelsPerUnit;

    /// <summary>The part of a surface that the stage covers.</summary>
    public static SKRect Fit(int width, int height)
    {
        var scale = Math.Min(width / StageSpace.Size.X, height / StageSpace.Size.Y);
        var size = StageSpace.Size * scale;
        return SKRect.Create((width - size.X) / 2, (height - size.Y) / 2, size.X, size.Y);
    }

    public void Draw(Stage stage, SKCanvas canvas, int width, int height)
    {
        _list.Build(stage.Scenes);
        _stage = Fit(width, height);
        _pixelsPerUnit = _stage.Height / StageSpace.WorldHeight;
        canvas.Clear(SKColors.Black);
        var saved = canvas.Save();
        canvas.ClipRect(_stage);
        var painter = new Painter(canvas);
        foreach (var camera in stage.Cameras)
        {
            DrawWorld(painter, camera);
        }

        foreach (var group in _list.Interface)
        {
            DrawGroup(painter, group, Matrix4x4.Identity, _pixelsPerUnit);
        }

        canvas.RestoreToCount(saved);
    }

    private void DrawWorld(Painter painter, Camera camera)
    {
        _seen.Clear();
        foreach (var group in _list.World)
        {
            var distance = camera.ToView(group.Root.Position).Z;
            var onLayer = (camera.CullingMask & (1 << group.Root.GameObject.Layer)) != 0;
            if (onLayer && distance < camera.FarClip && (distance > 0 || !camera.Perspective))
            {
                _seen.Add((group, distance));
            }
        }

        _seen.Sort(static (a, b) => (-a.Distance, a.Group.First).CompareTo((-b.Distance, b.Group.First)));
        var toView = Matrix4x4.CreateTranslation(-camera.Transform.Position)
            * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(camera.Transform.Rotation));
        foreach (var (group, distance) in _seen)
        {
            DrawGroup(painter, group, toView, _stage.Height / 2 / camera.HalfSize(distance).Y);
        }
    }

    private void DrawGroup(Painter painter, DrawGroup group, Matrix4x4 toView, float pixelsPerUnit)
    {
        for (var i = group.First; i < group.End; i++)
        {
            var step = _list.Steps[i];
            var matrix = Place(step.Place, toView, pixelsPerUnit);
            if (step.Graphic is { } graphic)
            {
                if (IsInSight(graphic, matrix))
                {
                    painter.Canvas.SetMatrix(matrix);
                    painter.Opacity = step.Opacity;
                    graphic.Draw(painter);
                }
            }
            else if (step.Clip is { } clip)
            {
                painter.Canvas.Save();
                painter.Canvas.SetMatrix(matrix);
                clip.Clip(painter);
            }
            else
            {
                painter.Canvas.Restore();
            }
        }
    }

    /// <summary>From the rectangle's upper left corner, y downward, to pixels.</summary>
    private SKMatrix Place(RectTransform place, Matrix4x4 toView, float k)
    {
        var m = place.LocalToWorld * toView;
        var rect = place.Rect;
        var corner = Vector3.Transform(new Vector3(rect.Min.X, rect.Max.Y, 0), m);
        return new SKMatrix(
            k * m.M11, -k * m.M21, _stage.MidX + (k * corner.X),
            -k * m.M12, k * m.M22, _stage.MidY - (k * corner.Y),
            0, 0, 1);
    }

    private bool IsInSight(Graphic graphic, SKMatrix matrix)
    {
        var size = graphic.Transform.Size;
        var bounds = matrix.MapRect(SKRect.Inflate(SKRect.Create(size.X, size.Y), graphic.Overflow, graphic.Overflow));
        return bounds.IntersectsWithInclusive(_stage);
    }
}
