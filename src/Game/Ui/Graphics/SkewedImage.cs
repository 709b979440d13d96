using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar;

/// <summary>Draws the picture beside it as a trapezoid, or leaning over.</summary>
public sealed partial class SkewedImage : ShapeModifier
{
    /// <summary>In degrees; the sign chooses the side.</summary>
    [Authored] private float _skewAngle;

    /// <summary>Set for the trapezoid, as the art was made with this switch.</summary>
    [Authored] private bool _parallelogram;

    [Authored] private SkewAxis _axis;

    public override SKMatrix GetMatrix(SKSize size) => new SkewShape(_skewAngle, !_parallelogram, _axis).GetMatrix(size);
}
