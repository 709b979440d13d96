using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Draws the stage into any surface: as large as fits, in the middle, scenes first and the interface over them.</summary>
public sealed class StageRenderer(Painter? painter = null)
{
    /// <summary>What is seen beside the stage in a picture of another shape.</summary>
    public static readonly SKColor Surroundings = new(0xFF1C2A55);

    /// <summary>How far the shadow of a screen that comes reaches over the last one, in stage units.</summary>
    private const float ShadowReach = 90;

    private static readonly SKColor Shadow = new(0x99101B40);

    private readonly DrawList _list = new();
    private readonly CameraView _view = new();
    private readonly Painter _painter = painter ?? new SoftwarePainter();
    private SKRect _stage;

    /// <summary>The part of a surface that the stage covers.</summary>
    public static SKRect Fit(int width, int height)
    {
        var scale = Math.Min(width / StageSpace.Size.X, height / StageSpace.Size.Y);
        var size = StageSpace.Size * scale;
        return SKRect.Create((width - size.X) / 2, (height - size.Y) / 2, size.X, size.Y);
    }

    /// <summary>Whether the surface shows something beside the stage.</summary>
    internal static bool IsFramed(SKRect stage) => stage.Left >= 1 || stage.Top >= 1;

    /// <summary>The place on the stage, in stage units about its middle, behind a pixel of a surface.</summary>
    public static Vector2 PointAt(float x, float y, int width, int height)
    {
        var stage = Fit(width, height);
        return new Vector2(x - stage.MidX, stage.MidY - y) * (StageSpace.Size.Y / stage.Height);
    }

    /// <summary>Whether something lay over the screens in the last picture, such as a popup.</summary>
    internal bool HadPopup { get; private set; }

    /// <param name="withSides">Whether what lies beside the stage gets its plain colour; otherwise it stays as it is.</param>
    /// <param name="highest">What lies over this layer is left out.</param>
    public void Draw(Stage stage, SKCanvas canvas, int width, int height, bool withSides = true, SortingLayer highest = SortingLayer.FloatingNotifications)
    {
        _list.Build(stage.Scenes);
        _stage = Fit(width, height);
        var isFramed = IsFramed(_stage);
        if (isFramed && withSides)
        {
            canvas.Clear(Surroundings);
        }

        var saved = canvas.Save();
        if (isFramed)
        {
            canvas.ClipRect(_stage);
        }

        canvas.Clear(SKColors.Black);
        _painter.Begin(canvas, new SKSizeI(width, height));
        var screen = PlaceScreen(stage.Arrival);
        _painter.Glides = stage.Arrival is { Glides: true };
        for (var at = 0; at < stage.Cameras.Count; at++)
        {
            var camera = stage.Cameras[at];
            _view.Look(camera, _list);
            for (var i = 0; i < _view.Count; i++)
            {
                var (group, projection) = _view.Get(i, camera, screen);
                DrawGroup(_painter, group, projection);
            }
        }

        var next = 0;
        for (; next < _list.Interface.Count && IsPartOfScreen(_list.Interface[next].Canvas!, stage.Arrival); next++)
        {
            DrawGroup(_painter, _list.Interface[next], Projection.OfInterface(screen));
        }

        _painter.Glides = false;
        DrawLastScreen(canvas, screen, stage.Arrival);
        for (; next < _list.Interface.Count && _list.Interface[next].Canvas!.SortingLayer <= highest; next++)
        {
            DrawGroup(_painter, _list.Interface[next], Projection.OfInterface(_stage));
        }

        HadPopup = _list.Interface.Exists(static group => group.Canvas!.SortingLayer > SortingLayer.Default && group.End > group.First);
        _painter.End();
        canvas.RestoreToCount(saved);
    }

    /// <summary>On the stage, or beside it while a screen is still coming: by whole pixels, which costs no more.</summary>
    private SKRect PlaceScreen(ScreenFade? arrival)
    {
        var place = _stage;
        var way = (arrival?.Shift ?? Vector2.Zero) * (_stage.Height / StageSpace.Size.Y);
        place.Offset(MathF.Round(way.X), -MathF.Round(way.Y));
        return place;
    }

