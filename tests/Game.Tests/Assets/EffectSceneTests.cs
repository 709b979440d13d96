/*
 * Plays effects between two dragons in the EffectTest scene and counts what remains. Launch fires
 * one and runs the stage for 2.5 seconds, while Effects lists by name the effects that still live
 * under the scene. Each test opens its own scene, which keeps shields and flames from one launch
 * to the next.
 */
using Kelvar.Engine;
using Kelvar.VFXTool;

namespace Kelvar.Game.Tests.Assets;

public sealed class EffectSceneTests : IDisposable
{
    private readonly TestStage _stage = new();
    private readonly GameController _scene;

    public EffectSceneTests() => _scene = _stage.Open("EffectTest").GetComponent<GameController>()!;

    private Dragon Enemy => _scene.GetDragon(Target.Enemy)!;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_shield_takes_two_fireballs_the_third_hurts_and_only_what_lasts_is_left_until_it_is_removed()
    {
        Launch(isPlayer: false);
        // The shield of the first launch stops one fireball and still stands, goes with the
        // second, and the third one hits.
        foreach (var (hits, shields) in new[] { (0, 1), (0, 0), (1, 0) })
        {
            Launch(isPlayer: true);
            Assert.Equal(hits, Enemy.GetComponent<Animator>()!.Timeline.CountEntries("hit"));
            Assert.Equal(shields, Effects().Count(static name => name.StartsWith("Shield", StringComparison.Ordinal)));
        }

        Assert.Equal(3, Effects().Count(static name => name.StartsWith("Burning", StringComparison.Ordinal)));
        _scene.RemoveAllEffects(Target.Enemy);
        _stage.Run(frames: 10, seconds: 0.05f);
        Assert.Empty(Effects());
        Assert.Empty(_scene.GetComponentsInChildren<Ability>());
    }

    [Fact]
    public void A_fireball_whose_target_is_exchanged_on_the_way_ends_quietly()
    {
        _scene.LaunchEffect(isPlayer: true);
        // After 0.55 seconds the fireball is still on its way, so the exchange takes its target in
        // flight.
        _stage.Run(frames: 11, seconds: 0.05f);
        Assert.Equal(["Fireball"], Effects());

        _scene.ReloadDragon(isPlayer: false);
        _stage.Run(frames: 20, seconds: 0.05f);
        Assert.Empty(Effects());
    }

    private List<string> Effects() => _scene.GetComponentsInChildren<VfxConfig>().ConvertAll(static effect => effect.GameObject.Name);

    private void Launch(bool isPlayer)
    {
        _scene.LaunchEffect(isPlayer);
        _stage.Run(frames: 50, seconds: 0.05f);
    }
}
