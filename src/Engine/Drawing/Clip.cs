using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Shows its children only inside its rectangle.</summary>
[Element("clip")]
public sealed partial class Clip : Component, IClip
{
    /// <summary>Moves the edges inward, or outward when negative.</summary>
    [Authored]
    public Insets Margin { get; set; }

    /// <summary>Rounds the corners.</summary>
    [Authored]
    public float Radius { get; set; }

    /// <summary>How far above the lower and below the upper edge the children begin to fade. Of nested ones only the outer fades them.</summary>
    internal (float Top, float Bottom) Fade { get; set; }

    void IClip.Clip(Painter painter)
    {
        var size = Transform.Size;
        var area = new SKRect(Margin.Left, Margin.Top, size.X - Margin.Right, size.Y - Margin.Bottom);
        painter.Clip(area, Radius);
        if (Fade != default)
        {
            painter.FadeEdges(area, Fade.Top, Fade.Bottom);
        }
    }

    public bool Contains(Vector2 point)
    {
        var rect = Transform.Rect;
        return Rect.FromCorners(rect.Min + new Vector2(Margin.Left, Margin.Bottom), rect.Max - new Vector2(Margin.Right, Margin.Top)).Contains(point);
    }
}
