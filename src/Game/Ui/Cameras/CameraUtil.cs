using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the controls and frames of cameras have in common.</summary>
public static class CameraUtil
{
    /// <summary>Lets a camera that was framed for a wider screen see as much to both sides as it did there.</summary>
    /// <param name="ratio">Height over width of that screen.</param>
    public static void AdjustCameraRatio(Camera camera, float ratio)
    {
        var growth = StageSpace.Size.Y / StageSpace.Size.X / ratio;
        if (growth > 1)
        {
            camera.FieldOfView *= growth;
            camera.OrthographicSize *= growth;
        }
    }

    /// <summary>
    /// How far the ground is from a point, the way the camera looks; negative when it lies behind, and 0 when the look never meets it.
    /// The ground lies as far below zero as the camera's rig stands above.
    /// </summary>
    internal static float GetGroundDistance(Camera camera, Vector3 from)
    {
        var ground = -(camera.Transform.Parent ?? camera.Transform).Position.Y;
        return MathF.Abs(camera.Forward.Y) < 1e-6f ? 0 : (ground - from.Y) / camera.Forward.Y;
    }
}
