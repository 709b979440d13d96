/*
 * Checks components that move, turn or scale objects, by running the stage for a set number of
 * frames and reading transforms or animator states. The time that passes in a run is its frames
 * times its seconds. Where a component measures against the camera, the camera is made and placed
 * before the template is opened.
 */
using System.Numerics;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Assets;

public sealed class MotionHelperTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose()
    {
        // Only the bobbing test starts the hook, but it is taken down after each test, before the
        // stage goes.
        RuntimeHook.Deinitialize();
        _stage.Dispose();
    }

    [Fact]
    public void A_state_is_left_when_its_stopwatch_is_full_and_again_after_it_was_set_back()
    {
        // Entering rest sets elapsed back to 0; without that the second round would begin with a
        // full stopwatch and end too early.
        var animator = _stage.Open("""
            <template name="Glow">
              <component type="SetFloatOnEnter" state="rest" _floatParam="elapsed" _value="0"/>
              <component type="PlayForDuration" state="glow" _duration="2" _elapsedTimeParam="elapsed" _exitTrigger="out"/>
            </template>
            """).AddComponent<Animator>();
        animator.Controller = AnimationReader.Read("""
            <animation>
              <float name="elapsed"/><trigger name="out"/>
              <state name="rest"/><state name="glow"><go to="rest" when="out"/></state>
            </animation>
            """, "glow");

        for (var round = 0; round < 2; round++)
        {
            animator.Play("glow");
            // 31 frames make 1.9375 seconds, just short of the duration of 2, and the next one
            // reaches it exactly. Steps of 1/16 add up without rounding errors.
            _stage.Run(frames: 31, seconds: 0.0625f);
            Assert.Equal("glow", animator.Timeline.GetState().Name);
            _stage.Run(frames: 1, seconds: 0.0625f);
            Assert.Equal("rest", animator.Timeline.GetState().Name);
        }
    }

    [Fact]
    public void Bobbing_stays_within_its_range_and_never_turns_without_an_interval()
    {
        RuntimeHook.Initialize();
        var buoy = _stage.Open("""
            <template name="Buoy">
              <component type="ProceduralBobbing">
                <_parameters translationRange="10 20 0" translationDamper="2" translationInterval="1.5" rotationRange="0 0 30" rotationDamper="2"/>
              </component>
            </template>
            """).Transform;
        var places = new List<Vector3>();
        for (var i = 0; i < 100; i++)
        {
            _stage.Run(seconds: 0.1f);
            places.Add(buoy.LocalPosition);
        }

        Assert.All(places, static place => Assert.True(MathF.Abs(place.X) <= 10 && MathF.Abs(place.Y) <= 20 && place.Z == 0));
        // Rules out an object that keeps its range by standing still.
        Assert.True(places.Distinct().Count() > 90);
        // A range and a damper are set for the rotation but no interval, so no turn may come of
        // them.
        Assert.Equal(Quaternion.Identity, buoy.LocalRotation);
    }

    [Fact]
    public void The_circling_camera_is_held_by_the_pointer_never_tips_over_and_goes_on_later()
    {
        _stage.Open("""
            <template name="Viewer">
              <component type="TurnAroundCamera" _rotation="#turn" _angle="#tilt" _zoom="#zoom"/>
              <touch id="area" size="1000 1000"/>
              <object id="turn"><object id="tilt"><object id="zoom"/></object></object>
            </template>
            """);
        var turn = _stage.Find<Transform>("turn");
        // Repeated so that the tilt is pushed against its limit and has to stop there.
        _stage.Drag("area", new Vector2(0, -1000));
        _stage.Drag("area", new Vector2(0, -1000));
        _stage.Drag("area", new Vector2(0, -1000));
        Assert.Equal(TurnAroundCamera.YCeiling, _stage.Find<Transform>("tilt").LocalEulerAngles.X);

        var held = turn.EulerAngles.Y;
        // 2.8 seconds after the last drag the camera still rests; by 4 seconds it is circling
        // again and has turned by about 10 degrees.
        _stage.Run(frames: 28, seconds: 0.1f);
        Assert.Equal(held, turn.EulerAngles.Y);
        _stage.Run(frames: 12, seconds: 0.1f);
        Assert.InRange(held - turn.EulerAngles.Y, 8, 12);
    }

    [Fact]
    public void What_shrinks_under_a_rising_camera_vanishes_and_comes_back()
    {
        var camera = new GameObject("camera").AddComponent<Camera>().Transform;
        // The height at which the sign is opened counts as scale 1.
        camera.Position = new Vector3(0, 10, 0);
        var sign = _stage.Open("""
            <template name="Sign"><component type="ScaleByCamera" scaleDirection="false" hideObject="true"/><object id="text"/></template>
            """).Transform;

        // Each unit of height above 10 takes off 0.1, so 15 gives 0.5 and 5 gives 1.5. At 19.5 the
        // remaining 0.05 is already taken as nothing, and the child is hidden.
        foreach (var (height, scale) in new[] { (15f, 0.5f), (19.5f, 0f), (5f, 1.5f) })
        {
            camera.Position = new Vector3(0, height, 0);
            _stage.Run();
            Assert.Equal(scale, sign.LocalScale.X, 0.001f);
            Assert.Equal(scale > 0, sign.Children[0].GameObject.Active);
        }
    }

    [Fact]
    public void A_billboard_looks_at_the_camera()
    {
        var camera = new GameObject("camera").AddComponent<Camera>().Transform;
        camera.Position = new Vector3(3, 4, -12);
        var sign = _stage.Open("""<template name="Sign"><component type="VfxBillboard"/></template>""").Transform;

        // The camera is 13 away from the origin (9 + 16 + 144 = 169), so the division gives the
        // unit direction in which the sign's z axis must point.
        Assert.True(Vector3.Distance(camera.Position / 13, Vector3.Transform(Vector3.UnitZ, sign.Rotation)) < 0.001f);
    }
}
