/*
 * Checks the camera controls for moving, turning and zooming, the pinch gesture, and the fitting
 * of the field of view to the screen. Open builds a template whose camera carries the control
 * under test, and Touch places fingers and runs the stage, so successive calls form a gesture. The
 * zoom tests measure from the start distance to the middle, the square root of 200 or about 14.14.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Ui;

/// <summary>The camera stands 10 above the ground and 10 before the middle, and looks at it.</summary>
public sealed class CameraControlTests : IDisposable
{
    private const string Zoom = "type='CameraZoom' _triggerDistance='5' _zoomMinDistance='8' _zoomMaxDistance='20' _zoomSensitivity='0.001'";

    private readonly TestStage _stage = new();

    private InputQueue Input => _stage.Stage.Input;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void One_finger_pushes_the_ground_along_up_to_the_bounds()
    {
        var camera = Open("type='CameraMove' _speedFactor='1' _minBoundary='-2 0 -12' _maxBoundary='2 0 0'");
        Touch(new Vector2(0, 0));
        Touch(new Vector2(4, 0));
        Touch(new Vector2(10, 0));
        // The first 10 pixels move nothing. The next 100 shift the camera by about 1.41 to the
        // left, against the finger, so that the ground seems to follow it.
        AssertNear(new(0, 10, -10), camera.Position);

        Touch(new Vector2(110, 0));
        AssertNear(new(-MathF.Sqrt(2), 10, -10), camera.Position);
        Touch(new Vector2(900, 900));
        // Both x and z stop at the minimum boundary. The height stays at 10 although both
        // boundaries give 0 for y, so y is not clamped.
        AssertNear(new(-2, 10, -12), camera.Position);
    }

    [Fact]
    public void Two_fingers_or_the_right_button_go_round_the_middle_but_not_below_the_lowest_angle()
    {
        var camera = Open("type='CameraRotate' _speedFactor='1' _minAngle='20'");
        Touch(new(0, 0), new(100, 0));
        Touch(new(90, 0), new(190, 0));
        AssertNear(new(-10, 10, 0), camera.Position);
        Touch(new(90, -30), new(190, -30));
        // Going down 30 pixels would lower the angle from 45 to 15, under the minimum of 20. The
        // step is refused as a whole and not cut to 20; the 15 pixels further below lead to an
        // allowed 30.
        AssertNear(new(45, 90, 0), camera.LocalEulerAngles);

        Input.LiftFinger(0);
        Input.LiftFinger(1);
        Input.HoldSecondButton(true);
        Input.MovePointer(new Vector2(0, -15));
        _stage.Run();
        AssertNear(new(30, 90, 0), camera.LocalEulerAngles);
        Assert.Equal(MathF.Sqrt(200), camera.Position.Length(), 0.01f);
    }

    [Theory]
    [InlineData("", 4, 0)]
    [InlineData("", 60, 3.6f)]
    [InlineData("", -60, -3.6f)]
    [InlineData("", 120, 0)]
    [InlineData("_target='#middle'", 60, 3.6f)]
    [InlineData("_target='#middle'", 420, 0)]
    public void A_pinch_zooms_unless_it_is_too_small_or_leads_out_of_bounds(string target, float spread, float nearer)
    {
        var camera = Open($"{Zoom} {target}");
        Touch(new(0, 0), new(100, 0));
        Touch(new(0, 0), new(100 + spread, 0));
        // A spread of 4 is under the trigger distance of 5. One of 60 leads to about 10.54, inside
        // 8 to 20. For 120, even twice 3.6 would end near 6.94, below 8, and the step is dropped
        // instead of being cut short.
        Assert.Equal(MathF.Sqrt(200) - nearer, camera.Position.Length(), 0.01f);
    }

    [Fact]
    public void The_wheel_zooms_too()
    {
        var camera = Open(Zoom);
        Input.TurnWheel(new Vector2(0, 2));
        _stage.Run(3);
        Assert.Equal(MathF.Sqrt(200) - 2, camera.Position.Length(), 0.01f);
    }

    [Fact]
    public void A_pinch_is_measured_from_its_third_frame_on()
    {
        var pinch = new PinchGesture();
        float[] distances = [320, 320, 240];
        // The third frame closes the fingers by 80 pixels, which is 0.5 at 160 pixels to the inch;
        // closing counts as positive. ToList makes the touches happen once, however often the
        // assertion reads the sequence.
        Assert.Equal([0, 0, 0.5f], distances.Select(distance =>
        {
            Touch(new(0, 0), new(distance, 0));
            pinch.Update(0.02f);
            return pinch.deltaDistance;
        }).ToList());

        Input.LiftFinger(0);
        _stage.Run();
        pinch.Update(0.02f);
        Assert.Equal((false, 0), (pinch.isActive, pinch.deltaDistance));
    }

    [Theory]
    [InlineData(1.7777778f, 60)]
    [InlineData(2.2f, 60)]
    [InlineData(1.4222222f, 75)]
    public void A_camera_sees_more_only_on_a_screen_thinner_than_its_own(float ratio, float fieldOfView)
    {
        var camera = new GameObject().AddComponent<Camera>();
        CameraUtil.AdjustCameraRatio(camera, ratio);
        // On the narrow screen the angle grows with the ratio: 60 * 1.7778 / 1.4222 = 75.
        Assert.Equal(fieldOfView, camera.FieldOfView, 0.01f);
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual} is not {expected}.");

    private RectTransform Open(string control)
    {
        var rig = _stage.Open($"<template name='T'><object id='middle'/><camera id='it' position='0 10 -10'><component _camera='#it' {control}/></camera></template>");
        // With the rig detached, nothing above it can shift or scale the positions that the tests
        // compare.
        rig.Transform.SetParent(null);
        var camera = _stage.Find<RectTransform>("it");
        camera.LocalEulerAngles = new Vector3(45, 0, 0);
        return camera;
    }

    private void Touch(params Vector2[] fingers)
    {
        for (var i = 0; i < fingers.Length; i++)
        {
            Input.PutFinger(i, fingers[i]);
        }

        _stage.Run();
    }
}
