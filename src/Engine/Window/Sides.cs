/*
 * Fills the window around the stage with a blurred, mirrored and darkened picture of the stage
 * itself. Draw is the way in and needs a surface on which the stage has already been drawn. At
 * intervals it calls Look, which shrinks the stage to a small grid; when two looks in a row agree
 * and differ from the one on show, a blend from the old scene to the new begins. MakePicture
 * composes both scenes at reduced size, and the result is reused until the surface changes or a
 * blend runs.
 */
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// What a window shows beside the stage: the picture goes on there as in a dark mirror, out of focus. It follows only when the whole screen
/// has changed and rests again, so nothing in it moves while the player looks at the middle.
/// </summary>
internal sealed class Sides : IDisposable
{
    /// <summary>The stage is seen in so few cells that only its large shapes are left.</summary>
    private const int Columns = 48;
    private const int Rows = 84;

    /// <summary>In cells.</summary>
    private const float Blur = 2.2f;

    /// <summary>Pixels of the window for one of the sides' picture.</summary>
    private const int Coarseness = 8;

    private const float SecondsBetweenLooks = 0.3f;
    private const float SecondsOfChange = 0.6f;

    /// <summary>Differences of two looks, of 255: below the one the stage rests, above the other it shows something else.</summary>
    private const int Resting = 6;
    private const int Changed = 12;

    private static readonly SKImageInfo LookInfo = new(Columns, Rows, SKColorType.Bgra8888, SKAlphaType.Opaque);
    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly SKPixmap _memory = new();
    private SKBitmap _look = new(LookInfo);
    private SKBitmap _lookBefore = new(LookInfo);
    private SKBitmap _shown = new(LookInfo);
    private SKImage? _before;
    private SKImage? _now;
    private float _change = 1;
    private double _lookedAt = double.NegativeInfinity;
    /// <summary>
    /// Only compared, to notice a new surface such as after a resize; it is not owned here, so
    /// Dispose leaves it alone.
    /// </summary>
    private SKSurface? _drawnOn;
    private SKImage? _picture;

    private void Look(SKSurface surface, SKRect stage)
    {
        _lookedAt = FrameTime.RealtimeSinceStartup;
        (_look, _lookBefore) = (_lookBefore, _look);
        if (surface.PeekPixels(_memory) && _memory.ColorType == PixelGrid.Format)
        {
            Read(new PixelGrid(_memory), stage);
        }
        else
        {
            ReadScaled(surface, stage);
        }

        // Differences are rounded down, so 5.9 counts as resting, while 12.9 is not yet a change.
        // The second comparison is with the look on show, not the previous one, so slow drifts add
        // up until they pass the limit.
        if (Difference(_look, _lookBefore) < Resting && (_now is null || Difference(_look, _shown) > Changed))
        {
            _before?.Dispose();
            _before = _now;
            _now = Soften(_look);
            _change = 0;
            _look.GetPixelSpan().CopyTo(_shown.GetPixelSpan());
        }
    }

    /// <summary>Memory keeps what was drawn beside the stage; the pictures of a graphics card take turns.</summary>
    /// <param name="mayLook">Whether the stage shows a screen as a whole, without a popup.</param>
    public void Draw(SKSurface surface, SKRect stage, SKSizeI window, bool mayLook)
    {
        if (mayLook && FrameTime.RealtimeSinceStartup - _lookedAt >= SecondsBetweenLooks)
        {
            Look(surface, stage);
        }

        if (surface != _drawnOn || _change < 1)
        {
            _drawnOn = surface;
            // At 60 frames a second each frame adds about 0.028, so a blend takes some 36 frames.
            _change = Math.Min(1, _change + (FrameTime.UnscaledDeltaTime / SecondsOfChange));
            _picture?.Dispose();
            _picture = MakePicture(stage, window.Width, window.Height);
        }
        else if (surface.Context is null)
        {
            return;
        }

        var canvas = surface.Canvas;
        canvas.Save();
        canvas.ClipRect(stage, SKClipOperation.Difference);
        // The picture may reach past the window: a width of 1000 gives 126 columns, drawn 1008
        // wide, which keeps the scale at exactly 8.
        canvas.DrawImage(_picture, SKRect.Create(_picture!.Width * Coarseness, _picture.Height * Coarseness), Smooth);
        canvas.Restore();
    }

    public void Dispose()
    {
        _picture?.Dispose();
        _before?.Dispose();
        _now?.Dispose();
        _look.Dispose();
        _lookBefore.Dispose();
        _shown.Dispose();
        _memory.Dispose();
    }