    private static bool IsPartOfScreen(Canvas canvas, ScreenFade? arrival) =>
        canvas.SortingLayer == SortingLayer.Default && canvas.SortingOrder < (arrival?.SteadyFrom ?? int.MaxValue);

    /// <summary>Beside a screen that is still coming lies the last one, in its shadow.</summary>
    private void DrawLastScreen(SKCanvas canvas, SKRect screen, ScreenFade? arrival)
    {
        var (x, y) = (screen.Left - _stage.Left, screen.Top - _stage.Top);
        if ((x == 0 && y == 0) || arrival?.Still is not { } still)
        {
            return;
        }

        // Where the edge lies between two pixels, the outer one may have stayed black.
        var beside = SKRectI.Ceiling(_stage, outwards: true);
        var (edge, outward) = (default(SKPoint), default(SKPoint));
        if (x != 0)
        {
            (edge.X, outward.X) = x > 0 ? (beside.Right = (int)MathF.Ceiling(screen.Left), -1) : (beside.Left = (int)screen.Right, 1);
        }
        else
        {
            var foot = arrival.Foot * _stage.Height / StageSpace.Size.Y;
            (edge.Y, outward.Y) = y > 0 ? (beside.Bottom = (int)MathF.Ceiling(screen.Top), -1) : (beside.Top = (int)(screen.Bottom - foot), 1);
        }

        _painter.Flush();
        canvas.Save();
        canvas.ResetMatrix();
        canvas.ClipRect(beside);
        canvas.DrawImage(still, SKRect.Create(_painter.SurfaceSize.Width, _painter.SurfaceSize.Height), new SKSamplingOptions(SKFilterMode.Nearest));
        var reach = ShadowReach * _stage.Height / StageSpace.Size.Y;
        using var shade = SKShader.CreateLinearGradient(edge, edge + new SKPoint(outward.X * reach, outward.Y * reach), [Shadow, Shadow.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shade };
        canvas.DrawRect(beside, paint);
        canvas.Restore();
    }

    private void DrawGroup(Painter painter, DrawGroup group, Projection projection)
    {
        for (var i = group.First; i < group.End; i++)
        {
            var step = _list.Steps[i];
            var matrix = projection.Place(step.Place);
            if (step.Graphic is { } graphic)
            {
                if (IsInSight(graphic, matrix))
                {
                    painter.Canvas.SetMatrix(Shape(graphic, matrix));
                    painter.Opacity = step.Surrounds.Opacity;
                    painter.Light = step.Surrounds.Light;
                    painter.Rests = false;
                    TryDraw(painter, graphic);
                }
            }
            else if (step.Clip is { } clip)
            {
                painter.BeginClip(clip, matrix);
            }
            else
            {
                painter.EndClip();
            }
        }
    }

    private static SKMatrix Shape(Graphic graphic, SKMatrix matrix)
    {
        for (var i = 0; i < graphic.Modifiers?.Count; i++)
        {
            matrix = matrix.PreConcat(graphic.Modifiers[i].GetMatrix(new SKSize(graphic.Transform.Size.X, graphic.Transform.Size.Y)));
        }

        return matrix;
    }

    /// <summary>What cannot be drawn is switched off: its mistake is told once, and everything else stays visible.</summary>
    private static void TryDraw(Painter painter, Graphic graphic)
    {
        var saved = painter.Canvas.SaveCount;
        try
        {
            graphic.Draw(painter);
        }
        catch (Exception error)
        {
            painter.Canvas.RestoreToCount(saved);
            graphic.Enabled = false;
            Stage.Current.Report($"{graphic} could not be drawn and is switched off", error);
        }
    }

    private bool IsInSight(Graphic graphic, SKMatrix matrix)
    {
        var size = graphic.Transform.Size;
        var bounds = matrix.MapRect(SKRect.Inflate(SKRect.Create(size.X, size.Y), graphic.Overflow, graphic.Overflow));
        return bounds.IntersectsWithInclusive(_stage);
    }
}
