using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>What a graphic draws with. The stage has placed the canvas already: zero is the rectangle's upper left corner, y runs down.</summary>
public class Painter
{
    /// <summary>Below this scale a texture is drawn from its smaller copies, or fine lines would flicker.</summary>
    private const float Reduced = 0.7f;

    private protected const int EdgeSteps = 16;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.None);
    private static readonly SKSamplingOptions Exact = new(SKFilterMode.Nearest, SKMipmapMode.None);
    private static readonly SKSamplingOptions Smaller = new(SKFilterMode.Linear, SKMipmapMode.Nearest);

    private readonly SKPaint _paint = new();
    private readonly SKPaint _layer = new();
    private readonly SKPaint _fade = new();
    private readonly SKPaint _fill = new() { IsAntialias = true };
    private readonly SKPaint _many = new();
    private readonly SKPaint _ink = new() { IsAntialias = true };
    private readonly SKPaint _outline = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round };
    private readonly SKRoundRect _rounded = new();
    private readonly SKPoint[] _sides = new SKPoint[12];
    private readonly SKPoint[] _corners = new SKPoint[4];
    private readonly SKPaint _edge = new() { BlendMode = SKBlendMode.DstIn };
    private readonly Stack<(Sprite? Mask, SKRect Area, SKMatrix Matrix)> _clips = new();

    /// <summary>The area whose edges fade now, and how many clips lay around it.</summary>
    private (SKRect Area, SKMatrix Matrix, float Top, float Bottom, int Depth)? _edges;

    /// <summary>Who draws on it directly calls <see cref="Flush"/> first.</summary>
    public SKCanvas Canvas { get; set; } = null!;

    /// <summary>Width and height in pixels of what is drawn on.</summary>
    public SKSizeI SurfaceSize { get; private set; }

    /// <summary>Opacity of the groups above the graphic that is being drawn.</summary>
    public float Opacity { get; internal set; } = 1;

    /// <summary>The light that they lay on it.</summary>
    public Color Light { get; internal set; } = Color.White;

    /// <summary>
    /// Whether the next drawing stands where it stood in the frame before. It is then laid on whole pixels, which is sharper and quicker;
    /// moving things would tremble.
    /// </summary>
    public bool Rests { get; set; }

    /// <summary>Whether the next drawings belong to a screen that glides to its place by whole pixels. They rest on it.</summary>
    internal bool Glides { get; set; }

    /// <summary>Whether the next text is as large as it was in the frame before.</summary>
    internal bool KeepsSize { get; set; }

    /// <summary>Pixels that a unit has where the canvas stands now.</summary>
    public float PixelsPerUnit
    {
        get
        {
            var matrix = Canvas.TotalMatrix;
            return MathF.Sqrt(MathF.Abs((matrix.ScaleX * matrix.ScaleY) - (matrix.SkewX * matrix.SkewY)));
        }
    }

    /// <summary>What the last paint does to colours.</summary>
    private protected Shade Shade { get; private set; }

    internal virtual void Begin(SKCanvas canvas, SKSizeI size) => (Canvas, SurfaceSize) = (canvas, size);

    internal virtual void End()
    {
    }

    /// <summary>Has everything that was drawn so far reach the canvas.</summary>
    public virtual void Flush()
    {
    }

    /// <summary>All that was drawn so far; none where the canvas has no pixels.</summary>
    internal virtual SKImage? TakePicture() => Canvas.Surface?.Snapshot();

    /// <summary>Draws the sprite over the area, moved by shares of its size. What leaves on one side comes in on the other.</summary>
    public void DrawMoved(Sprite sprite, SKRect area, Vector2 offset, Color color, Material? material = null) =>
        DrawPattern(sprite, area, offset, PaintOf(color, material));

    /// <summary>Draws the sprite over the area. One with fixed edges keeps them; others are stretched as a whole.</summary>
    public void Draw(Sprite sprite, SKRect area, Color color, Material? material = null) =>
        Draw(sprite, area, sprite.Slice, color, material);

    public void Draw(Sprite sprite, SKRect area, Insets slice, Color color, Material? material = null)
    {
        if (area.Width <= 0 || area.Height <= 0 || color.A * Opacity <= 0)
        {
            return;
        }

        var scale = PixelsPerUnit * (slice.IsZero ? MathF.Max(area.Width / sprite.Frame.Width, area.Height / sprite.Frame.Height) : 1);
        var isSoft = material is { IsSoft: true };
        if (Sprites.TextureOf(sprite, isSoft ? Sprites.PixelsPerUnit : scale) is not { } texture)
        {
            return;
        }

        var paint = PaintOf(color, material);
        var sampling = isSoft ? Exact : scale < texture.PixelsPerUnit * Reduced ? Smaller : Smooth;
        if (slice.IsZero)
        {
            DrawPart(texture, sprite.Frame, area, texture.Shows, sampling, paint);
        }
        else
        {
            DrawSliced(sprite, texture, area, slice, sampling, paint);
        }
    }

    /// <summary>A paint for the colour, ready for use until the next call.</summary>
    private SKPaint PaintOf(Color color, Material? material)
    {
        var (opacity, (filter, shade)) = (Math.Clamp(color.A * Opacity, 0, 1), ColorFilters.Of(color, material, Light));
        Shade = shade with { Tint = shade.Tint.WithAlpha(opacity) };
        _paint.ColorF = new SKColorF(1, 1, 1, opacity);
        _paint.ColorFilter = filter;
        _paint.BlendMode = shade.Adds ? SKBlendMode.Plus : SKBlendMode.SrcOver;
        return _paint;
    }

    /// <summary>Draws the sprite over the area, curled like a tail.</summary>
    internal void Draw(Sprite sprite, SKRect area, Bend bend, Color color, Material? material)
    {
        var scale = area.Width / sprite.Frame.Width;
        if (Sprites.TextureOf(sprite, PixelsPerUnit * scale) is not { } texture)
        {
            return;
        }

        var toArea = SKMatrix.CreateScaleTranslation(scale, scale, area.Left - (sprite.Frame.Left * scale), area.Top - (sprite.Frame.Top * scale));
        DrawBent(texture, toArea.MapRect(texture.Shows), bend, PaintOf(color, material));
    }

    private protected virtual void DrawBent(Texture texture, SKRect area, Bend bend, SKPaint paint)
    {
        for (var side = 0; side < 4; side++)
        {
            _corners[side] = CornerOf(texture.Pixels, side);
            BendSide(CornerOf(area, side), CornerOf(area, (side + 1) % 4), bend, _sides.AsSpan(side * 3));
        }

        Flush();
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

    /// <summary>Remembers the place and the clips for <see cref="Restore"/>.</summary>
    internal virtual void Save() => Canvas.Save();

    internal virtual void Restore() => Canvas.Restore();

    /// <summary>Shows what is drawn from now on only inside the shape.</summary>
    public virtual void Clip(SKPath shape) => Canvas.ClipPath(shape, antialias: true);

    /// <summary>The same for a rectangle, whose corners may be round.</summary>
    internal virtual void Clip(SKRect area, float radius)
    {
        if (radius > 0)
        {
            _rounded.SetRect(area, radius, radius);
            Canvas.ClipRoundRect(_rounded, antialias: true);
        }
        else
        {
            Canvas.ClipRect(area);
        }
    }

    /// <summary>What is drawn until <see cref="EndFade"/> fades as a whole: its parts don't shine through each other.</summary>
    internal virtual void BeginFade(SKRect bounds, float opacity)
    {
        _fade.ColorF = new SKColorF(1, 1, 1, opacity);
        Save();
        BeginLayer(bounds, _fade);
    }

    internal virtual void EndFade()
    {
        Canvas.Restore();
        Restore();
    }

    /// <summary>Draws aside until the canvas is restored. Stands between <see cref="Save"/> and <see cref="Restore"/>.</summary>
    private protected virtual void BeginLayer(SKRect bounds, SKPaint paint)
    {
        Flush();
        Canvas.SaveLayer(bounds, paint);
    }

    /// <summary>Shows what is drawn from now on only where the sprite has colour, until the clip that called this ends.</summary>
    public void Mask(Sprite sprite, SKRect area)
    {
        BeginLayer(Canvas.LocalClipBounds, _layer);
        _clips.Pop();
        _clips.Push((sprite, area, Canvas.TotalMatrix));
    }

    /// <summary>Lets what is drawn from now on fade towards the upper and the lower edge of the area, until the clip that called this ends.</summary>
    internal void FadeEdges(SKRect area, float top, float bottom)
    {
        if (_edges is null)
        {
            _edges = (area, Canvas.TotalMatrix, top, bottom, _clips.Count);
            BeginEdges(area, top, bottom);
        }
    }

    private protected virtual void BeginEdges(SKRect area, float top, float bottom) => BeginLayer(area, _layer);

    private protected virtual void EndEdges(SKRect area, float top, float bottom)
    {
        for (var i = 0; i < EdgeSteps; i++)
        {
            _edge.ColorF = new SKColorF(1, 1, 1, EdgeOpacity(i));
            Canvas.DrawRect(EdgeStep(area, top, i), _edge);
            Canvas.DrawRect(EdgeStep(area, -bottom, i), _edge);
        }

        Canvas.Restore();
    }

    /// <summary>One of the stripes in which an edge fades, counted from the outermost. A negative length is that of the lower edge.</summary>
    private protected static SKRect EdgeStep(SKRect area, float length, int step)
    {
        var (edge, height) = (length < 0 ? area.Bottom : area.Top, length / EdgeSteps);
        var (from, to) = (edge + (step * height), edge + ((step + 1) * height));
        return new SKRect(area.Left, MathF.Min(from, to), area.Right, MathF.Max(from, to));
    }

    private protected static float EdgeOpacity(int step) => Easing.Apply(Ease.Smooth, (step + 0.5f) / EdgeSteps);

    internal void BeginClip(IClip clip, SKMatrix matrix)
    {
        Save();
        Canvas.SetMatrix(matrix);
        _clips.Push(default);
        clip.Clip(this);
    }

    internal void EndClip()
    {
        if (_edges is { } edges && edges.Depth == _clips.Count)
        {
            Canvas.SetMatrix(edges.Matrix);
            EndEdges(edges.Area, edges.Top, edges.Bottom);
            _edges = null;
        }

        var (mask, area, matrix) = _clips.Pop();
        if (mask is not null)
        {
            Canvas.SetMatrix(matrix);
            Opacity = 1;
            Cut(mask, area);
            Canvas.Restore();
        }

        Restore();
    }

    private void Cut(Sprite mask, SKRect area)
    {
        if (Sprites.TextureOf(mask, PixelsPerUnit) is { } texture)
        {
            var paint = PaintOf(Color.White, null);
            paint.BlendMode = SKBlendMode.DstIn;
            Canvas.SaveLayer(paint);
            DrawPart(texture, mask.Frame, area, texture.Shows, Smooth, PaintOf(Color.White, null));
            Canvas.Restore();
        }
    }

    /// <summary>From here to <see cref="EndOverlay"/> is what an overlay is laid on.</summary>
    public void BeginOverlay(SKRect bounds)
    {
        Save();
        BeginLayer(bounds, _layer);
    }

    /// <summary>Lays a moved sprite on what was drawn since <see cref="BeginOverlay"/>, and nowhere else.</summary>
    public void EndOverlay(Sprite sprite, SKRect area, Vector2 offset)
    {
        var paint = PaintOf(Color.White, null);
        paint.BlendMode = SKBlendMode.SrcATop;
        DrawPattern(sprite, area, offset, paint);
        Canvas.Restore();
        Restore();
    }

    /// <summary>Draws coloured triangles. With a sprite, their texture places are units of it from its upper left corner.</summary>
    internal void Draw(SKVertices triangles, Sprite? sprite, Color color, Material? material)
    {
        var paint = PaintOf(color, material);
        paint.Shader = sprite is null ? null : SpriteShapes.PatternOf(sprite);
        Flush();
        Canvas.DrawVertices(triangles, SKBlendMode.Modulate, paint);
        paint.Shader = null;
    }

    private void DrawPattern(Sprite sprite, SKRect area, Vector2 offset, SKPaint paint)
    {
        var start = new Vector2(offset.X, -offset.Y) * sprite.Size;
        Flush();
        Canvas.Save();
        Canvas.Translate(area.Left, area.Top);
        Canvas.Scale(area.Width / sprite.Size.X, area.Height / sprite.Size.Y);
        Canvas.Translate(-start.X, -start.Y);
        paint.Shader = SpriteShapes.PatternOf(sprite);
        Canvas.DrawRect(start.X, start.Y, sprite.Size.X, sprite.Size.Y, paint);
        paint.Shader = null;
        Canvas.Restore();
    }

    /// <summary>Covers the area with one colour.</summary>
    public virtual void Fill(SKRect area, Color color)
    {
        _fill.ColorF = color.WithAlpha(color.A * Opacity).ToSkia();
        Flush();
        Canvas.DrawRect(Settled(area), _fill);
    }

    /// <summary>A resting area on whole pixels. Where two half clear ones touch between pixels, a line would show.</summary>
    private protected SKRect Settled(SKRect area)
    {
        var matrix = Canvas.TotalMatrix;
        if (!Rests || matrix.SkewX != 0 || matrix.SkewY != 0 || !matrix.TryInvert(out var back))
        {
            return area;
        }

        var pixels = matrix.MapRect(area);
        var whole = new SKRect(Whole(pixels.Left), Whole(pixels.Top), Whole(pixels.Right), Whole(pixels.Bottom));
        return whole.Width < 1 || whole.Height < 1 ? area : back.MapRect(whole);

        // Many edges lie in the middle of a pixel, and two that touch must not be rounded apart there.
        static float Whole(float edge) => MathF.Floor(edge + 0.51f);
    }

    /// <summary>Covers the whole surface with a picture of it, wherever the canvas stands.</summary>
    internal virtual void DrawScreen(SKImage picture, Color color)
    {
        Canvas.Save();
        Canvas.ResetMatrix();
        DrawPiece(picture, SKRect.Create(picture.Width, picture.Height), SKRect.Create(SurfaceSize.Width, SurfaceSize.Height), Smooth, PaintOf(color, null));
        Canvas.Restore();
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
    protected virtual void DrawPiece(SKImage image, SKRect from, SKRect to, SKSamplingOptions sampling, SKPaint paint)
    {
        Flush();
        Canvas.DrawImage(image, from, to, sampling, paint);
    }

    /// <summary>Draws many pieces of one image at once, each with a place and colour of its own.</summary>
    public virtual void DrawMany(SKImage image, SKRect[] pieces, SKRotationScaleMatrix[] places, SKColor[] colors, bool additive)
    {
        _many.BlendMode = additive ? SKBlendMode.Plus : SKBlendMode.SrcOver;
        Flush();
        Canvas.DrawAtlas(image, pieces, places, colors, SKBlendMode.Modulate, Smooth, _many);
    }

    /// <summary>Draws the text into the area, at the edge or middle that it is aligned to.</summary>
    public virtual void Draw(TextLayout text, SKRect area, VerticalAlign vertical, Color color)
    {
        var x = text.Align switch { TextAlign.Left => area.Left, TextAlign.Center => area.MidX, _ => area.Right };
        var free = area.Height - text.Size.Y;
        var y = area.Top + (vertical switch { VerticalAlign.Top => 0, VerticalAlign.Middle => free / 2, _ => free });
        var opacity = Math.Clamp(color.A * Opacity, 0, 1);
        if (opacity <= 0)
        {
            return;
        }

        DrawText(text, x, y, color, opacity);
        DrawSprites(text, x, y, color.A);
    }

    /// <summary>Letters that fade do so together with their outline, which would shine through otherwise.</summary>
    private protected virtual void DrawText(TextLayout text, float x, float y, Color color, float opacity)
    {
        if (opacity < 1 && text.Style.Outline > 0)
        {
            BeginFade(SKRect.Create(text.Painted.Location + new SKPoint(x, y), text.Painted.Size), opacity);
            DrawLetters(text, x, y, color, 1);
            EndFade();
        }
        else
        {
            DrawLetters(text, x, y, color, opacity);
        }
    }

    internal void DrawLetters(TextLayout text, float x, float y, Color color, float opacity)
    {
        Flush();
        DrawOutline(text, x, y, text.FontSize / text.Style.Size, opacity);
        foreach (var (ink, letters) in text.Inks)
        {
            var own = ink ?? color;
            _ink.Shader = ink is null ? text.GradientFrom(color, x, y) : null;
            _ink.ColorF = new SKColorF(own.R, own.G, own.B, (ink?.A ?? 1) * opacity);
            Canvas.DrawText(letters, x, y, _ink);
        }
    }

    private void DrawOutline(TextLayout text, float x, float y, float growth, float opacity)
    {
        if (text.Style.Outline <= 0)
        {
            return;
        }

        var color = text.Style.OutlineColor;
        _outline.ColorF = new SKColorF(color.R, color.G, color.B, color.A * opacity);
        _outline.StrokeWidth = text.Style.Outline * growth;
        foreach (var (_, letters) in text.Inks)
        {
            if (text.Style.Drop > 0)
            {
                Canvas.DrawText(letters, x, y + (text.Style.Drop * growth), _outline);
            }

            Canvas.DrawText(letters, x, y, _outline);
        }
    }

    private void DrawSprites(TextLayout text, float x, float y, float opacity)
    {
        foreach (var (sprite, place) in text.Sprites)
        {
            var area = place;
            area.Offset(x, y);
            Draw(sprite, area, new Color(1, 1, 1, opacity));
        }
    }
}
