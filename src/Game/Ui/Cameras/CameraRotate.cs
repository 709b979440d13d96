using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lets two fingers, or the right mouse button, lead a camera round what it looks at.</summary>
public sealed partial class CameraRotate : Component
{
    [Authored] private Camera _camera;

    /// <summary>None goes round the spot of the ground in the middle of the picture.</summary>
    [Authored] private RectTransform? _target;

    /// <summary>Degrees for each stage unit.</summary>
    [Authored] private float _speedFactor;

    [Authored] private float _moveThreshold = 5;

    /// <summary>How far it looks down, in degrees.</summary>
    [Authored] private float _minAngle;

    [Authored] private float _maxAngle = 90;

    protected override void OnFrame()
    {
        var touches = Stage.Current.Touches;
        if (touches.Count != 2 || FindPivot() is not { } pivot)
        {
            return;
        }

        var movement = (touches[0].Delta + touches[1].Delta) / 2;
        TurnAround(pivot, Vector3.UnitY, ToDegrees(movement.X));
        var pitch = Angles.From(_camera.Transform.Rotation).X + ToDegrees(movement.Y);
        if (pitch >= _minAngle && pitch <= _maxAngle)
        {
            TurnAround(pivot, _camera.Right, ToDegrees(movement.Y));
        }
    }

    private float ToDegrees(float movement) => MathF.Abs(movement) >= _moveThreshold ? movement * _speedFactor : 0;

    private Vector3? FindPivot()
    {
        if (_target.IsAlive)
        {
            return _target.Position;
        }

        var distance = CameraUtil.GetGroundDistance(_camera, _camera.Transform.Position);
        return distance > 0 ? _camera.Transform.Position + (_camera.Forward * distance) : null;
    }

    private void TurnAround(Vector3 pivot, Vector3 axis, float degrees)
    {
        var (place, turn) = (_camera.Transform, Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees)));
        place.Position = pivot + Vector3.Transform(place.Position - pivot, turn);
        place.Rotation = Quaternion.Normalize(turn * place.Rotation);
    }
}
