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

        portrait.IsWeary = true;
        _stage.Run(20);
        Assert.Same(figure.GetPortrait("weary"), picture.Art);
    }
}
