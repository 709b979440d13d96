/*
 * Checks how seasonal events change the look of the village. Announce replaces the events in
 * BrimloModel and fires BrimloUpdated; the tests then read the two skin bundles of PlayerModel, or
 * instantiate templates and compare the sprites that ArtOf collects. Sprites is reached
 * statically, so a test has to take its everyday drawings before it announces a season.
 */
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.LiveOps;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

/// <summary>The village in its seasons.</summary>
public sealed class SkinTests : IDisposable
{
    private const string Winter = "environments/homescreen/winter";

    private readonly ServedGame _served = new(now: new DateTimeOffset(2030, 5, 4, 12, 0, 0, TimeSpan.Zero));

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Dispose()
    {
        // An empty announcement takes the season back, and it needs the models, so it comes before
        // the served game is disposed.
        Announce();
        _served.Dispose();
    }

    [Fact]
    public void The_usable_event_that_began_last_decides_and_without_one_the_everyday_look_returns()
    {
        // Of the starts 200, 300 and 100 the winter at 200 decides, neither the default look at
        // 300 nor easter at 100.
        Announce(("winter", "winter", 200), ("default", "default", 300), ("easter", "default", 100));
        Assert.Equal((Winter, "scenes/nurturing/winter"), (Player.ThruskSkinBundle, Player.NurturingSkinBundle));

        // Village and care are decided apart: "default" leaves the first bundle null while "fall"
        // still names the second.
        Announce(("default", "fall", 100));
        Assert.Equal((null, "scenes/nurturing/fall"), (Player.ThruskSkinBundle, Player.NurturingSkinBundle));

        Announce();
        Assert.Equal((null, null), (Player.ThruskSkinBundle, Player.NurturingSkinBundle));
    }

    [Fact]
    public void A_new_scene_wears_the_winter_in_the_frames_of_the_everyday_drawings()
    {
        var everyday = Templates.Get("HomeScene").Instantiate();
        var before = ArtOf(everyday);

        Announce(("winter", "default", 0));
        Assert.True(Sprites.IsInSnow(Sprites.Get("battle/scenes/forest")));
        Assert.False(Sprites.IsInSnow(Sprites.Get("battle/scenes/wild")));
        var winter = Templates.Get("HomeScene").Instantiate();

        var worn = ArtOf(winter);
        Assert.Contains(Sprites.Get($"{Winter}/mid"), worn);
        Assert.Contains(Sprites.Get($"{Winter}/coin_hall_half"), worn);
        Assert.Contains(Sprites.Get("home/scene/sailboat"), worn);
        // The sizes are compared in order, so each winter drawing has to fill exactly the frame of
        // the one it replaces.
        Assert.Equal(before.Select(art => art.Size), worn.Select(art => art.Size));
        Assert.Contains(winter.GetComponentsInChildren<Particles>(), snow => snow.Effect.Art == $"{Winter}/flake" && snow.IsPlaying());
        // The scene that was built before the announcement keeps its drawings; only new ones are
        // dressed.
        Assert.Equal(before, ArtOf(everyday));
        var upgrade = ArtOf(Templates.Get("Fishery_Upgrade").Instantiate());
        Assert.All(new[] { "portrait_sea", "fishery_empty", "growth_flowers" }, art => Assert.Contains(Sprites.Get($"{Winter}/{art}"), upgrade));
    }

    [Fact]
    public void A_season_without_drawings_leaves_the_village_as_it_is()
    {
        var before = ArtOf(Templates.Get("HomeScene").Instantiate());

        Announce(("easter", "default", 0));

        Assert.Equal(before, ArtOf(Templates.Get("HomeScene").Instantiate()));
        Assert.False(Sprites.IsWinter);
    }

    [Fact]
    public void The_first_picture_is_in_snow_in_winter_though_no_season_has_been_announced()
    {
        Assert.Contains(Sprites.Get("home/scene/mid"), ArtOf(Templates.Get("LoadingPicture").Instantiate()));

        // The game starts in early May, and 240 days later it is the end of December. Nothing is
        // announced, so only the clock can bring the snow.
        _served.Leap(TimeSpan.FromDays(240));

        Assert.Contains(Sprites.Get($"{Winter}/mid"), ArtOf(Templates.Get("LoadingPicture").Instantiate()));
    }

    /// <summary>
    /// Hidden pictures count as well, and those without art are dropped by OfType.
    /// </summary>
    private static List<Sprite> ArtOf(GameObject scene) =>
        [.. scene.GetComponentsInChildren<Picture>(includeInactive: true).Select(picture => picture.Art).OfType<Sprite>()];

    private static void Announce(params (string Village, string Care, long Start)[] seasons)
    {
        var events = ApplicationFacade.GetModel<BrimloModel>().BrimloEvents;
        // Clearing first makes a call without seasons mean that none is on. The list is changed in
        // place, so the event below is what tells the game.
        events.Clear();
        events.AddRange(seasons.Select(season => new Schedule().Read<ThruskSkinEventV2>(
            Schedule.Skin, $$"""{"skin": "{{season.Village}}", "nurt": "{{season.Care}}"}""", season.Start, end: 1000 - season.Start)));
        ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated.Invoke();
    }
}
