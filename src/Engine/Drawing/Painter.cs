using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>What a graphic draws with. The stage has placed the canvas already: zero is the rectangle's upper left corner, y runs down.</summary>
public sealed class Painter(SKCanvas canvas)
{
    public SKCanvas Canvas { get; } = canvas;

    /// <summary>Opacity of the groups above the graphic that is being drawn.</summary>
    public float Opacity { get; internal set; } = 1;
}
