using Kelvar.Engine;

namespace Kelvar.Game.Tests.Breeding;

public sealed class TerraceTests
{
    [Fact]
    public void A_ball_jumps_when_it_is_tapped_and_lies_on_the_ground_at_the_next_visit()
    {
        using var test = new TestStage();
        var terrace = test.Open("Terrace").GetComponent<NurturingEnvironmentView>()!;
        var ball = test.Find<Picture>("ball").Transform;
        var ground = ball.AnchoredPosition;
        Assert.False(terrace.Poke(test.Find<Picture>("rug").Transform.Position));
        Assert.True(terrace.Poke(ball.Position));
        test.Run(15);
        Assert.InRange(ball.AnchoredPosition.Y, ground.Y + 50, ground.Y + 200);
        Assert.True(terrace.Poke(ball.Position));
        test.Run();
        Assert.InRange(ball.AnchoredPosition.Y, ground.Y + 50, ground.Y + 200);

        terrace.GameObject.Active = false;
        terrace.GameObject.Active = true;
        test.Run();
        Assert.Equal(ground, ball.AnchoredPosition);
    }
}
