/*
 * Samples an easing function at 97 points and draws them as one connected line.
 */
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar.Desktop.Gallery;

/// <summary>Draws a curve from the lower left of its rectangle to the upper right.</summary>
internal sealed class CurveLine : Graphic
{
    private const int Steps = 96;

    private static readonly SKPaint Pen = new() { Color = new(0x2E, 0x86, 0xC8), StrokeWidth = 7, StrokeCap = SKStrokeCap.Round, IsAntialias = true };

    private SKPoint[]? _points;

    public EasingType Ease { get; set; }

    public override void Draw(Painter painter)
    {
        // Worked out once, at the first Draw, so Ease and the size must be set before. Y grows
        // downwards, hence the 1 - value: 0 lies at the bottom.
        _points ??= [.. Enumerable.Range(0, Steps + 1).Select(static i => (float)i / Steps)
            .Select(at => new SKPoint(at * Transform.Size.X, (1 - Easing.GetEasingFunction(Ease)(at)) * Transform.Size.Y))];
        painter.Flush();
        painter.Canvas.DrawPoints(SKPointMode.Polygon, _points, Pen);
    }
}
