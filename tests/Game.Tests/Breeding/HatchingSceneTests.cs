/*
 * Plays the hatching scene once for each species that is not an alpha and measures how far the
 * head of the newborn gets from the middle of the window. Species that reach beyond its edge are
 * gathered, so that one failure names them all.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Breeding;

public sealed class HatchingSceneTests
{
    /// <summary>The young of some species are nearly as wide as the window, and butt or dart about.</summary>
    [Fact]
    public void Every_newborn_keeps_its_head_in_the_window()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        var scene = tourist.Stage.Open("HatchingScene").GetComponent<HatchingScene>()!;
        scene.Transform.LocalScale *= 1.15f;
        var newborn = scene.GetComponentsInChildren<Puppet>(includeInactive: true).Single();
        var cut = new List<string>();
        foreach (var kind in DragonDatabase.Get().AllDragons.Where(static dragon => !dragon.Species.IsAlphaSpecies()).DistinctBy(static dragon => dragon.Species))
        {
            // The scene is prepared while it is switched off, and switching it on starts it for
            // the next species.
            scene.GameObject.Active = false;
            scene.Prepare(kind, isQuick: true, type: null);
            scene.GameObject.Active = true;
            var reach = 0f;
            // 70 frames of a thirtieth of a second are about 2.3 seconds.
            for (var frame = 0; frame < 70; frame++)
            {
                tourist.Stage.Run(seconds: 1 / 30f);
                if (newborn.GameObject.ActiveInHierarchy)
                {
                    var head = StageSpace.ToStage(newborn.Transform, newborn.GetPaintedArea("head"));
                    // The stage has its zero in the middle, so a head from -300 to 250 reaches
                    // 300.
                    reach = Math.Max(reach, Math.Max(-head.Min.X, head.Max.X));
                }
            }

            if (reach > StageSpace.Size.X / 2)
            {
                cut.Add($"{kind.Id} reaches to {reach:0}");
            }
        }

        Assert.True(cut.Count == 0, string.Join('\n', cut));
    }
}
