/*
 * Builds a matrix that scales by -1 or 1 about the rectangle's middle, so a mirrored picture keeps
 * its place.
 */
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar;

/// <summary>Mirrors a picture within its rectangle.</summary>
public sealed partial class UIFlip : ShapeModifier
{
    [Authored] private bool _flipX;
    [Authored] private bool _flipY;

    public override SKMatrix GetMatrix(SKSize size) =>
        SKMatrix.CreateScale(_flipX ? -1 : 1, _flipY ? -1 : 1, size.Width / 2, size.Height / 2);
}
