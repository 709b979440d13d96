using Kelvar.Engine;

namespace Kelvar.Game.Tests.Village;

/// <summary>What has no use in the village, but looks as if it could be touched.</summary>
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
}
