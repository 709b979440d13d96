/*
 * Sets the object's angles from the offset to the main camera, at the start and, if _onUpdate is
 * set, in each frame; without a main camera they stay as they are.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Turns an effect towards the main camera.</summary>
public sealed partial class VfxBillboard : Component
{
    /// <summary>Keeps turning, for an effect or a camera that moves.</summary>
    [Authored] private bool _onUpdate;

    [Authored] private AxisToggles _rotation = new(true, true, true);

    protected override void OnStart() => Billboard();

    protected override void OnFrame()
    {
        if (_onUpdate)
        {
            Billboard();
        }
    }

    private void Billboard()
    {
        if (Camera.Main is { } camera)
        {
            var way = camera.Transform.Position - Transform.Position;
            // An offset of (3, 0, 0) gives yaw 90 and pitch 0; (0, 5, 5) gives pitch -45.
            var (pitch, yaw) = (MathF.Atan2(-way.Y, float.Hypot(way.X, way.Z)), MathF.Atan2(way.X, way.Z));
            Transform.EulerAngles = _rotation.Choose(Vector3.RadiansToDegrees(new Vector3(pitch, yaw, 0)), Transform.EulerAngles);
        }
    }
}
