using Kelvar.Engine;

namespace Kelvar.Game.Tests.Assets;

public sealed class EffectTests
{
    [Fact]
    public void The_celebration_of_a_building_ends_by_itself()
    {
        using var stage = new TestStage();
        var effect = stage.Open("UnlockEffect");
        var ended = 0;
        effect.GetComponent<VfxAutoKill>()!.AddListener(() => ended++);
        stage.Run(frames: 10, seconds: 0.1f);
        Assert.True(effect.IsAlive);

        stage.Run(frames: 50, seconds: 0.1f);
        Assert.False(effect.IsAlive);
        Assert.Equal(1, ended);
    }
}
