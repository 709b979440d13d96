using System.Collections;
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Circles a camera about a model. The pointer takes hold of it and turns it by hand; the wheel, over a touch area below this
/// object, brings it nearer.
/// </summary>
public sealed partial class TurnAroundCamera : Component, IWheelHandler
{
    public const float YFloor = -85;
    public const float YCeiling = 85;

    private const float DegreesAcrossStage = 100;
    private const float ZoomPerNotch = 2;
    private const float RestSeconds = 3;

    /// <summary>Turns about the vertical axis.</summary>
    [Authored] private RectTransform _rotation;

    /// <summary>Tilts.</summary>
    [Authored] private RectTransform _angle;

    /// <summary>Moves along its own z axis; without bounds unless the two below are given.</summary>
    [Authored] private RectTransform _zoom;

    [Authored] private float _minZoom = float.NegativeInfinity;
    [Authored] private float _maxZoom = float.PositiveInfinity;

    /// <summary>In degrees a second.</summary>
    [Authored] private float _rotationSpeed = 10;

    [Authored] private bool _autoRotate = true;

    private bool _cursorHold;
    private Vector2 _cursorPos;
    private Vector2 _startRot;

    public IEnumerator StartAutoRotate()
    {
        yield return new WaitForSeconds(RestSeconds);
        _autoRotate = true;
    }

    public bool OnWheel(PointerEvent pointer)
    {
        var place = _zoom.LocalPosition;
        _zoom.LocalPosition = place with { Z = float.ClampNative(place.Z + (pointer.Wheel.Y * ZoomPerNotch), _minZoom, _maxZoom) };
        return true;
    }

    protected override void OnCreated() => _rotation.EulerAngles = new Vector3(45, 45, 0);

    protected override void OnFrame()
    {
        var pointer = Stage.Current.Pointer;
        if (pointer.IsHeld)
        {
            Hold(pointer.Position);
        }
        else if (_cursorHold)
        {
            _cursorHold = false;
            StartRoutine(StartAutoRotate());
        }
        else if (_autoRotate)
        {
            _rotation.EulerAngles = new Vector3(0, _rotation.EulerAngles.Y - (_rotationSpeed * FrameTime.DeltaTime), 0);
        }
    }

    private void Hold(Vector2 cursor)
    {
        if (!_cursorHold)
        {
            StopAllRoutines();
            _autoRotate = false;
            _cursorHold = true;
            _cursorPos = cursor;
            _startRot = new Vector2(_rotation.LocalEulerAngles.Y, _angle.LocalEulerAngles.X);
        }

        var turn = (cursor - _cursorPos) / StageSpace.Size * DegreesAcrossStage;
        _rotation.LocalEulerAngles = new Vector3(0, _startRot.X + turn.X, 0);
        _angle.LocalEulerAngles = new Vector3(Math.Clamp(_startRot.Y - turn.Y, YFloor, YCeiling), 0, 0);
    }
}
