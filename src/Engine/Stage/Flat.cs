using System.Numerics;

namespace Kelvar.Engine;

/// <summary>Matrix help for flat things: a scale of zero along z is normal here and must not spoil the other two axes.</summary>
public static class Flat
{
    public static Vector3 InverseTransform(Matrix4x4 toWorld, Vector3 world) =>
        Matrix4x4.Invert(WithDepth(toWorld), out var toLocal) ? Vector3.Transform(world, toLocal) : Vector3.Zero;

    /// <summary>What one scale must be multiplied with to give the other; 1 where nothing can.</summary>
    public static Vector3 Divide(Vector3 wanted, Vector3 given) =>
        new(Divide(wanted.X, given.X), Divide(wanted.Y, given.Y), Divide(wanted.Z, given.Z));

    private static float Divide(float wanted, float given) => given == 0 ? 1 : wanted / given;

    private static Matrix4x4 WithDepth(Matrix4x4 matrix)
    {
        var x = new Vector3(matrix.M11, matrix.M12, matrix.M13);
        var y = new Vector3(matrix.M21, matrix.M22, matrix.M23);
        var z = new Vector3(matrix.M31, matrix.M32, matrix.M33);
        if (z.LengthSquared() > 1e-12f || Vector3.Cross(x, y) is var side && side.LengthSquared() == 0)
        {
            return matrix;
        }

        side = Vector3.Normalize(side);
        matrix.M31 = side.X;
        matrix.M32 = side.Y;
        matrix.M33 = side.Z;
        return matrix;
    }
}
