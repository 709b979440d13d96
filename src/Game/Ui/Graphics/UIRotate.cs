using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar;

/// <summary>Turns a picture clockwise by quarters. In a wide rectangle it is stretched to fill the same rectangle again.</summary>
public sealed partial class UIRotate : ShapeModifier
{
    [Authored] private Rotation _rotation;

    /// <summary>Turns about the pivot instead of the middle.</summary>
    [Authored] private bool _usePivot = true;

    /// <summary>In degrees.</summary>
    public enum Rotation
    {
        Zero = 0,
        Ninety = 90,
        OneEighty = 180,
        TwoSeventy = 270,
    }

    public override SKMatrix GetMatrix(SKSize size)
    {
        var (x, y) = _usePivot ? (Transform.Pivot.X, 1 - Transform.Pivot.Y) : (0.5f, 0.5f);
        var turn = SKMatrix.CreateRotationDegrees((int)_rotation, x, y);
        return SKMatrix.CreateScale(size.Width, size.Height).PreConcat(turn).PreConcat(SKMatrix.CreateScale(1 / size.Width, 1 / size.Height));
    }
}
