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
        var cut = new List<string>();
        foreach (var id in AssetDatabase.DragonIds)
        {
            anchor.LoadDragon(new DragonData { Id = id, Rarity = DragonRarity.Legendary, MaxTier = 5 });
            (anchor.GameObject.Active, anchor.GameObject.Active) = (false, true);
            var puppet = anchor.GetComponentInChildren<Puppet>()!;
            Assert.True(puppet.GetComponent<AnimationPlayer>()!.IsPlayingClip("idle"), id);
            for (var i = 0; i < 8; i++)
            {
                _stage.Run(frames: 6, seconds: 0.1f);
                var area = puppet.GetPaintedArea();
                var sides = new[] { area.Min, area.Max }.Select(corner => StageSpace.ToStage(puppet.Transform.TransformPoint(new Vector3(corner, 0))).X);
                if (sides.Any(side => Math.Abs(side) > StageSpace.Size.X / 2))
                {
                    cut.Add($"{id} {string.Join(' ', sides)}");
                    break;
                }
            }
        }

        Assert.Empty(cut);
    }
}
