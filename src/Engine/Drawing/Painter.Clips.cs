/*
 * Brackets the drawing of clipped children. BeginClip saves the canvas and pushes an empty entry;
 * a clip that needs a sprite calls Mask, which opens a layer and replaces that entry; EndClip pops
 * it, cuts the layer and restores. Pairs must nest, and Mask relies on the entry that BeginClip
 * pushed.
 */
using SkiaSharp;

namespace Kelvar.Engine;

public partial class Painter
{
    private readonly Stack<(Sprite? Mask, SKRect Area, SKMatrix Matrix)> _clips = new();
    private readonly SKPaint _layer = new();

    /// <summary>Shows what is drawn from now on only where the sprite has colour, until the clip that called this ends.</summary>
    public void Mask(Sprite sprite, SKRect area)
    {
        Canvas.SaveLayer(_layer);
        _clips.Pop();
        _clips.Push((sprite, area, Canvas.TotalMatrix));
    }

    internal void BeginClip(IClip clip, SKMatrix matrix)
    {
        Canvas.Save();
        Canvas.SetMatrix(matrix);
        _clips.Push(default);
        clip.Clip(this);
    }

    internal void EndClip()
    {
        var (mask, area, matrix) = _clips.Pop();
        if (mask is not null)
        {
            // Puts the mask back where Mask was called, at full strength, since PaintOf multiplies
            // by Opacity.
            Canvas.SetMatrix(matrix);
            Opacity = 1;
            Cut(mask, area);
            Canvas.Restore();
        }

        Canvas.Restore();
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
}
