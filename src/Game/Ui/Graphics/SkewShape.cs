using SkiaSharp;

namespace Kelvar;

/// <summary>The side along which a shape is skewed.</summary>
public enum SkewAxis
{
    Horizontal = 0,
    Vertical = 1,
}

/// <summary>A rectangle that leans over, or narrows towards one side. Either stays inside the rectangle.</summary>
internal readonly record struct SkewShape(float Angle, bool Leans, SkewAxis Axis)
{
    /// <summary>The corners from the upper left one clockwise, with y downward.</summary>
    public SKPoint[] GetCorners(SKSize size) => [Move(size, 0, 1), Move(size, 1, 1), Move(size, 1, 0), Move(size, 0, 0)];

    /// <summary>Leads the rectangle onto its corners; lines stay straight.</summary>
    public SKMatrix GetMatrix(SKSize size)
    {
        var c = GetCorners(size);
        var (d1, d2, sum) = (c[1] - c[2], c[3] - c[2], c[0] - c[1] + c[2] - c[3]);
        var area = (d1.X * d2.Y) - (d2.X * d1.Y);
        var g = ((sum.X * d2.Y) - (d2.X * sum.Y)) / area;
        var h = ((d1.X * sum.Y) - (sum.X * d1.Y)) / area;
        var fromUnit = new SKMatrix(
            c[1].X - c[0].X + (g * c[1].X), c[3].X - c[0].X + (h * c[3].X), c[0].X,
            c[1].Y - c[0].Y + (g * c[1].Y), c[3].Y - c[0].Y + (h * c[3].Y), c[0].Y,
            g, h, 1);
        return fromUnit.PreConcat(SKMatrix.CreateScale(1 / size.Width, 1 / size.Height));
    }

    /// <summary>Where a corner goes, given as shares of the rectangle from the lower left.</summary>
    private SKPoint Move(SKSize size, float x, float y)
    {
        var isHorizontal = Axis == SkewAxis.Horizontal;
        var (along, across) = isHorizontal ? (x, y) : (y, x);
        var way = MathF.Tan(Angle * MathF.PI / 180) * (isHorizontal ? size.Width : size.Height);
        var offset = (Leans, Angle >= 0) switch
        {
            (true, true) => way * (across - along),
            (true, false) => way * (along + across - 1),
            (false, true) => way * across * (1 - (2 * along)),
            (false, false) => -way * (1 - across) * (1 - (2 * along)),
        };
        var point = new SKPoint(x * size.Width, (1 - y) * size.Height);
        return isHorizontal ? new SKPoint(point.X + offset, point.Y) : new SKPoint(point.X, point.Y - offset);
    }
}
