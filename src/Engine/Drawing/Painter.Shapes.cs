using SkiaSharp;

namespace Kelvar.Engine;

public partial class Painter
{
    private readonly SKPaint _fill = new() { IsAntialias = true };

    /// <summary>Covers the area with one colour.</summary>
    public void Fill(SKRect area, Color color)
    {
        _fill.ColorF = color.WithAlpha(color.A * Opacity).ToSkia();
        Canvas.DrawRect(area, _fill);
    }

    /// <summary>Covers the whole surface with a picture of it, wherever the canvas stands.</summary>
    internal void DrawScreen(SKImage picture, Color color)
    {
        Canvas.Save();
        Canvas.ResetMatrix();
        Canvas.DrawImage(picture, SKRect.Create(SurfaceSize.Width, SurfaceSize.Height), Smooth, PaintOf(color, null));
        Canvas.Restore();
    }
}
