using Kelvar.Engine;

namespace Kelvar.Game.Tests.Village;

/// <summary>What has no use in the village, but looks alive.</summary>
public sealed class SceneryTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Boats_and_animals_answer_a_tap_through_all_that_is_drawn_before_them()
    {
        _tourist.Arrive();
        foreach (var hopper in _tourist.FindAll<Hopper>())
        {
            var touched = Inspection.FindAt(_tourist.Stage.Stage, Inspection.MiddleOf(hopper.Transform));
            Assert.True(touched?.GetComponentInParent<Button>() != null, $"{touched?.Name} lies over {hopper.GetComponent<Picture>()!.Art!.Name}.");
        }
    }

    [Fact]
    public void Dragons_beat_their_wings_wherever_they_hang_in_the_air()
    {
        _tourist.Arrive();
        foreach (var place in new[] { "LoadingView", "MeadeHallView", "FisheryView", "SplashScreen" })
        {
            var view = Templates.Get(place).Instantiate();
            var wings = view.GetComponentsInChildren<Picture>().Where(static picture => picture.GameObject.Name.EndsWith("Wing")).ToList();
            Assert.NotEmpty(wings);
            Assert.All(wings, wing =>
            {
                var before = wing.Transform.LocalRotation;
                wing.GetComponentInParent<Animator>()!.Advance(0.2f);
                Assert.NotEqual(before, wing.Transform.LocalRotation);
            });
            view.Destroy();
        }
    }
}
