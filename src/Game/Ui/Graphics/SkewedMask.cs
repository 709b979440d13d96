using System.Numerics;
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar;

/// <summary>Shows its children only inside a parallelogram, or a trapezoid.</summary>
public sealed partial class SkewedMask : Component, IClip
{
    /// <summary>In degrees; the sign chooses the side.</summary>
    [Authored] private float _skewAngle;

    [Authored] private bool _parallelogram;
    [Authored] private SkewAxis _axis;

    private SKPath? _path;
    private SKSize _pathSize;

    void IClip.Clip(Painter painter) => painter.Clip(GetPath());

    public bool Contains(Vector2 point)
    {
        var rect = Transform.Rect;
        return GetPath().Contains(point.X - rect.Min.X, rect.Max.Y - point.Y);
    }

    protected override void OnDestroyed() => _path?.Dispose();

    /// <summary>Made anew only when the size has changed, as every frame asks for it.</summary>
    private SKPath GetPath()
    {
        var size = new SKSize(Transform.Size.X, Transform.Size.Y);
        if (_path == null || size != _pathSize)
        {
            _path?.Dispose();
            using var builder = new SKPathBuilder();
            builder.AddPoly(new SkewShape(_skewAngle, _parallelogram, _axis).GetCorners(size), close: true);
            (_path, _pathSize) = (builder.Detach(), size);
        }

        return _path;
    }
}
