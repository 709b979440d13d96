using SkiaSharp;

namespace Kelvar.Engine;

public partial class Painter
{
    /// <summary>Below this scale a texture is drawn from its smaller copies, or fine lines would flicker.</summary>
    private const float Reduced = 0.7f;

    private readonly SKPaint _many = new();

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.None);
    private static readonly SKSamplingOptions Exact = new(SKFilterMode.Nearest, SKMipmapMode.None);
    private static readonly SKSamplingOptions Smaller = new(SKFilterMode.Linear, SKMipmapMode.Nearest);

    /// <summary>Draws the sprite over the area. One with fixed edges keeps them; others are stretched as a whole.</summary>
    public void Draw(Sprite sprite, SKRect area, Color color, Material? material = null) =>
        Draw(sprite, area, sprite.Slice, color, material);

    public void Draw(Sprite sprite, SKRect area, Insets slice, Color color, Material? material = null)
    {
        if (area.Width <= 0 || area.Height <= 0 || color.A * Opacity <= 0)
        {
            return;
        }

        var scale = PixelsPerUnit * MathF.Max(area.Width / sprite.Frame.Width, area.Height / sprite.Frame.Height);
        if (!slice.IsZero)
        {
            scale = PixelsPerUnit;
        }

        if (Sprites.TextureOf(sprite, scale) is not { } texture)
        {
            return;
        }

        var paint = PaintOf(color, material);
        var sampling = scale < texture.PixelsPerUnit * Reduced ? Smaller : Smooth;
        if (slice.IsZero)
        {
            DrawPart(texture, sprite.Frame, area, texture.Shows, sampling, paint);
        }
        else
        {
            DrawSliced(sprite, texture, area, slice, sampling, paint);
        }
    }

    /// <summary>
    /// Corners keep their size, edges stretch along themselves, the middle stretches both ways. What the drawing paints
    /// beyond its frame, such as a shadow, belongs to the corners and edges.
    /// </summary>
    private void DrawSliced(Sprite sprite, Texture texture, SKRect area, Insets slice, SKSamplingOptions sampling, SKPaint paint)
    {
        var shrink = MathF.Min(1, MathF.Min(area.Width / (slice.Left + slice.Right + 0.01f), area.Height / (slice.Top + slice.Bottom + 0.01f)));
        var (frame, kept, all) = (sprite.Frame, slice.Scale(shrink), texture.Shows);
        Span<float> fromX = [all.Left, frame.Left + slice.Left, frame.Right - slice.Right, all.Right];
        Span<float> fromY = [all.Top, frame.Top + slice.Top, frame.Bottom - slice.Bottom, all.Bottom];
        Span<float> toX =
        [
            area.Left - ((frame.Left - all.Left) * shrink), area.Left + kept.Left,
            area.Right - kept.Right, area.Right + ((all.Right - frame.Right) * shrink),
        ];
        Span<float> toY =
        [
            area.Top - ((frame.Top - all.Top) * shrink), area.Top + kept.Top,
            area.Bottom - kept.Bottom, area.Bottom + ((all.Bottom - frame.Bottom) * shrink),
        ];
        CutBetweenPixels(toX, toY);
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                var from = new SKRect(fromX[column], fromY[row], fromX[column + 1], fromY[row + 1]);
                var to = new SKRect(toX[column], toY[row], toX[column + 1], toY[row + 1]);
                if (from.Width > 0 && from.Height > 0 && to.Width > 0 && to.Height > 0)
                {
                    DrawPart(texture, from, to, from, sampling, paint);
                }
            }
        }
    }

    /// <summary>Moves the cuts between the pieces to whole pixels, or the background would shine through them as thin lines.</summary>
    private void CutBetweenPixels(Span<float> x, Span<float> y)
    {
        var matrix = Canvas.TotalMatrix;
        if (matrix is not { SkewX: 0, SkewY: 0, ScaleX: > 0, ScaleY: > 0 })
        {
            return;
        }

        for (var cut = Rests ? 0 : 1; cut < (Rests ? 4 : 3); cut++)
        {
            x[cut] = (MathF.Round((x[cut] * matrix.ScaleX) + matrix.TransX) - matrix.TransX) / matrix.ScaleX;
            y[cut] = (MathF.Round((y[cut] * matrix.ScaleY) + matrix.TransY) - matrix.TransY) / matrix.ScaleY;
        }
    }

    /// <summary>Draws what the texture shows of a part of the drawing, where <paramref name="frame"/> covers <paramref name="area"/>.</summary>
    private void DrawPart(Texture texture, SKRect frame, SKRect area, SKRect part, SKSamplingOptions sampling, SKPaint paint)
    {
        var seen = SKRect.Intersect(part, texture.Shows);
        if (seen.Width <= 0 || seen.Height <= 0)
        {
            return;
        }

        var (stretchX, stretchY) = (area.Width / frame.Width, area.Height / frame.Height);
        var to = SKRect.Create(
            area.Left + ((seen.Left - frame.Left) * stretchX), area.Top + ((seen.Top - frame.Top) * stretchY),
            seen.Width * stretchX, seen.Height * stretchY);
        var k = texture.PixelsPerUnit;
        var from = SKRect.Create(
            texture.Pixels.Left + ((seen.Left - texture.Shows.Left) * k), texture.Pixels.Top + ((seen.Top - texture.Shows.Top) * k),
            seen.Width * k, seen.Height * k);
        if (Rests && sampling == Smooth && FindPixels(from, to) is { } pixels)
        {
            var matrix = Canvas.TotalMatrix;
            Canvas.ResetMatrix();
            DrawPiece(texture.Page.Image, from, pixels, Exact, paint);
            Canvas.SetMatrix(matrix);
        }
        else
        {
            DrawPiece(texture.Page.Image, from, to, sampling, paint);
        }
    }

    /// <summary>The whole pixels of the surface that take the piece as it is; none when it is turned or stretched.</summary>
    private SKRect? FindPixels(SKRect from, SKRect to)
    {
        const float tolerance = 0.02f;
        var matrix = Canvas.TotalMatrix;
        var isSameSize = matrix is { SkewX: 0, SkewY: 0 }
            && MathF.Abs((matrix.ScaleX * to.Width) - from.Width) < tolerance
            && MathF.Abs((matrix.ScaleY * to.Height) - from.Height) < tolerance;
        var corner = matrix.MapPoint(to.Left, to.Top);
        return isSameSize ? SKRect.Create(MathF.Round(corner.X), MathF.Round(corner.Y), from.Width, from.Height) : null;
    }

    /// <summary>What every drawing comes down to: a part of an image, stretched over an area.</summary>
    protected virtual void DrawPiece(SKImage image, SKRect from, SKRect to, SKSamplingOptions sampling, SKPaint paint) =>
        Canvas.DrawImage(image, from, to, sampling, paint);

    /// <summary>Draws many pieces of one image at once, each with a place and colour of its own.</summary>
    public virtual void DrawMany(SKImage image, SKRect[] pieces, SKRotationScaleMatrix[] places, SKColor[] colors, bool additive)
    {
        _many.BlendMode = additive ? SKBlendMode.Plus : SKBlendMode.SrcOver;
        Canvas.DrawAtlas(image, pieces, places, colors, SKBlendMode.Modulate, Smooth, _many);
    }
}
