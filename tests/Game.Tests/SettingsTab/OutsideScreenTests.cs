/*
 * Tests what happens where a phone would take over from the game: web pages, rewarded films,
 * support, the question for a rating and achievements. Each test has its own Tourist with a
 * beginner's account, who arrives in the constructor and is disposed of afterwards. The tests act
 * partly through taps and partly through the game's managers, pools and signals, then let time
 * pass before they look at the screen, the models or the files. Steps that a test repeats are
 * local functions at its end.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.SettingsTab;

/// <summary>What stands in for the services of a phone.</summary>
public sealed class OutsideScreenTests : IDisposable
{
    private readonly Tourist _tourist = new("beginner");
    /// <summary>
    /// The opener is static and would outlive the test, so the one in place before is kept here and
    /// put back in Dispose.
    /// </summary>
    private readonly Action<Uri> _opener = WebAddress.Opener;

    public OutsideScreenTests() => _tourist.Arrive();

    public void Dispose()
    {
        WebAddress.Opener = _opener;
        _tourist.Dispose();
    }

    [Fact]
    public void Own_pages_are_read_in_the_game_and_other_addresses_go_to_the_browser_if_they_are_pages()
    {
        var (opened, closings) = (new List<Uri>(), 0);
        // Addresses meant for the browser are collected in the list and no browser starts. In the
        // end it holds the https address alone: the page of the game and the file address never
        // get there.
        WebAddress.Opener = opened.Add;
        var bar = Tourist.Screen.GetView<ZazAvadadTopBar>()!;
        // Set to a known layout, to see that it is in place again after two pages have been opened
        // and closed.
        bar.SetLayout(ZazAvadadTopBar.Layout.Medals);
        // Only this call of five passes a close action. The popups come from a pool, so the final
        // count of 1 shows that the action ran once and was not run again by later uses.
        Show("cdn/pages/terms_en.html", "Terms of use", () => closings++);
        Show("cdn/pages/terms_en.html", "be kind to the dragons", leave: TapBeside);
        Assert.Equal(ZazAvadadTopBar.Layout.Medals, bar.CurrentLayout);

        Show("cdn/pages/none.html", "could not be opened");
        Show("https://example.org/a", "opened in your browser");
        Show("file:///etc/passwd", "could not be opened");
        Assert.Equal([new Uri("https://example.org/a")], opened);
        Assert.Equal(1, closings);

        // All that somebody who is banned can still do.
        ApplicationFacade.GetResource<ErrorPopupPool>().Get().Show(ErrorType.LoginPermanentBan);
        _tourist.Settle();
        _tourist.Tap("guidelines");
        _tourist.Until(() => Tourist.Screen.WebViewView != null);

        // Takes the place of Back in the second call of Show: a tap beside the page has to close
        // it too.
        void TapBeside()
        {
            _tourist.Pass(0.8f);
            _tourist.TapAt(new(0, 1000));
            _tourist.Settle();
        }

        // Waits until the expected text is on the screen, leaves by the given way or else by Back,
        // and checks that the page is gone. Adding a null close action changes nothing.
        void Show(string url, string expected, Action? onClose = null, Action? leave = null)
        {
            var popup = ApplicationFacade.GetResource<WebViewPopupPool>().Get();
            popup.CloseAction += onClose;
            popup.Show(url);
            _tourist.Until(() => _tourist.Read().Contains(expected));
            (leave ?? _tourist.Back)();
            Assert.Null(Tourist.Screen.WebViewView);
        }
    }

    [Fact]
    public void A_film_earns_its_token_only_when_it_is_watched_to_the_end()
    {
        AvailabilityConfig.Config!.FeatureAvailability![Feature.RewardVideo] = true;
        var videos = ApplicationFacade.GetManager<RewardVideoManager>();
        videos.WatchVideoForPlacement(PlacementCategory.HomeView);
        _tourist.Pass(2);
        // Of the 9 seconds before the film is closed, 7 are spent in a pause and only 2 watching.
        // The placement must then be ready again and the music back on.
        Stage.Current.ChangePause(true);
        _tourist.Pass(7);
        Stage.Current.ChangePause(false);
        _tourist.Tap("closeVideo");
        _tourist.Settle();
        Assert.Equal(RewardVideoPlacementState.ReadyToWatch, ApplicationFacade.GetModel<RewardVideoModel>().GetStateForPlacement(PlacementCategory.HomeView));
        Assert.True(ApplicationFacade.GetManager<GlobalMusicManager>().MusicEnabled);

        videos.WatchVideoForPlacement(PlacementCategory.HomeView);
        _tourist.Until(() => Tourist.Screen.OutsideScreen == null);
        _tourist.Settle();
        // A single check for both films: 1 means that the one watched to its end paid and the one
        // broken off did not.
        Assert.Equal(1, Tourist.Player.GetResourceAmount(ResourceType.VideoRwdHomeView));
    }

    [Fact]
    public void The_support_answers_later_and_sees_the_account_only_with_leave()
    {
        var support = ApplicationFacade.GetModel<HelpshiftModel>();
        Write("Hello");
        Assert.DoesNotContain("Hardcash_Runes", ReadFile());
        // Write has left the support by now, so the reply arrives while it is closed and counts as
        // a notice.
        _tourist.Until(() => support.SupportNotifCount == 1);

        GameSettings.Settings.SupportPrivacy = true;
        Write("And again");
        // Opening the support for the second message has cleared the notice, and this is checked
        // before time is given for another reply.
        Assert.Equal(0, support.SupportNotifCount);
        Assert.Contains("Hardcash_Runes", ReadFile());

        _tourist.Restart(TimeSpan.FromMinutes(1));
        TestGame.Application.OpenSupportDeleteAccount.Invoke();
        _tourist.Settle();
        // The pattern fixes the order of the whole conversation, which has to outlast the restart.
        Assert.Matches("Hello .* Automatic reply .* And again .* Automatic reply .* Please delete my account 1 ", _tourist.Read());

        void Write(string text)
        {
            TestGame.Application.OpenSupport.Invoke();
            _tourist.Settle();
            _tourist.Tap("draft");
            _tourist.Type(text);
            _tourist.Settle();
            _tourist.Tap("send");
            _tourist.Back();
        }

        // Single throws unless exactly one such file lies anywhere below the data folder.
        static string ReadFile() => File.ReadAllText(Directory.GetFiles(Device.PersistentDataPath, "Support.1.json", SearchOption.AllDirectories).Single());
    }

    [Fact]
    public void A_rating_is_asked_for_after_a_pleasure_seldom_and_never_after_a_yes()
    {
        Assert.False(IsAsked(), "The account is too young.");

        _tourist.Restart(TimeSpan.FromDays(4));
        Assert.True(IsAsked());
        _tourist.Back();
        Assert.False(IsAsked(), "The last question is too recent.");

        _tourist.Restart(TimeSpan.FromDays(91));
        var wentOn = 0;
        ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp = true;
        // The promise may go on only when the rating question that follows the level-up is
        // answered too: the count is 0 while that question is open and 1 afterwards.
        PlayerLevelUpPopupHandler.ShowPopup(new(2), fromBattle: false).Then(() => wentOn++);
        _tourist.WaitForPopup<PlayerLevelUpPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitForPopup<RateAppPopupHandler>();
        Assert.Equal(0, wentOn);
        _tourist.Tap("button");
        _tourist.Until(() => Tourist.Screen.CurrentPopup == null);
        _tourist.Settle();
        Assert.Equal(1, wentOn);

        _tourist.Restart(TimeSpan.FromDays(400));
        Assert.False(IsAsked(), "The game is rated.");

        // TryRateGame calls back when there is nothing left to wait for, so a callback still
        // missing after Settle means that the question is open. The caller then has to close it.
        // The wish to ask is set anew each time, so that only the age of the account, the last
        // question or a given rating can prevent it.
        bool IsAsked()
        {
            var isOver = false;
            ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp = true;
            TestGame.Application.TryRateGame.Invoke(() => isOver = true);
            _tourist.Settle();
            return !isOver;
        }
    }

    [Fact]
    public void Progress_in_an_achievement_adds_up_also_over_restarts()
    {
        // 5 before the restart and 3 after it must make 8; progress that was not kept would leave
        // 3.
        Increment(5);
        _tourist.Restart();
        Increment(3);

        Assert.Equal(8, ApplicationFacade.GetModel<AchievementsModel>().GetAchievement(AchievementType.TestAchievementTypeB)?.Progress);

        void Increment(int amount)
        {
            ApplicationFacade.GetEventBus<AchievementsEventBus>().IncrementAchievement.Invoke(AchievementType.TestAchievementTypeB, amount);
            _tourist.Settle();
        }
    }
}
