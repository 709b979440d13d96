/*
 * Looks at the village's decorations through a Tourist that plays the "veteran" player. Each test
 * starts with Arrive and then reads the scene through the Tourist's stage or its static Screen and
 * Player. The checks are about places and poses: what lies under a point, how a wing is turned,
 * which puppet flies, and whether two rectangles overlap. Dispose ends the Tourist after each
 * test.
 */
using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;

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
            // The hit counts when the thing on top, or a parent of it, has a Button. It need not
            // be the hopper's own picture. Where nothing is hit, touched is null and the check
            // fails too.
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
            // Assert.All is content with an empty list, so a view that has lost its wings has to
            // be caught here.
            Assert.NotEmpty(wings);
            Assert.All(wings, wing =>
            {
                var before = wing.Transform.LocalRotation;
                // The animator is moved on by hand, so no frame of the stage has to run and the
                // view needn't be shown.
                wing.GetComponentInParent<Animator>()!.Advance(0.2f);
                Assert.NotEqual(before, wing.Transform.LocalRotation);
            });
            view.Destroy();
        }
    }

    [Fact]
    public void Dragons_that_have_grown_fly_over_the_village_as_they_look_by_now()
    {
        _tourist.Arrive();
        var village = Tourist.Screen.HomeScene!.SceneView;
        foreach (var tier in new[] { 2, 3 })
        {
            Tourist.Player.Dragons.AllDragons.ToList().ForEach(dragon => dragon.Tier = tier);
            // The tiers were written straight into the model, so the village is told here to set
            // its dragons anew.
            village.SetDragons();
            _tourist.Pass(0.2f);
            // A flight may show any dragon the player owns, so its model is only looked up in this
            // set. Dragons without data have no puppet to look for and are left out.
            var looks = Tourist.Player.Dragons.AllDragons.Where(static dragon => dragon.Data is not null).Select(dragon => BattleDragon.FindPuppet(dragon.Data!, tier)).ToHashSet();

            Assert.NotEmpty(village.Flights);
            Assert.All(village.Flights, flight => Assert.Contains(flight.GameObject.GetComponentInChildren<Puppet>()!.Model!, looks));
        }
    }

    [Fact]
    public void Words_over_the_village_hide_neither_its_flying_dragons_nor_the_egg_on_the_hatchery()
    {
        _tourist.Arrive();
        var words = ApplicationFacade.GetEventBus<FloatingNotificationEventBus>();
        foreach (var say in new Action<string>[] { words.Show, text => words.ShowInSky(text) })
        {
            say("Four more battles, and Captain Custard joins you.");
            _tourist.Pass(0.5f);
            var note = _tourist.FindAll<FloatingNotification>()[^1].GetComponentsInChildren<Picture>()[0].Transform;
            var place = StageSpace.ToStage(note, note.Rect);

            Assert.NotEmpty(Tourist.Screen.HomeScene!.SceneView.Flights);
            // The square is 400 wide and starts 200 before the flight's own position, so the
            // dragon is in its middle.
            Assert.All(Tourist.Screen.HomeScene.SceneView.Flights, flight => Assert.False(place.Overlaps(StageSpace.ToStage(flight, new Rect(new Vector2(-200), new Vector2(400))))));
            Assert.False(place.Overlaps(new Rect(new Vector2(-420, 30), new Vector2(140, 170))));
        }
    }
}
