using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lets one finger push the ground about under a camera, within bounds.</summary>
public sealed partial class CameraMove : Component
{
    [Authored] private Camera _camera;
    [Authored] private float _speedFactor = 100;

    /// <summary>Stage units that the finger must move in one frame before anything follows it.</summary>
    [Authored] private float _moveThreshold = 5;

    [Authored] private Vector3 _minBoundary;
    [Authored] private Vector3 _maxBoundary;

    private bool _isDragging;

    protected override void OnFrame()
    {
        var touches = Stage.Current.Touches;
        if (_isDragging && touches.Count == 1)
        {
            Pan(touches[0].Delta);
        }
        else
        {
            _isDragging = touches.Count == 1 && touches[0].Delta.Length() >= _moveThreshold;
        }
    }

    private void Pan(Vector2 movement)
    {
        var place = _camera.Transform;
        var speed = CameraUtil.GetGroundDistance(_camera, place.Position) / _camera.FarClip * _speedFactor;
        var yaw = Angles.ToRotation(new Vector3(0, Angles.From(place.Rotation).Y, 0));
        var wanted = place.Position - (Vector3.Transform(new Vector3(movement.X, 0, movement.Y), yaw) * speed);
        place.Position = Vector3.Min(Vector3.Max(wanted, _minBoundary), _maxBoundary) with { Y = wanted.Y };
    }
}
