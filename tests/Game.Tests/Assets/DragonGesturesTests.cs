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

        _stage.Run(30);
        for (var frame = 0; frame < 120; frame++)
        {
            _stage.Run();
            Assert.Equal(0, Compare(), 1f);
        }

        float Compare() => MathF.Abs(playful.AngleOf("head") - earnest.AngleOf("head"));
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
