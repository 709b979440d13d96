/*
 * Checks the top and bottom bar as other screens use them: through events for layouts, locks and
 * tabs, and through the counts and resources behind them. The constructor visits the village, so
 * both bars exist before a test starts. Hold and Visit change a resource or the open tab and
 * notify the bars, and BadgeOf, LookOf and HasBadge read the result from the view tree. Some
 * effects must be there as soon as the event returns, others after a number of stage frames, so a
 * missing or added Run changes what a test proves.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using SkiaSharp;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

/// <summary>What screens can ask of the two bars.</summary>
public sealed class BarTests : IDisposable
{
    private readonly VillageGame _game = new();

    public BarTests() => _game.Visit();

    private static NavigationEventBus Bars => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_layout_shows_its_buttons_and_no_others()
    {
        // The same view is kept through all layouts, so buttons left over from the one before
        // would show up in the next comparison.
        var board = VillageGame.Navigation.Model.GetView<ZazAvadadBottomBar>()!;
        foreach (var (layout, buttons) in new[]
        {
            (ButtonLayout.SimpleCloseLayout, "back"),
            (ButtonLayout.FullContextualLayout, "leave sort face"),
            (ButtonLayout.PathOfGloryLayout, "leave toCurrent toLeaderboard seasonRewards"),
            (ButtonLayout.PathOfGloryButtons, ""),
            (ButtonLayout.TabsLayout, "roster arena home guild shop"),
        })
        {
            Bars.SetBottomBarLayout.Invoke(layout, EnergiesLayout.PvpEnergy | EnergiesLayout.AlphaEnergy, OthersLayout.None);
            // The joined names also fix the order of the buttons. No frame runs in between, so a
            // layout has to apply within the call.
            Assert.Equal(buttons, string.Join(' ', board.GetComponentsInChildren<Button>().Select(button => button.GameObject.Name)));
        }
    }

    [Fact]
    public void Bars_that_are_not_wanted_leave_the_screen_and_come_back()
    {
        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        // Follows in the same frame as the request to show everything, and the later one has to
        // win.
        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.None);
        Bars.SetBottomBarLayout.Invoke(ButtonLayout.None, EnergiesLayout.None, OthersLayout.None);
        _game.Stage.Run(frames: 60);
        Assert.Equal((false, false), (IsOnScreen("coins"), IsOnScreen("home")));

        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.Coins);
        Bars.SetBottomBarLayout.Invoke(ButtonLayout.TabsLayout, EnergiesLayout.None, OthersLayout.None);
        _game.Stage.Run(frames: 60);
        Assert.Equal((true, true), (IsOnScreen("coins"), IsOnScreen("home")));

        // Stage heights count from the middle, so a point is on screen while it is less than half
        // the height away. At a height of 1000 that is from -500 to 500.
        bool IsOnScreen(string name) => Math.Abs(StageSpace.ToStage(_game.Stage.Find<Transform>(name).Position).Y) < StageSpace.Size.Y / 2;
    }

    /// <summary>The last screen still shows it where it was, and two would be seen.</summary>
    [Fact]
    public void While_screens_change_a_bar_goes_at_once_and_stays_when_the_next_one_wants_it_too()
    {
        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        _game.Stage.Run(frames: 60);
        // Taken after 60 frames, when the bar has come to rest, as the height to return to.
        var place = Height();
        // Gives the fade a picture of one pixel in place of a real still of the screen.
        Stage.Current.TakeStill = static () => SKImage.Create(new SKImageInfo(1, 1));
        VillageGame.Navigation.Model.ScreenFade!.Begin(from: new Vector2(0, -StageSpace.Size.Y));

        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.None);
        // One frame has to do here, while the test above gives the bars 60 to leave.
        _game.Stage.Run(frames: 1);
        Assert.True(Height() > StageSpace.Size.Y / 2);

        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        _game.Stage.Run(frames: 1);
        Assert.Equal(place, Height(), 1);

        float Height() => StageSpace.ToStage(_game.Stage.Find<Transform>("coins").Position).Y;
    }

    [Fact]
    public void A_counter_rolls_up_falls_at_once_and_waits_while_it_is_locked()
    {
        Hold(ResourceType.Coin, 1200);
        _game.Stage.Run(frames: 8);
        // The number is still on its way. The range ends at 999 because int.Parse does not accept
        // the comma of "1,200".
        Assert.InRange(int.Parse(_game.Read("coins")), 501, 999);
        _game.Stage.Run(frames: 37);
        Assert.Equal("1,200", _game.Read("coins"));
        Hold(ResourceType.Coin, 7);
        // No frame has run since the change, so a lower amount must show at once.
        Assert.Equal("7", _game.Read("coins"));

        // While the lease is held the counters keep their numbers. Coins stay at 7 although the
        // player has 5, and runes move because their update is forced.
        var lease = Bars.SetTopBarResourcesLocked.Hold();
        Hold(ResourceType.Coin, 5);
        Hold(ResourceType.Rune, 1200);
        Bars.ForceTopBarResourceUpdate.Invoke(ResourceType.Rune);
        _game.Stage.Run(frames: 45);
        // The rune counter reads as several parts, of which the first is the amount.
        Assert.Equal(("7", "1,200"), (_game.Read("coins"), _game.Read("runes").Split(" | ")[0]));

        lease.Dispose();
        // Giving the lease back must bring the counter up to date without another event or frame.
        Assert.Equal("5", _game.Read("coins"));
    }

    [Fact]
    public void A_new_level_shows_only_when_the_gauge_is_full()
    {
        var gauge = _game.Stage.Find<GameObject>("experience").GetComponentsInChildren<Picture>().Single(picture => picture.GameObject.Name == "progress");
        Hold(ResourceType.Xp, PlayerModel.GetXpForLevel(3));
        _game.Stage.Run(frames: 46);
        // The gauge has filled up but the old level still stands beside it. The number changes
        // after this point, and the gauge starts again near empty, as the experience just reaches
        // level 3.
        Assert.Equal(("1", 1f), (_game.Read("experience"), gauge.FillAmount));
        _game.Stage.Run(frames: 30);
        Assert.Equal("3", _game.Read("experience"));
        Assert.InRange(gauge.FillAmount, 0, 0.05f);
    }

    [Fact]
    public void Badges_count_red_before_green_but_wear_it_only_once_the_arena_is_open_and_the_roster_keeps_quiet_at_first()
    {
        Assert.Equal("Village | 2", _game.Read("home"));
        var counts = ApplicationFacade.GetModel<NotificationModel>();
        counts.Clear();
        counts.MailRedBadgeCount = 0;
        counts.BuildingsRedBadgeCount = 12;
        counts.ChatRedBadgeCount = 10;
        // Opens the shop, so that neither of the two tabs read below is the current one.
        Visit(Tabs.MarketTab);
        // The limit differs by tab: 12 is written out for the village, while 10 becomes "9+" for
        // the guild.
        Assert.Equal(["Village | 12", "Guild | 9+"], new[] { "home", "guild" }.Select(_game.Read));
        Assert.Equal("ui/dot_quiet", LookOf("home"));
        Hold(ResourceType.Xp, PlayerModel.GetXpForLevel(20));
        // Hold tells the bars about the resource, but the look of the badges is checked after
        // their own event.
        ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
        Assert.Equal("ui/dot_red", LookOf("home"));

        counts.RosterTabRedBadgeCount = 3;
        ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
        // Three are counted for the roster, yet its label stays without a number.
        Assert.Equal("Dragons", _game.Read("roster"));
    }

    [Fact]
    public void A_look_settles_what_is_only_new_leaves_a_quiet_count_for_the_rest_and_what_comes_later_is_counted_alone()
    {
        var counts = ApplicationFacade.GetModel<NotificationModel>();
        counts.Clear();
        (counts.MailRedBadgeCount, counts.ArenaDuelBadgeCount, counts.ArenaLogBadgeCount) = (0, 1, 4);
        (counts.WorldAlphaRedBadgeCount, counts.WorldAlphaNews) = (1, "to fight");
        Hold(ResourceType.Xp, PlayerModel.GetXpForLevel(20));
        Visit(Tabs.ArenaTab);
        Visit(Tabs.GuildTab);
        Visit(Tabs.HomeTab);
        // After the visits the arena has lost its number though its counts still stand, while the
        // guild keeps a quiet 1 for what is left to do.
        Assert.Equal(("Arena", "Guild | 1", "ui/dot_quiet"), (_game.Read("arena"), _game.Read("guild"), LookOf("guild")));

        (counts.ArenaDuelBadgeCount, counts.ArenaSeasonBadgeCount) = (0, 1);
        // The count stays at 1 and just the word changes, which must still pass as news. In the
        // arena a season entry replaces the duel, so a comparison of sums would miss that one too.
        counts.WorldAlphaNews = "to claim";
        ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
        // Both have news, but the arena calls first. The guild stays quiet until the arena has
        // been visited.
        Assert.Equal(("ui/dot_red", "ui/dot_quiet"), (LookOf("arena"), LookOf("guild")));
        Visit(Tabs.ArenaTab);
        Visit(Tabs.HomeTab);
        Assert.Equal(("ui/dot_quiet", "ui/dot_red"), (LookOf("arena"), LookOf("guild")));
    }

    [Fact]
    public void One_place_calls_at_a_time_and_the_next_when_the_player_has_been_there()
    {
        var counts = ApplicationFacade.GetModel<NotificationModel>();
        counts.Clear();
        (counts.MailRedBadgeCount, counts.QuestsRedBadgeCount, counts.ChatRedBadgeCount, counts.ArenaDuelBadgeCount) = (2, 6, 3, 1);
        ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
        // Home has mail and quests waiting, so the other two show no badge despite their counts.
        Assert.Equal((false, false), (HasBadge("guild"), HasBadge("arena")));

        // With nothing left at home the call passes to the arena, and the guild still has to wait
        // behind it.
        counts.MailRedBadgeCount = counts.QuestsRedBadgeCount = 0;
        ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
        Assert.Equal(("Arena | 1", false), (_game.Read("arena"), HasBadge("guild")));
    }

    [Fact]
    public void Tabs_look_closed_while_they_lead_nowhere_and_none_opens_for_the_draw_of_the_first_lesson()
    {
        var lesson = new TutorialState { TutorialId = TutorialsModel.BasicTutorialId, OverallState = TutorialOverallState.Started };
        ApplicationFacade.GetModel<TutorialsModel>().UpdateTutorialStates([lesson]);
        ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
        // During the lesson the open tab alone looks unlocked. After the switch to the shop, home
        // gets a lock as well.
        Assert.Equal(["roster", "arena", "guild", "shop"], Locked());

        Bars.ForceBottomBarTab.Invoke(Tabs.MarketTab, EnergiesLayout.None, OthersLayout.None, false);
        Assert.Equal(["roster", "arena", "home", "guild"], Locked());

        // Changes the object that was given to the model above and then raises the event, without
        // passing in the states again.
        lesson.OverallState = TutorialOverallState.Done;
        ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialSequenceComplete.Invoke();
        // The end of the lesson frees the roster, home and the shop. Arena and guild open with the
        // experience for level 20 below.
        Assert.Equal(["arena", "guild"], Locked());

        Hold(ResourceType.Xp, PlayerModel.GetXpForLevel(20));
        ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
        Assert.Empty(Locked());

        // A tab counts as locked when a picture named "lock" is found in it. Names come in the
        // order of the bar, which the comparisons rely on.
        static IEnumerable<string> Locked() => VillageGame.Navigation.Model.GetView<ZazAvadadBottomBar>()!.GetComponentsInChildren<BottomBarTab>()
            .Where(tab => tab.GetComponentsInChildren<Picture>().Exists(picture => picture.GameObject.Name == "lock")).Select(tab => tab.GameObject.Name);
    }

    [Fact]
    public void The_energy_tells_of_its_next_point_only_when_there_is_too_little_for_a_battle()
    {
        // Sets the stamp to the present of the stage clock, in Unix milliseconds, so the waiting
        // time is reckoned from the clock that the test moves.
        VillageGame.Player.GetEnergyData(ResourceType.PuzzleEnergy).Timestamp = _game.Stage.Clock.GetUtcNow().ToUnixTimeMilliseconds();
        Hold(ResourceType.PuzzleEnergy, 29);
        _game.Stage.Run(frames: 70);
        // A countdown behind the amount would make this fail, as the text has to end with it.
        Assert.EndsWith("29/30", _game.Read("battleEnergy"));
        Hold(ResourceType.PuzzleEnergy, 0);
        _game.Stage.Run(frames: 70);
        // At 0 a time follows, in minutes or seconds, such as "5m".
        Assert.Matches(@"0/30 \| \d+[ms]", _game.Read("battleEnergy"));

        var plays = false;
        ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Connect(() => plays = true);
        _game.Stage.Hands.MoveTo(StageSpace.ToStage(_game.Stage.Find<Transform>("battleEnergy").Position));
        _game.Stage.Hands.PressButton();
        // Press and release are kept apart by a run of the stage, so that the tap is seen as two
        // steps.
        _game.Stage.Run();
        _game.Stage.Hands.ReleaseButton();
        _game.Stage.Run();
        Assert.True(plays);
    }

    /// <summary>
    /// The texts stop where the remaining time begins, so the running clock does not matter. Below
    /// the limit of 30 two sources are offered, at or above it none, and 38 is worded differently
    /// because it exceeds what refills.
    /// </summary>
    [Theory]
    [InlineData(0, "0 of 30, next battle in ", 2)]
    [InlineData(29, "29 of 30, +1 in ", 2)]
    [InlineData(30, "30 of 30", 0)]
    [InlineData(38, "38 (refills up to 30)", 0)]
    public void An_energy_says_when_it_comes_back_and_only_while_it_is_not_full_where_there_is_more(int amount, string text, int places)
    {
        Hold(ResourceType.PuzzleEnergy, amount);
        ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(ResourceType.PuzzleEnergy, true);
        _game.Stage.Run();

        var tooltip = _game.Read(nameof(ResourcePreviewPanel));
        Assert.Contains("1 grows back every 5m.", tooltip, StringComparison.Ordinal);
        Assert.Contains("You have " + text, tooltip, StringComparison.Ordinal);
        Assert.Equal(places, VillageGame.Navigation.Model.TooltipView!.GetComponentsInChildren<SourceChip>().Count);
    }

    private static void Visit(Tabs tab) => Bars.ForceBottomBarTab.Invoke(tab, EnergiesLayout.None, OthersLayout.None, false);

    private static bool HasBadge(string tab) => BadgeOf(tab).GameObject.Active;

    /// <summary>
    /// Single throws if the badge has no picture named "dot" or more than one, so a changed badge
    /// layout fails here first.
    /// </summary>
    private static string LookOf(string tab) => BadgeOf(tab).GetComponentsInChildren<Picture>().Single(static part => part.GameObject.Name == "dot").Art!.Name;

    private static CountBadge BadgeOf(string tab) =>
        VillageGame.Navigation.Model.GetView<ZazAvadadBottomBar>()!.GetComponentsInChildren<BottomBarTab>().Single(each => each.GameObject.Name == tab).Badge;

    /// <summary>
    /// Sets the amount itself and does not add to it: 1200 followed by 7 leaves 7. The event is
    /// needed for the bars to take notice.
    /// </summary>
    private void Hold(ResourceType type, int amount)
    {
        VillageGame.Player.SetResource(new ResourceData { Type = type, Amount = amount });
        Bars.TopBarUpdate.Invoke(false);
    }
}
