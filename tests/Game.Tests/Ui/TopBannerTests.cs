/*
 * Drives the queue of top banners through a navigation built for tests and checks when a banner
 * appears, ends or comes back. A test enqueues banners, which stay hidden until
 * DoShowAllTopBanners is called, and then runs stage frames to let time pass. The two handlers at
 * the end set their own duration in OnShow, so the frame counts in the tests have to fit those
 * seconds.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Game.Tests.Ui;

public sealed class TopBannerTests : IDisposable
{
    private readonly TestNavigation _game = new(
        (nameof(TestBannerView), "<template name=\"TestBannerView\"><component type=\"TestBannerView\"/></template>"),
        (nameof(ATestView), "<template name=\"ATestView\"><component type=\"ATestView\"/></template>"));

    private KelvarNavigationManager Navigation => _game.Manager;

    /// <summary>
    /// Joins the names of all banners found under the root, so two at once would read "A, C" and
    /// fail a check for a single name.
    /// </summary>
    private string Shown => string.Join(", ", Navigation.Model.TopBannerRoot!.GameObject.GetComponentsInChildren<TestBannerView>()
        .Select(banner => ((TestBannerHandler)banner.CurrentHandler!).Name));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Banners_are_shown_one_after_the_other_each_for_its_time()
    {
        var handlers = new[] { "A", "B", "C" }.Select(Enqueue).ToList();
        _game.Stage.Run(frames: 5);
        Assert.Equal("", Shown);

        Navigation.DoShowAllTopBanners();
        // A second call while the first is at work must neither put a banner beside A nor show one
        // twice.
        Navigation.DoShowAllTopBanners();
        // B is closed while it still waits, so C follows A and B's OnShow does not run. Closing it
        // again must change nothing.
        handlers[1].Close();
        handlers[1].Close();
        _game.Stage.Run(frames: 30);
        Assert.Equal("A", Shown);

        _game.Stage.Run(frames: 60);
        Assert.Equal("C", Shown);

        _game.Stage.Run(frames: 90);
        Assert.Equal(("", 0), (Shown, Navigation.Model.TopBannerQueue.Count));
        Assert.Equal([1, 0, 1], handlers.Select(handler => handler.TimesShown));
    }

    [Theory]
    [InlineData(70, true)]
    [InlineData(-90, false)]
    public void A_banner_is_swiped_away_by_a_long_drag_only(float way, bool stays)
    {
        Navigation.EnqueueTopBanner<TestNoticeHandler>(out var handler);
        _game.Settle();
        Navigation.DoShowAllTopBanners();
        _game.Stage.Run(frames: 40);
        Assert.Equal("Quest finished", _game.Stage.Find<Label>("title").Text);

        _game.Stage.Drag("panel", new(way, 0));
        _game.Stage.Run(frames: 40);
        Assert.Equal(stays, handler.TopBannerView.Notification.GameObject.ActiveInHierarchy);
        // A banner on show still counts as queued, hence 1 after the drag that leaves it and 0
        // after the swipe.
        Assert.Equal(stays ? 1 : 0, Navigation.Model.TopBannerQueue.Count);

        _game.Stage.Run(seconds: 5);
        _game.Stage.Run(frames: 60);
        Assert.Empty(Navigation.Model.TopBannerQueue);
    }

    /// <summary>
    /// The notice lasts five seconds. A popup after 30 frames cuts it off early enough for a second
    /// showing; after 150 frames it is not shown again.
    /// </summary>
    [Theory]
    [InlineData(30, true)]
    [InlineData(150, false)]
    public void A_banner_that_had_to_make_way_comes_again_only_when_nobody_can_have_read_it(int frames, bool comesAgain)
    {
        _game.Finish(Navigation.GoToView<ATestView>());
        Navigation.EnqueueTopBanner<TestNoticeHandler>(out var handler);
        _game.Settle();
        Navigation.DoShowAllTopBanners();
        _game.Stage.Run(frames);
        // Keeps the object itself, as the checks below ask whether this same banner is active
        // again.
        var banner = handler.TopBannerView.GameObject;
        Assert.True(banner.Active);

        Navigation.ShowPopup<TestPopupHandler>(out var popup);
        _game.Settle();
        _game.Stage.Run(frames: 20);
        Assert.False(banner.Active);

        popup.Close();
        _game.Settle();
        Navigation.DoShowAllTopBanners();
        _game.Settle();
        Assert.Equal(comesAgain, banner.Active);
    }

    private TestBannerHandler Enqueue(string name)
    {
        Navigation.EnqueueTopBanner<TestBannerHandler>(out var handler);
        handler.Name = name;
        return handler;
    }
}

public sealed class TestBannerView : TopBannerViewBase;

/// <summary>A banner that stays for a second.</summary>
public sealed class TestBannerHandler : TopBannerHandlerBase<TestBannerView>
{
    public string Name { get; set; } = "";

    public int TimesShown { get; private set; }

    public override void OnShow()
    {
        TimesShown++;
        _durationSeconds = 1;
        base.OnShow();
    }
}

public sealed class TestNoticeHandler : TopBannerHandlerBase<GenericTopBannerView>
{
    public override void OnShow()
    {
        // Text and duration are in place before base.OnShow runs.
        TopBannerView.Notification.OnShow("Quest finished", "Your dragons are back with 300 fish.");
        _durationSeconds = 5;
        base.OnShow();
    }
}
