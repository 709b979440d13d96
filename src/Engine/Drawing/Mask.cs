using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Shows its children only where a drawing has colour. A rectangle is cheaper: see <see cref="Clip"/>.</summary>
[Element("mask")]
public sealed partial class Mask : Component, IClip
{
    [Authored]
    public Sprite Art { get; set; }

    void IClip.Clip(Painter painter) => painter.Mask(Art, SKRect.Create(Transform.Size.X, Transform.Size.Y));

    public bool Contains(Vector2 point) => Transform.Rect.Contains(point);
}
