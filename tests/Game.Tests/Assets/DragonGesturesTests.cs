/*
 * Checks that a dragon's idle gestures appear, stop and react, judged only by the angles of its
 * bones. Open builds a puppet under a parent that may carry the gesture component and starts it in
 * idle_fight, the state that both settings list as leisure. The tests then run frames on the
 * shared stage and read the angles after each one.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Assets;

public sealed class DragonGesturesTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_dragon_that_has_time_makes_a_gesture_and_leaves_off_as_soon_as_it_is_needed()
    {
        // The two dragons differ only in this component, so what Compare finds between their heads
        // comes from the gestures.
        var playful = Open("""<component type="DragonGestures" _ways="dragon/gestures" _pause="0.5 0.5"><_leisure><item>idle_fight</item></_leisure></component>""");
        var earnest = Open("");
        var strays = 0f;
        for (var frame = 0; frame < 120; frame++)
        {
            _stage.Run();
            strays = MathF.Max(strays, Compare());
        }

        Assert.True(strays > 5);

        foreach (var dragon in new[] { playful, earnest })
        {
            dragon.GetComponent<Animator>()!.SetTrigger("stunned");
        }

        // Thirty frames are left for a running gesture to fade before the heads must agree to
        // within 1.
        _stage.Run(30);
        for (var frame = 0; frame < 120; frame++)
        {
            _stage.Run();
            Assert.Equal(0, Compare(), 1f);
        }

        float Compare() => MathF.Abs(playful.AngleOf("head") - earnest.AngleOf("head"));
    }

    [Fact]
    public void Whoever_has_time_goes_on_making_gestures_and_answers_to_what_happens()
    {
        var dragon = Open("""<component type="DragonGestures" _ways="dragon/gestures" _pause="1 1"><_leisure><item>idle_fight</item></_leisure><_habits><item>yawn</item><item>sneeze</item></_habits></component>""");
        var gestures = dragon.GetComponentInParent<DragonGestures>()!;
        var opened = new List<int>();
        for (var frame = 0; frame < 600; frame++)
        {
            _stage.Run();
            // An open jaw may last for many frames and counts once: opened at frame 100, it is
            // passed over up to frame 160.
            if (GetJaw() > 15 && (opened.Count == 0 || frame - opened[^1] > 60))
            {
                opened.Add(frame);
            }
        }

        Assert.InRange(opened.Count, 2, 4);

        _stage.Run(240);
        gestures.Answer("laugh", dragon.Transform.Position);
        _stage.Run(30);
        Assert.True(GetJaw() > 5);

        // Measured against the head, so that a nod alone opens no jaw.
        float GetJaw() => MathF.Abs(dragon.AngleOf("jaw") - dragon.AngleOf("head"));
    }

    private Puppet Open(string component)
    {
        var dragon = _stage.Open($"""<template name="Place">{component}<object id="dragon" size="600 500"><component type="Puppet"/><component type="Animator" controller="dragon/battle"/></object></template>""")
            .GetComponentInChildren<Puppet>()!;
        dragon.Model = DragonArt.GetModel("ramvo_brandywool", DragonForm.BroadWing);
        dragon.GetComponent<Animator>()!.Controller = Animations.Get("dragon/battle");
        dragon.GetComponent<Animator>()!.Play("idle_fight");
        return dragon;
    }
}
