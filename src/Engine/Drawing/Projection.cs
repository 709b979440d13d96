using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Brings flat things of the world onto a surface: how many of its pixels a world unit has there, and where the middle lies.</summary>
internal readonly record struct Projection(Matrix4x4 ToView, float PixelsPerUnit, Vector2 Middle)
{
    /// <summary>The interface's own view of the stage.</summary>
    public static Projection OfInterface(SKRect stage) =>
        new(Matrix4x4.Identity, stage.Height / StageSpace.WorldHeight, new Vector2(stage.MidX, stage.MidY));

    /// <summary>What a camera makes of something at a distance.</summary>
    public static Projection Of(Camera camera, float distance, SKRect stage) => new(
        Matrix4x4.CreateTranslation(-camera.Transform.Position)
            * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(camera.Transform.Rotation)),
        stage.Height / 2 / camera.HalfSize(distance).Y,
        new Vector2(stage.MidX, stage.MidY));

    /// <summary>From a rectangle's upper left corner, y downward, to pixels.</summary>
    public SKMatrix Place(RectTransform place)
    {
        var m = place.LocalToWorld * ToView;
        var k = PixelsPerUnit;
        var rect = place.Rect;
        var corner = Vector3.Transform(new Vector3(rect.Min.X, rect.Max.Y, 0), m);
        return new SKMatrix(
            k * m.M11, -k * m.M21, Middle.X + (k * corner.X),
            -k * m.M12, k * m.M22, Middle.Y - (k * corner.Y),
            0, 0, 1);
    }
}
