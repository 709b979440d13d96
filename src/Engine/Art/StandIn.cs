using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>The picture shown in place of a missing one: a pale tile with a dark rim, which breaks no layout and is easy to spot.</summary>
internal static class StandIn
{
    private const int Side = 96;

    public static SKImage Picture { get; } = Draw();

    private static SKImage Draw()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Side, Side));
        using var paint = new SKPaint { IsAntialias = true, Color = new SKColor(0xFFD9B8E8) };
        var tile = SKRect.Inflate(SKRect.Create(Side, Side), -6, -6);
        surface.Canvas.DrawRoundRect(tile, 18, 18, paint);
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 6;
        paint.Color = new SKColor(0xFF1B2347);
        surface.Canvas.DrawRoundRect(tile, 18, 18, paint);
        surface.Canvas.DrawLine(32, 32, 64, 64, paint);
        surface.Canvas.DrawLine(64, 32, 32, 64, paint);
        return surface.Snapshot();
    }
}
