using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lets a pinch, or the wheel, bring a camera nearer and take it away again, within bounds.</summary>
public sealed partial class CameraZoom : Component
{
    [Authored] private Camera _camera;

    /// <summary>None measures the distance to the ground.</summary>
    [Authored] private RectTransform? _target;

    /// <summary>Stage units by which a pinch must change in one frame.</summary>
    [Authored] private float _triggerDistance;

    [Authored] private float _zoomMinDistance;
    [Authored] private float _zoomMaxDistance;
    [Authored] private float _zoomSensitivity;

    /// <summary>The speed of a pinch that one step of the wheel is worth.</summary>
    [Authored] private float _zoomSpeed = 1000;

    private float _previousDistance;

    protected override void OnFrame()
    {
        var touches = Stage.Current.Touches;
        var distance = touches.Count == 2 ? Vector2.Distance(touches[0].Position, touches[1].Position) : 0;
        var spread = distance - _previousDistance;
        if (distance > 0 && _previousDistance > 0 && MathF.Abs(spread) >= _triggerDistance && FrameTime.DeltaTime > 0)
        {
            Move(_camera.Forward, spread / FrameTime.DeltaTime);
        }
        else if (touches.Wheel != 0)
        {
            Move(_target.IsAlive ? Vector3.Normalize(_target.Position - _camera.Transform.Position) : _camera.Forward, touches.Wheel * _zoomSpeed);
        }

        _previousDistance = distance;
    }

    private void Move(Vector3 direction, float speed)
    {
        var candidate = _camera.Transform.Position + (direction * speed * _zoomSensitivity);
        if (GetDistance(candidate) is > 0 and var distance && distance >= _zoomMinDistance && distance <= _zoomMaxDistance)
        {
            _camera.Transform.Position = candidate;
        }
    }

    /// <summary>Not above 0 when what is looked at lies behind the camera, now or from there.</summary>
    private float GetDistance(Vector3 candidate)
    {
        if (!_target.IsAlive)
        {
            return CameraUtil.GetGroundDistance(_camera, candidate);
        }

        var (now, then) = (_target.Position - _camera.Transform.Position, _target.Position - candidate);
        return Vector3.Dot(_camera.Forward, now) > 0 && Vector3.Dot(_camera.Forward, then) > 0 ? then.Length() : 0;
    }
}
