using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>What is made of a drawing for the few graphics that are no plain rectangles; once for each, when first asked for.</summary>
public static class SpriteShapes
{
    /// <summary>An outline is as fine as this many rows and columns.</summary>
    private const int Cells = 32;

    private static readonly ConditionalWeakTable<Sprite, SKShader> Patterns = [];
    private static readonly ConditionalWeakTable<Sprite, Vector2[]> Outlines = [];

    /// <summary>The corners of a shape without dents that holds all of the drawing, as shares of its frame from the lower left.</summary>
    public static IReadOnlyList<Vector2> OutlineOf(Sprite sprite) => Outlines.GetValue(sprite, FindOutline);

    /// <summary>The drawing, repeated without end. The first copy stands at zero, in its own size.</summary>
    internal static SKShader PatternOf(Sprite sprite) => Patterns.GetValue(sprite, static sprite =>
    {
        using var recorder = new SKPictureRecorder();
        var tile = SKRect.Create(sprite.Frame.Size);
        Draw(sprite, recorder.BeginRecording(tile));
        using var picture = recorder.EndRecording();
        return picture.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, SKFilterMode.Linear, tile);
    });

    private static void Draw(Sprite sprite, SKCanvas canvas)
    {
        canvas.Translate(-sprite.Frame.Left, -sprite.Frame.Top);
        using var steps = sprite.Read?.Invoke() is { } data ? Recording.ReadSteps(data) : null;
        if (steps is not null)
        {
            canvas.DrawPicture(steps);
        }
        else if (sprite.Texture is { } texture)
        {
            canvas.DrawImage(texture.Page.Image, texture.Pixels, texture.Shows, new SKSamplingOptions(SKFilterMode.Linear));
        }
    }

    private static Vector2[] FindOutline(Sprite sprite)
    {
        using var bitmap = new SKBitmap(Cells, Cells);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(Cells / sprite.Size.X, Cells / sprite.Size.Y);
        Draw(sprite, canvas);
        var corners = Enumerable.Range(0, Cells * Cells)
            .Where(cell => bitmap.GetPixel(cell % Cells, cell / Cells).Alpha > 0)
            .Select(static cell => new Vector2(cell % Cells, Cells - 1 - (cell / Cells)))
            .SelectMany(static cell => new[] { cell, cell + Vector2.UnitX, cell + Vector2.UnitY, cell + Vector2.One })
            .Distinct().OrderBy(static corner => (corner.X, corner.Y)).ToList();
        return [.. Wrap(corners).Concat(Wrap(Enumerable.Reverse(corners))).Select(static corner => corner / Cells)];
    }

    /// <summary>The way of a string that is pulled tight along one side of sorted points, without its last point.</summary>
    private static IEnumerable<Vector2> Wrap(IEnumerable<Vector2> points)
    {
        var way = new List<Vector2>();
        foreach (var point in points)
        {
            while (way is [.., var a, var b] && ((b.X - a.X) * (point.Y - a.Y)) - ((b.Y - a.Y) * (point.X - a.X)) <= 0)
            {
                way.RemoveAt(way.Count - 1);
            }

            way.Add(point);
        }

        return way.SkipLast(1);
    }
}
