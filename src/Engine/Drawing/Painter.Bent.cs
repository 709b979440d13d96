using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A curl about a point: nothing turns there, and what is <paramref name="Reach"/> away turns clockwise by all the degrees.</summary>
internal readonly record struct Bend(Vector2 Root, float Reach, float Degrees)
{
    public Vector2 Apply(Vector2 point)
    {
        var share = Vector2.DistanceSquared(point, Root) / (Reach * Reach);
        return Vector2.Transform(point, Matrix3x2.CreateRotation(float.DegreesToRadians(Degrees * share), Root));
    }
}

public partial class Painter
{
    private readonly SKPoint[] _sides = new SKPoint[12];
    private readonly SKPoint[] _corners = new SKPoint[4];

    /// <summary>Draws the sprite over the area, curled like a tail.</summary>
    internal void Draw(Sprite sprite, SKRect area, Bend bend, Color color, Material? material)
    {
        var scale = area.Width / sprite.Frame.Width;
        if (Sprites.TextureOf(sprite, PixelsPerUnit * scale) is not { } texture)
        {
            return;
        }

        var toArea = SKMatrix.CreateScaleTranslation(scale, scale, area.Left - (sprite.Frame.Left * scale), area.Top - (sprite.Frame.Top * scale));
        var shown = toArea.MapRect(texture.Shows);
        for (var side = 0; side < 4; side++)
        {
            _corners[side] = CornerOf(texture.Pixels, side);
            BendSide(CornerOf(shown, side), CornerOf(shown, (side + 1) % 4), bend, _sides.AsSpan(side * 3));
        }

        var paint = PaintOf(color, material);
        paint.Shader = texture.Page.Shader;
        Canvas.DrawPatch(_sides, null, _corners, paint);
        paint.Shader = null;
    }

    private static SKPoint CornerOf(SKRect rect, int clockwise) =>
        new(clockwise is 1 or 2 ? rect.Right : rect.Left, clockwise < 2 ? rect.Top : rect.Bottom);

    /// <summary>The start and the two handles of the curve that passes through the bent side's ends and thirds.</summary>
    private static void BendSide(Vector2 from, Vector2 to, Bend bend, Span<SKPoint> curve)
    {
        var (start, end) = (bend.Apply(from), bend.Apply(to));
        var (first, second) = (bend.Apply(Vector2.Lerp(from, to, 1 / 3f)), bend.Apply(Vector2.Lerp(from, to, 2 / 3f)));
        curve[0] = start;
        curve[1] = ((18 * first) - (9 * second) - (5 * start) + (2 * end)) / 6;
        curve[2] = ((18 * second) - (9 * first) - (5 * end) + (2 * start)) / 6;
    }
}
