/*
 * Checks that dragons fit where they are shown, by measuring the painted area of their puppets on
 * a test stage. One test puts each dragon on the anchor of the draw screen and follows it through
 * its idle animation, the other places a long and a tall one in a small room.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Draws;

public sealed class GachaDragonTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Every_dragon_stands_whole_and_at_rest_on_the_stage_of_a_draw_also_when_it_takes_its_turn_again()
    {
        var anchor = _stage.Open("GachaDragonAnchor").GetComponent<GachaDragonAnchor>()!;
        // Collects the dragons that do not fit, so that one run names them all.
        var cut = new List<string>();
        foreach (var id in AssetDatabase.DragonIds)
        {
            anchor.LoadDragon(new DragonData { Id = id, Rarity = DragonRarity.Legendary, MaxTier = 5 });
            (anchor.GameObject.Active, anchor.GameObject.Active) = (false, true);
            var puppet = anchor.GetComponentInChildren<Puppet>()!;
            Assert.True(puppet.GetComponent<AnimationPlayer>()!.IsPlayingClip("idle"), id);
            // The animation moves the painted area, so it is measured at eight moments rather than
            // once.
            for (var i = 0; i < 8; i++)
            {
                _stage.Run(frames: 6, seconds: 0.1f);
                var area = puppet.GetPaintedArea();
                var sides = new[] { area.Min, area.Max }.Select(corner => StageSpace.ToStage(puppet.Transform.TransformPoint(new Vector3(corner, 0))).X);
                // The middle of the stage is zero, so a side may be at most half the width away.
                // Height is not checked here.
                if (sides.Any(side => Math.Abs(side) > StageSpace.Size.X / 2))
                {
                    cut.Add($"{id} {string.Join(' ', sides)}");
                    break;
                }
            }
        }

        Assert.Empty(cut);
    }

    [Theory]
    [InlineData("saivo_cinderjib")]
    [InlineData("sunwi_daybreak")]
    public void A_long_or_a_tall_dragon_fits_into_a_small_room_with_its_feet_on_the_ground(string id)
    {
        // The pivot lies 0.08 of 500, or 40 units, above the lower edge, which is why the feet may
        // be at most 40 below zero.
        var ground = _stage.Open("<template name='Ground' size='600 500' pivot='0.5 0.08'/>").Transform;
        var loaded = DragonAssetUtility.LoadDragon(id, DragonForm.GorrumWing, DragonAssetUtility.Context.Gacha).Payload!;
        var dragon = StandingDragon.Place(loaded, (RectTransform)ground, new Vector2(200, 300));
        var area = dragon.GetComponent<Puppet>()!.GetPaintedArea();
        var (low, high) = (CornerOf(area.Min), CornerOf(area.Max));
        // The room reaches 200 to each side and 300 up, with 0.1 allowed for rounding. A height of
        // at least 150 keeps the dragon from being shrunk too far.
        Assert.InRange(low.X, -200.1f, 0);
        Assert.InRange(high.X, 0, 200.1f);
        Assert.InRange(low.Y, -40, 0);
        Assert.InRange(high.Y, 150, 300.1f);

        // Goes from the dragon's own space through the world into that of the ground, whose zero
        // is the pivot.
        Vector3 CornerOf(Vector2 corner) => ground.InverseTransformPoint(dragon.Transform.TransformPoint(new Vector3(corner, 0)));
    }
}
