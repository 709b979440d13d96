using SkiaSharp;

namespace Kelvar.Engine;

public sealed partial class Painter
{
    private readonly SKPaint _fill = new() { IsAntialias = true };

    /// <summary>Covers the area with one colour.</summary>
    public void Fill(SKRect area, Color color)
    {
        _fill.ColorF = color.WithAlpha(color.A * Opacity).ToSkia();
        Canvas.DrawRect(area, _fill);
    }
}
