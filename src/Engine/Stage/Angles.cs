/*
 * Converts between degrees and quaternions; x comes back between -90 and 90, so other angles may
 * return for the same rotation.
 */
using System.Numerics;

namespace Kelvar.Engine;

/// <summary>Rotations as degrees about each axis: first about z, then x, then y.</summary>
public static class Angles
{
    private const float Radians = MathF.PI / 180;

    public static Quaternion ToRotation(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Radians, degrees.X * Radians, degrees.Z * Radians);

    public static Vector3 From(Quaternion q)
    {
        var sine = Math.Clamp(2 * ((q.W * q.X) - (q.Y * q.Z)), -1, 1);
        // Near x = ±90, y and z turn about the same axis, so y takes the whole turn: (90, 30, 10)
        // returns as (90, 20, 0).
        if (MathF.Abs(sine) > 0.99999f)
        {
            return new Vector3(MathF.Asin(sine), 2 * MathF.Atan2(q.Y, q.W), 0) / Radians;
        }

        return new Vector3(
            MathF.Asin(sine),
            MathF.Atan2(2 * ((q.W * q.Y) + (q.X * q.Z)), 1 - (2 * ((q.X * q.X) + (q.Y * q.Y)))),
            MathF.Atan2(2 * ((q.W * q.Z) + (q.X * q.Y)), 1 - (2 * ((q.X * q.X) + (q.Z * q.Z))))) / Radians;
    }
}
