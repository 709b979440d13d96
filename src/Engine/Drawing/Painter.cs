using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>What a graphic draws with. The stage has placed the canvas already: zero is the rectangle's upper left corner, y runs down.</summary>
public partial class Painter
{
    private readonly SKPaint _paint = new();

    public SKCanvas Canvas { get; set; } = null!;

    /// <summary>Width and height in pixels of what is drawn on.</summary>
    public SKSizeI SurfaceSize { get; internal set; }

    /// <summary>Opacity of the groups above the graphic that is being drawn.</summary>
    public float Opacity { get; internal set; } = 1;

    /// <summary>
    /// Whether the next drawing stands where it stood in the frame before. It is then laid on whole pixels, which is sharper and quicker;
    /// moving things would tremble.
    /// </summary>
    public bool Rests { get; set; }

    /// <summary>Pixels that a unit has where the canvas stands now.</summary>
    public float PixelsPerUnit
    {
        get
        {
            var matrix = Canvas.TotalMatrix;
            return MathF.Sqrt(MathF.Abs((matrix.ScaleX * matrix.ScaleY) - (matrix.SkewX * matrix.SkewY)));
        }
    }

    /// <summary>A paint for the colour, ready for use until the next call.</summary>
    private SKPaint PaintOf(Color color, Material? material)
    {
        _paint.ColorF = new SKColorF(1, 1, 1, Math.Clamp(color.A * Opacity, 0, 1));
        _paint.ColorFilter = ColorFilters.Of(color, material);
        _paint.BlendMode = material?.BlendMode ?? SKBlendMode.SrcOver;
        return _paint;
    }
}
