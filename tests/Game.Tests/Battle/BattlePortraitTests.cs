/*
 * Checks which picture a portrait in a battle shows, and when a second picture outside the clipped
 * card shows the head. Both tests build a small template on a bare stage, give the portrait its
 * figure with `Show`, pull a face and let the stage run before they look.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Battles;

public sealed class BattlePortraitTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_face_passes_and_leaves_the_one_that_fits_the_dragons_health()
    {
        var figure = DragonArt.GetModel("ramvo_brandywool", DragonForm.BroadWing);
        var portrait = _stage.Open("""<template name="Card"><picture id="face"><component type="BattlePortrait" _picture="#face"/></picture></template>""")
            .GetComponentInChildren<BattlePortrait>()!;
        var picture = portrait.GetComponent<Picture>()!;
        portrait.Show(figure);
        Assert.Same(figure.Portrait, picture.Art);

        portrait.Pull(BattlePortrait.Hurt, 0.5f);
        _stage.Run(20);
        Assert.Same(figure.GetPortrait("hurt"), picture.Art);

        // No face is pulled again: the earlier one has run out, and weariness alone decides.
        portrait.IsWeary = true;
        _stage.Run(20);
        Assert.Same(figure.GetPortrait("weary"), picture.Art);
    }

    [Fact]
    public void Only_a_dragon_that_bites_leans_out_of_its_card()
    {
        var card = _stage.Open("""<template name="Card"><clip size="100 100"><picture id="face" size="100 100"><component type="BattlePortrait" _picture="#face" _head="#head"/></picture></clip><picture id="head" size="100 100"/></template>""");
        var portrait = card.GetComponentInChildren<BattlePortrait>()!;
        var head = card.Transform.FindRecursive("head")!.GetComponent<Picture>()!;
        portrait.Show(DragonArt.GetModel("ramvo_brandywool", DragonForm.BroadWing));
        // An odd scale, so that the head proves to follow the portrait's size and not its own
        // default of 1.
        portrait.Transform.LocalScale = new Vector3(1.3f);
        // Fierce comes first, so the second round also shows that the head disappears again.
        foreach (var (face, opacity) in new[] { (BattlePortrait.Fierce, 1), (BattlePortrait.Hurt, 0) })
        {
            portrait.Pull(face, 1);
            _stage.Run(20);
            Assert.Equal((opacity, 1.3f), (head.Color.A, head.Transform.LocalScale.X));
        }
    }
}
