using System.Numerics;

namespace Kelvar;

/// <summary>
/// The curve between two nodes of a path. It is sampled whenever a node changes, so that places and directions can be asked
/// for by the length travelled.
/// </summary>
public sealed class CubicBezierCurve
{
    public const int StepCount = 30;
    public const float Step = 1f / StepCount;

    private readonly List<CurveSample> _samples = new(StepCount + 1);

    public CubicBezierCurve(SplineNode n1, SplineNode n2)
    {
        N1 = n1;
        N2 = n2;
        n1.Changed += ComputePoints;
        n2.Changed += ComputePoints;
        ComputePoints();
    }

    /// <summary>Raised after every sampling.</summary>
    public event Action? Changed;

    /// <param name="Location">A point of the curve.</param>
    /// <param name="Tangent">The direction of travel there, of length 1.</param>
    /// <param name="Distance">The length travelled from the start.</param>
    public readonly record struct CurveSample(Vector3 Location, Vector3 Tangent, float Distance);

    public SplineNode N1 { get; private set; }

    public SplineNode N2 { get; private set; }

    public float Length { get; set; }

    public void ConnectStart(SplineNode n1)
    {
        N1.Changed -= ComputePoints;
        N1 = n1;
        n1.Changed += ComputePoints;
        ComputePoints();
    }

    public void ConnectEnd(SplineNode n2)
    {
        N2.Changed -= ComputePoints;
        N2 = n2;
        n2.Changed += ComputePoints;
        ComputePoints();
    }

    /// <summary>Stops following its nodes.</summary>
    public void Disconnect()
    {
        N1.Changed -= ComputePoints;
        N2.Changed -= ComputePoints;
    }

    /// <summary>The end node's handle mirrored through it, which keeps the path smooth there.</summary>
    public Vector3 GetInverseDirection() => (2 * N2.Position) - N2.Direction;

    public Vector3 GetLocation(float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        var u = 1 - t;
        return (u * u * u * N1.Position) + (3 * u * u * t * N1.Direction)
            + (3 * u * t * t * GetInverseDirection()) + (t * t * t * N2.Position);
    }

    public Vector3 GetTangent(float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        var u = 1 - t;
        return Normalize((-u * u * N1.Position) + (((3 * u * u) - (2 * u)) * N1.Direction)
            + (((2 * t) - (3 * t * t)) * GetInverseDirection()) + (t * t * N2.Position));
    }

    public void ComputePoints()
    {
        _samples.Clear();
        Length = 0;
        var previous = GetLocation(0);
        for (var t = 0f; t < 1; t += Step)
        {
            previous = AddSample(t, previous);
        }

        AddSample(1, previous);
        Changed?.Invoke();
    }

    /// <summary>The point after a travelled length, which is limited to the curve.</summary>
    public CurveSample GetCurvePointAtDistance(float d)
    {
        d = Math.Clamp(d, 0f, Length);
        var index = _samples.FindIndex(sample => sample.Distance >= d);
        if (index < 0)
        {
            throw new ArgumentException("Can't find curve samples.", nameof(d));
        }

        var next = _samples[index];
        var previous = _samples[Math.Max(0, index - 1)];
        var span = next.Distance - previous.Distance;
        var f = span > 0 ? Math.Clamp((d - previous.Distance) / span, 0f, 1f) : 0f;
        return new CurveSample(
            Vector3.Lerp(previous.Location, next.Location, f), Normalize(Vector3.Lerp(previous.Tangent, next.Tangent, f)), d);
    }

    public Vector3 GetLocationAtDistance(float d) => GetCurvePointAtDistance(d).Location;

    public Vector3 GetTangentAtDistance(float d) => GetCurvePointAtDistance(d).Tangent;

    /// <summary>Turns the z axis of an object along a direction of travel, keeping it as upright as it can be.</summary>
    public static Quaternion GetRotationFromTangent(Vector3 tangent)
    {
        const float Tiny = 1e-10f;
        if (tangent.LengthSquared() < Tiny)
        {
            return Quaternion.Identity;
        }

        var forward = Vector3.Normalize(tangent);
        var across = Vector3.Cross(Vector3.UnitY, forward);
        var side = across.LengthSquared() < Tiny ? Vector3.UnitX : Vector3.Normalize(across);
        return Quaternion.CreateFromRotationMatrix(Matrix4x4.CreateWorld(Vector3.Zero, -forward, Vector3.Cross(forward, side)));
    }

    private static Vector3 Normalize(Vector3 vector) => vector == Vector3.Zero ? vector : Vector3.Normalize(vector);

    private Vector3 AddSample(float t, Vector3 previous)
    {
        var location = GetLocation(t);
        Length += Vector3.Distance(previous, location);
        _samples.Add(new CurveSample(location, GetTangent(t), Length));
        return location;
    }
}