    private unsafe void Read(PixelGrid pixels, SKRect stage)
    {
        const int places = 3;
        var cells = (uint*)_look.GetPixels();
        for (var y = 0; y < Rows; y++)
        {
            for (var x = 0; x < Columns; x++)
            {
                // Red and blue are summed in one number, 16 bits apart. Nine samples reach at most
                // 9 x 255 = 2295, so blue never carries over into red.
                var (even, odd) = (0u, 0u);
                for (var place = 0; place < places * places; place++)
                {
                    // Takes the centres of 3 x 3 parts of the cell. For a stage 1440 wide that
                    // starts at 240, samples lie 10 pixels apart, the first at 245.
                    var left = stage.Left + (stage.Width * ((x * places) + (place % places) + 0.5f) / (Columns * places));
                    var top = stage.Top + (stage.Height * ((y * places) + (place / places) + 0.5f) / (Rows * places));
                    var pixel = *pixels.At((int)left, (int)top);
                    (even, odd) = (even + (pixel & 0xFF00FF), odd + ((pixel >> 8) & 0xFF));
                }

                var (red, green, blue) = ((even >> 16) / (places * places), odd / (places * places), (even & 0xFFFF) / (places * places));
                cells[(y * Columns) + x] = 0xFF000000 | (red << 16) | (green << 8) | blue;
            }
        }
    }

    private void ReadScaled(SKSurface surface, SKRect stage)
    {
        // With a graphics card the scaling happens there, so only the small grid has to be read
        // back. ReadPixels then converts it to the channel order of the other looks, which
        // Difference compares byte by byte.
        using var small = surface.Context is GRContext card ? SKSurface.Create(card, false, LookInfo.WithColorType(SKColorType.Rgba8888)) : SKSurface.Create(LookInfo);
        using var picture = surface.Snapshot();
        small.Canvas.DrawImage(picture, stage, SKRect.Create(Columns, Rows), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        small.ReadPixels(LookInfo, _look.GetPixels(), _look.RowBytes, 0, 0);
    }

    private static int Difference(SKBitmap one, SKBitmap other)
    {
        var some = one.GetPixelSpan();
        var others = other.GetPixelSpan();
        var sum = 0;
        for (var i = 0; i < some.Length; i++)
        {
            sum += Math.Abs(some[i] - others[i]);
        }

        // Looks are opaque, so their alpha bytes cancel out and the average is over three
        // channels.
        return sum / (3 * Columns * Rows);
    }

    private static SKImage Soften(SKBitmap look)
    {
        using var surface = SKSurface.Create(LookInfo);
        // Clamp repeats the outermost cells, so no transparency bleeds into the border, where the
        // mirrored picture meets the stage.
        using var blur = SKImageFilter.CreateBlur(Blur, Blur, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { ImageFilter = blur };
        surface.Canvas.DrawBitmap(look, 0, 0, Smooth, paint);
        return surface.Snapshot();
    }

    private SKImage MakePicture(SKRect stage, int width, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo((width / Coarseness) + 1, (height / Coarseness) + 1, LookInfo.ColorType, SKAlphaType.Opaque));
        var canvas = surface.Canvas;
        canvas.Clear(StageRenderer.Surroundings);
        canvas.Scale(1f / Coarseness);
        // The old scene stays at full strength below the new one: at a change of 0.25 a quarter of
        // the new covers three quarters of the old, and the background never shines through.
        DrawMirrored(canvas, _before, stage, 1);
        DrawMirrored(canvas, _now, stage, _change);
        Darken(canvas, stage, width, height);
        return surface.Snapshot();
    }

    private static void DrawMirrored(SKCanvas canvas, SKImage? scene, SKRect stage, float opacity)
    {
        if (scene is null)
        {
            return;
        }

        // Lays the grid exactly over the stage, so the mirror folds at its edges: 10 pixels
        // outside shows what lies 10 pixels inside.
        var matrix = SKMatrix.CreateScaleTranslation(stage.Width / Columns, stage.Height / Rows, stage.Left, stage.Top);
        using var mirrored = scene.ToShader(SKShaderTileMode.Mirror, SKShaderTileMode.Mirror, new SKSamplingOptions(SKCubicResampler.Mitchell), matrix);
        using var paint = new SKPaint { Shader = mirrored, Color = SKColors.White.WithAlpha((byte)(255 * opacity)) };
        canvas.DrawPaint(paint);
    }

    /// <summary>The light comes from the stage.</summary>
    private static void Darken(SKCanvas canvas, SKRect stage, int width, int height)
    {
        var isWide = stage.Left >= 1;
        var (start, end) = isWide ? (new SKPoint(0, 0), new SKPoint(width, 0)) : (new SKPoint(0, 0), new SKPoint(0, height));
        // The gradient's stops are fractions of the window. A stage starting at 240 of 1920 gives
        // 0.125 and 0.875, which relies on the stage being centred. Darkness falls from alpha 240
        // at the window's edge to 144 at the stage.
        var edge = isWide ? stage.Left / width : stage.Top / height;
        SKColor far = new(0xF00B1230), near = new(0x900B1230);
        using var night = SKShader.CreateLinearGradient(start, end, [far, near, near, far], [0, edge, 1 - edge, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = night };
        canvas.DrawPaint(paint);
    }
}
