using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lets the camera on its object see as far to both sides on a taller screen as on one of 16 to 9.</summary>
public sealed class AdjustedCamera : Component
{
    private const float FramedFor = 16f / 9;

    private Camera _camera = null!;
    private float _initialFov;
    private float _initialSize;

    protected override void OnCreated()
    {
        _camera = GetComponent<Camera>() ?? throw new InvalidOperationException($"{this} has no camera to adjust.");
        (_initialFov, _initialSize) = (_camera.FieldOfView, _camera.OrthographicSize);
    }

    /// <summary>Always from the first values, so that the widening never adds up.</summary>
    protected override void OnEnabled()
    {
        (_camera.FieldOfView, _camera.OrthographicSize) = (_initialFov, _initialSize);
        CameraUtil.AdjustCameraRatio(_camera, FramedFor);
    }
}
