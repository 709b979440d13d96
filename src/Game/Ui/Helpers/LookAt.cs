/*
 * Sets, when laid out, the rotation that brings the chosen axis onto the direction to the target
 * by the shortest turn.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Turns one of its axes towards another object.</summary>
public sealed partial class LookAt : Component
{
    [Authored] private RectTransform? _target;
    [Authored] private Axis _mainAxis;

    public enum Axis
    {
        X = 0,
        Y = 1,
        Z = 2,
    }

    protected override void OnLaidOut()
    {
        if (_target.IsAlive && _target.Position - Transform.Position is var way && way.LengthSquared() > 0)
        {
            var axis = _mainAxis switch { Axis.X => Vector3.UnitX, Axis.Y => Vector3.UnitY, _ => Vector3.UnitZ };
            Transform.Rotation = ShortestTurn(axis, Vector3.Normalize(way));
        }
    }

    private static Quaternion ShortestTurn(Vector3 from, Vector3 to)
    {
        var cosine = Vector3.Dot(from, to);
        // For nearly opposite directions the quaternion below shrinks towards zero and cannot be
        // normalized, so this makes a half turn about a perpendicular axis.
        if (cosine < -0.9999f)
        {
            return Quaternion.CreateFromAxisAngle(from == Vector3.UnitZ ? Vector3.UnitY : Vector3.UnitZ, MathF.PI);
        }

        // At 90 degrees the cross product's length and 1 + cosine are both 1, which normalizes to
        // the half angle of 45.
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + cosine));
    }
}
