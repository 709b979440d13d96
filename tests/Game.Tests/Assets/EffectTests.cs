/*
 * Checks how effects end, follow bones, spawn from animations and are sorted, each on a small
 * template opened in the stage. Attach serves the two bone tests: it ties an effect to an origin,
 * activates it and runs one frame, so that its first place and scale can be read. These tests then
 * move or scale the bone, run more frames and compare the effect with it.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Assets;

public sealed class EffectTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void The_celebration_of_a_building_ends_by_itself()
    {
        var effect = _stage.Open("UnlockEffect");
        var ended = 0;
        // Counting the calls shows that the end is told once and not again in the frames that
        // follow.
        effect.GetComponent<VfxAutoKill>()!.AddListener(() => ended++);
        _stage.Run(frames: 10, seconds: 0.1f);
        Assert.True(effect.IsAlive);

        _stage.Run(frames: 50, seconds: 0.1f);
        Assert.False(effect.IsAlive);
        Assert.Equal(1, ended);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_effect_begins_at_a_bone_and_goes_along_unless_it_only_spawns_there(bool spawn)
    {
        var dragon = _stage.Open("""<template name="Dragon" size="600 500"><component type="DragonBones"/></template>""");
        dragon.GetComponent<Puppet>()!.Model = DragonArt.GetModel("saitu_merrymast", DragonForm.BroadWing);
        var animator = dragon.AddComponent<Animator>();
        animator.Controller = Animations.Get("dragon/battle");
        animator.Play("idle_fight");
        _stage.Run();
        var mouth = dragon.Transform.Find("head_spawn")!;
        // The place before the attack: an effect that only spawns at the bone must stay here.
        var start = mouth.Position;
        var effect = Attach($"""_bone="head_spawn" _spawn="{spawn}" """, dragon.Transform);

        animator.SetTrigger("special_attack");
        _stage.Run(48);

        // Without a real movement of the bone both cases would expect the same place and prove
        // nothing.
        Assert.True(Vector3.Distance(start, mouth.Position) > 0.2f);
        Assert.True(Vector3.Distance(spawn ? start : mouth.Position, effect.Position) < 0.01f);
        // Only the place is taken from the bone; the effect stays upright.
        Assert.Equal(0, effect.EulerAngles.Z, 0.01f);
    }

    /// <summary>
    /// The bone's scale goes from 2 to 4, so an effect that follows in x and y doubles. It stays as
    /// it is when no axes are given, or when the bone, like Bone_Root here, is not in the template.
    /// </summary>
    [Theory]
    [InlineData("head_scale", "", 1)]
    [InlineData("head_scale", "xy", 2)]
    [InlineData("Bone_Root", "xy", 1)]
    public void An_effect_grows_with_its_bone_only_where_it_should_and_never_shrinks_away(string bone, string axes, float expected)
    {
        var dragon = _stage.Open("""<template name="Dragon"><object id="head_scale" scale="2"/></template>""");
        var effect = Attach($"""_bone="{bone}" _scale="{axes}" """, dragon.Transform);
        // Taken after the effect was attached, so the quotient below holds only the growth since
        // then.
        var start = effect.WorldScale.X;

        dragon.Transform.Find("head_scale")!.LocalScale = new Vector3(4, 4, 1);
        _stage.Run(20);

        Assert.Equal(expected, effect.WorldScale.X / start, 0.001f);
    }

    [Fact]
    public void An_animation_reports_its_way_and_spawns_all_effects_of_a_number()
    {
        // Event 2 matches two presets and must start both; 7 matches none and 3 is not called, so
        // two effects are expected in all.
        var effect = _stage.Open("""
            <template name="Caster">
              <component type="VfxConfig"/>
              <component type="VfxInstantiation">
                <_vfxPresets>
                  <item index="2" spawn="#hand" vfx="UnlockEffect" rotationZ="true"/>
                  <item index="2" spawn="#hand" vfx="UnlockEffect" parentToBone="true"/>
                  <item index="3" spawn="#hand" vfx="UnlockEffect"/>
                </_vfxPresets>
              </component>
              <object id="hand" at="200 100" rotation="30"/>
            </template>
            """);
        var reports = new List<string>();
        effect.GetComponent<VfxConfig>()!.OnVFXEvent += (_, name) => reports.Add(name);
        effect.AddComponent<Animator>().Controller = AnimationReader.Read("""
            <animation><state name="cast" duration="0.1">
              <event name="OnEvent" text="2" at="0.05"/><event name="OnEvent" text="7" at="0.05"/>
              <event name="DispatchVFXEvent" text="VfxConfig.TargetReached" at="0.1"/>
            </state></animation>
            """, "cast");
        _stage.Run(10);

        var hand = effect.Transform.Find("hand")!;
        // Searched from the root, because an effect without parentToBone does not hang under the
        // hand.
        var spawned = effect.Transform.Root.GetComponentsInChildren<VfxAutoKill>().ConvertAll(static made => made.Transform);
        Assert.Equal([VfxConfig.TargetReached], reports);
        // The effect under the hand comes first though its preset is the second. It stands at 0
        // degrees, while the free one with rotationZ has taken the hand's 30.
        Assert.Equal([(true, 0), (false, 30)], spawned.Select(made => (made.Parent == hand, (int)MathF.Round(made.EulerAngles.Z))));
        Assert.All(spawned, made => Assert.True(Vector3.Distance(hand.Position, made.Position) < 0.001f));
    }

    /// <summary>
    /// An upsell moves to the Popups layer and lies 100 higher, at 134 instead of 34.
    /// </summary>
    [Theory]
    [InlineData(ArtTemplateContext.Normal, SortingLayer.Default, 34)]
    [InlineData(ArtTemplateContext.Upsell, SortingLayer.Popups, 134)]
    public void Particles_of_an_offer_are_lifted_and_stay_in_their_mask(ArtTemplateContext context, SortingLayer layer, int order)
    {
        var art = _stage.Open("""
            <template name="Offer">
              <component type="ParticlesLayerSwapper" _mask="#mask"><_particles><item>#free</item><item>#masked</item></_particles></component>
              <particles id="free" effect="embers"/>
              <mask id="mask" art="icons/heart" size="200 200"><particles id="masked" effect="embers"/></mask>
            </template>
            """);
        art.GetComponent<ParticlesLayerSwapper>()!.UpdateLayers(context);

        // Two canvases are expected for three objects: the masked particles have none of their
        // own, because their mask carries it.
        Assert.Equal(
            [("free", layer, order), ("mask", layer, order)],
            art.GetComponentsInChildren<Canvas>().Select(static canvas => (canvas.GameObject.Name, canvas.SortingLayer, canvas.SortingOrder)));
    }

    private RectTransform Attach(string settings, Transform origin)
    {
        var effect = _stage.Open($"""<template name="Glow" active="false"><component type="VfxConfig"/><component type="VfxAttachToBone" {settings}/></template>""");
        // The origin is handed over while the effect is inactive, so it is known before the
        // activation.
        effect.GetComponent<VfxConfig>()!.Initialize(origin);
        effect.Active = true;
        _stage.Run();
        return effect.Transform;
    }
}
