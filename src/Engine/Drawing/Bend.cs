using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A curl about a point: nothing turns there, and what is <paramref name="Reach"/> away turns clockwise by all the degrees.</summary>
internal readonly record struct Bend(Vector2 Root, float Reach, float Degrees)
{
    public Vector2 Apply(Vector2 point)
    {
        var share = Vector2.DistanceSquared(point, Root) / (Reach * Reach);
        return Vector2.Transform(point, Matrix3x2.CreateRotation(float.DegreesToRadians(Degrees * share), Root));
    }

    /// <summary>A rectangle that holds all of the curled one.</summary>
    public SKRect BoundsOf(SKRect area)
    {
        const int steps = 5;
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < steps * steps; i++)
        {
            var point = Apply(new Vector2(area.Left + (area.Width * (i % steps) / (steps - 1)), area.Top + (area.Height * (i / steps) / (steps - 1))));
            (least, most) = (Vector2.Min(least, point), Vector2.Max(most, point));
        }

        // A side may bulge a little between two of the points.
        var bulge = Reach / 50;
        return new SKRect(least.X - bulge, least.Y - bulge, most.X + bulge, most.Y + bulge);
    }
}
