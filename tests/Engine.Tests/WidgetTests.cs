/*
 * Drives buttons, toggles, sliders, scroll views, pages and a virtual canvas with a simulated
 * pointer, wheel and keyboard, and checks what their listeners hear and where their content ends
 * up. A test hands markup to Open, which puts it on the stage and returns the component, then acts
 * through the stage or through Do, runs frames and asserts. Listeners write words into _log, so
 * one comparison covers which events came and in what order. Time passes in the frames that a test
 * asks for, so an effect that takes time needs a Run before it can be read. Pointer positions
 * count from the middle of the widget under test.
 */
using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine.Tests;

public sealed class WidgetTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no stage and no log is carried
    /// over from one test to the next.
    /// </summary>
    private readonly TestStage _test = new();
    private readonly List<string> _log = [];

    public void Dispose() => _test.Dispose();

    [Fact]
    public void A_tap_clicks_and_a_long_press_holds_instead()
    {
        var button = Open<Button>("<button id='it' size='200 100'><patch size='200 100'/></button>");
        button.Click.AddListener(() => _log.Add("click"));
        button.HoldEnter.AddListener(() => _log.Add("held"));
        button.HoldExit.AddListener(() => _log.Add("let go"));

        _test.Tap("it");
        Assert.Equal(["click"], _log);

        // 0.3 seconds is long enough to count as a hold. The log still has its one click
        // afterwards, so letting go of a held button must not click as well.
        _test.Press("it", seconds: 0.3f);
        Assert.Equal(["click", "held", "let go"], _log);
    }

    [Fact]
    public void Throttled_and_disabled_buttons_drop_clicks()
    {
        var button = Open<Button>("<button id='it' size='200 100' Throttle='1'><patch size='200 100'/></button>");
        button.Click.AddListener(() => _log.Add("click"));

        // Both taps fall within the second that Throttle='1' blocks, so the second one is dropped.
        _test.Tap("it");
        _test.Tap("it");
        Assert.Single(_log);

        _test.Run(seconds: 1);
        _test.Tap("it");
        Assert.Equal(2, _log.Count);

        button.Interactable = false;
        // Waiting out the throttle leaves Interactable as the one reason for the next tap to be
        // dropped.
        _test.Run(seconds: 1);
        _test.Tap("it");
        Assert.Equal(2, _log.Count);
    }

    [Fact]
    public void A_toggle_reports_only_changes_and_shows_its_mark()
    {
        var toggle = Open<Toggle>("<toggle id='it' Mark='#mark'><patch size='100 100'/><object id='mark'/></toggle>");
        toggle.Changed.AddListener(isOn => _log.Add($"{isOn}"));
        // The ternary turns an active mark into a string, so this fails if a toggle that is off
        // already shows its mark.
        Assert.Null(toggle.GetComponentInChildren<Transform>()!.Find("mark")!.GameObject.ActiveInHierarchy ? "seen" : null);

        // The tap turns it on and reports True. Setting true again is no change, SetSilently turns
        // it off without a report, and the last line is a change once more: two reports from four
        // steps.
        _test.Tap("it");
        toggle.IsOn = true;
        toggle.SetSilently(false);
        toggle.IsOn = true;

        Assert.Equal(["True", "True"], _log);
        Assert.True(toggle.Mark!.ActiveInHierarchy);
    }

    [Fact]
    public void A_slider_follows_the_finger_within_its_ends()
    {
        var slider = Open<Slider>("""
            <slider id='it' size='200 40' MaxValue='10' WholeNumbers='true' Fill='#bar'>
              <patch id='bar' fill='0'/><touch fill='0'/>
            </slider>
            """);

        // The drag starts in the middle of the slider, so the finger ends at (100 + 42) / 200 of
        // 10, which is 7.1 and becomes 7 through WholeNumbers. The bar follows the rounded value,
        // 0.7 * 200 = 140, and not the finger at 142.
        _test.Drag("it", new Vector2(42, 0));
        Assert.Equal(7, slider.Value);
        Assert.Equal(140, slider.Fill!.Size.X, 3);

        // 500 lies far beyond the right end, and the value stops at MaxValue. The setter below
        // keeps the same limit for a value that comes from code.
        _test.Drag("it", new Vector2(500, 0));
        Assert.Equal(10, slider.Value);

        slider.Value = 99;
        Assert.Equal(10, slider.Value);
    }

    [Fact]
    public void Content_with_a_scale_of_its_own_ends_where_it_is_seen_to_end()
    {
        var scroll = Open<ScrollView>("<scroll id='it' size='200 300'><column anchor='top' scale='0.5 0.5'><patch size='200 900'/></column></scroll>");

        scroll.VerticalNormalizedPosition = 1;
        Assert.Equal(0, scroll.Content.AnchoredPosition.Y, 0.01f);

        // At half scale the 900 high column is seen as 450, so 450 - 300 = 150 is all there is to
        // scroll. Reckoning with the unscaled height would give 600 and push the content out of
        // sight.
        scroll.VerticalNormalizedPosition = 0;
        Assert.Equal(150, scroll.Content.AnchoredPosition.Y, 0.01f);
    }

    /// <summary>
    /// The window is 600 high. Content of 100 hides nothing and gets no fade; content of 900 hides
    /// 300 below and fades over 48 there. The list stands at its top, so the upper fade is 0 in
    /// both rows.
    /// </summary>
    [Theory]
    [InlineData(100, 0)]
    [InlineData(900, 48)]
    public void A_list_fades_only_where_more_of_it_is_hidden(int height, float below)
    {
        var scroll = Open<ScrollView>($"<scroll id='it' size='600 600'><object anchor='top' size='600 {height}'/></scroll>");
        _test.Run(frames: 5);
        Assert.Equal((0, below), scroll.Viewport.GetComponent<Clip>()!.Fade);
    }

    [Fact]
    public void A_scroll_view_moves_its_content_and_takes_the_press_from_a_button()
    {
        var scroll = Open<ScrollView>("""
            <scroll id='it' size='200 300' Inertia='false'>
              <column anchor='top'><button id='row' size='200 300'><patch size='200 300'/></button><patch size='200 600'/></column>
            </scroll>
            """);
        _test.Find<Button>("row").Click.AddListener(() => _log.Add("click"));
        Assert.Equal(1, scroll.VerticalNormalizedPosition);

        // The content is 300 + 600 = 900 high in a window of 300, which leaves 600 to scroll. The
        // finger goes down on the button, but its travel makes this a scroll: there is no click,
        // and the position is 1 - 150 / 600 = 0.75.
        _test.Drag("it", new Vector2(0, 150));
        Assert.Empty(_log);
        Assert.Equal(0.75f, scroll.VerticalNormalizedPosition, 0.001f);

        scroll.VerticalNormalizedPosition = 0;
        Assert.Equal(600, scroll.Content.AnchoredPosition.Y, 0.1f);

        // From the end at 600 a full 200 would reach 800. The range demands that the content
        // follows by less once it is past its end, and the frames after the release must bring it
        // back, even without inertia.
        _test.Drag("it", new Vector2(0, 200));
        Assert.InRange(scroll.Content.AnchoredPosition.Y, 650, 700);
        _test.Run(frames: 90);
        Assert.Equal(600, scroll.Content.AnchoredPosition.Y, 0.1f);

        scroll.Inertia = true;
        // The drag alone would leave the content at 500. With inertia it has to coast on, to 450
        // or less, and may not be found beyond its top at 0.
        _test.Drag("it", new Vector2(0, -100));
        _test.Run(frames: 60);
        Assert.InRange(scroll.Content.AnchoredPosition.Y, 0, 450);
    }

    [Fact]
    public void A_list_that_is_thrown_at_its_end_swings_over_it_and_comes_back()
    {
        var scroll = Open<ScrollView>("<scroll id='it' size='200 300'><column anchor='top'><patch size='200 900'/></column></scroll>");
        // 0.2 leaves the content 0.8 * 600 = 480 down. The drag adds 100 and ends at 580, short of
        // the end, so it is the speed of the throw that carries it over 600.
        scroll.VerticalNormalizedPosition = 0.2f;
        _test.Drag("it", new Vector2(0, 100), steps: 3);

        var places = new List<float>();
        for (var frame = 0; frame < 60; frame++)
        {
            _test.Run();
            places.Add(scroll.Content.AnchoredPosition.Y);
        }

        Assert.InRange(places.Max(), 620, 750);
        // Skip begins at the highest point, so this looks at the way back, which may not dip below
        // 600 except for rounding. A spring that swings to the other side would fail here although
        // it came to rest in the right place.
        Assert.True(places.Skip(places.IndexOf(places.Max())).Min() >= 599.9f);
        Assert.Equal(600, places[^1], 0.1f);
    }

    [Fact]
    public void A_turn_of_the_wheel_is_seen_to_move_the_list_and_ends_where_the_game_puts_it()
    {
        var scroll = Open<ScrollView>("<scroll id='it' size='200 300'><column anchor='top'><patch size='200 900'/></column></scroll>");
        _test.Hands.MoveTo(Vector2.Zero);

        Do("wheel down");
        _test.Run(frames: 2);
        // One notch moves a list by 120 in all. Two frames later it must be on its way, neither
        // still at rest nor already there.
        Assert.InRange(scroll.Content.AnchoredPosition.Y, 20, 110);

        // This is set while the wheel's movement is still under way. 0.5 * 600 = 300 must hold 30
        // frames later, so the rest of that movement has to be dropped.
        scroll.VerticalNormalizedPosition = 0.5f;
        _test.Run(frames: 30);
        Assert.Equal(300, scroll.Content.AnchoredPosition.Y, 0.1f);
    }

    [Fact]
    public void A_button_rises_while_the_finger_is_beside_it()
    {
        var button = Open<Button>("<button id='it' size='200 100'><patch size='200 100'/></button>");
        _test.Hands.MoveTo(Vector2.Zero);
        _test.Hands.PressButton();
        var states = new List<WidgetState>();
        // The button reaches 100 to either side, so 300 is off it and 20 is on it again, with the
        // pointer held down throughout. A frame runs after each move, before State is read.
        foreach (var x in new[] { 0, 300, 20 })
        {
            _test.Hands.MoveTo(new Vector2(x, 0));
            _test.Run();
            states.Add(button.State);
        }

        _test.Hands.ReleaseButton();
        Assert.Equal([WidgetState.Pressed, WidgetState.Normal, WidgetState.Pressed], states);
    }

    [Fact]
    public void A_button_gives_under_the_finger_and_springs_back_to_what_it_was()
    {
        var button = Open<Button>("<button size='200 100'><patch size='200 100'/></button>");
        button.PressedArt = Sprite.FromPicture("down", SKImage.Create(new SKImageInfo(2, 2)));
        PressIt();
        Assert.True(button.Transform.Squash.Y < 0.95f);

        _test.Hands.ReleaseButton();
        // The spring has to go past full size and then settle. The last value alone couldn't show
        // that, so the greatest height is kept over all the frames.
        var tallest = 0f;
        for (var frame = 0; frame < 40; frame++)
        {
            _test.Run();
            tallest = Math.Max(tallest, button.Transform.Squash.Y);
        }

        Assert.True(tallest > 1);
        Assert.Equal(Vector2.One, button.Transform.Squash);

        // One whose screen goes while it is held, or while it is still on its way down.
        foreach (var frames in new[] { 10, 1 })
        {
            PressIt(frames);
            button.GameObject.Active = false;
            // The release comes while the button is inactive. Shown again, it must reach exactly
            // full size, with nothing left of the press.
            _test.Hands.ReleaseButton();
            _test.Run();
            button.GameObject.Active = true;
            _test.Run(frames: 10);
            Assert.Equal(Vector2.One, button.Transform.Squash);
        }

        void PressIt(int frames = 10)
        {
            // The pointer is brought over the button a frame ahead, so that the frames asked for
            // count from the press.
            _test.Hands.MoveTo(default);
            _test.Run();
            _test.Hands.PressButton();
            _test.Run(frames);
        }
    }

    /// <summary>What is drawn gets smaller under the finger, which hasn't moved.</summary>
    [Theory]
    [InlineData(49)]
    [InlineData(-49)]
    public void A_button_that_gives_is_clicked_at_its_very_edge_as_well(float height)
    {
        var button = Open<Button>("<button size='200 100'/>");
        button.PressedArt = Sprite.FromPicture("down", SKImage.Create(new SKImageInfo(2, 2)));
        button.Click.AddListener(() => _log.Add("click"));
        // The half height is 50, so the pointer is one unit inside the edge. Squashed to less than
        // 0.95 around its middle, the button is drawn to less than 47.5, which leaves the finger
        // beside the picture; the click must count all the same.
        _test.Hands.MoveTo(new Vector2(0, height));
        _test.Hands.PressButton();
        _test.Run(frames: 6);
        Assert.True(button.Transform.Squash.Y < 0.95f);

        _test.Hands.ReleaseButton();
        _test.Run();
        Assert.Equal(["click"], _log);
    }

    [Fact]
    public void Pages_leave_upright_drags_to_the_list_around_them_and_snap_to_their_children()
    {
        Open<ScrollView>("""
            <scroll id='list' size='200 300'>
              <column anchor='top'>
                <pages id='pages' size='200 200'><row anchor='left'><patch size='200 200'/><patch size='200 200'/><patch size='200 200'/></row></pages>
                <patch size='200 600'/>
              </column>
            </scroll>
            """);
        var pages = _test.Find<PageView>("pages");
        pages.PageChanged.AddListener(page => _log.Add($"{page}"));

        // The finger goes down on the pages but moves straight up, so the list around them has to
        // take the drag. The list has 800 - 300 = 500 to scroll, of which 100 brings it to 0.8 or
        // lower, while the pages stay at 0.
        _test.Drag("pages", new Vector2(0, 100));
        _test.Run(frames: 30);
        Assert.True(_test.Find<ScrollView>("list").VerticalNormalizedPosition < 0.9f);
        Assert.Equal(0, pages.HorizontalNormalizedPosition);

        _test.Find<ScrollView>("list").VerticalNormalizedPosition = 1;
        // A sideways drag belongs to the pages. Three of 200 in a window of 200 leave 400 to
        // scroll, so page 1 stands at 200 / 400 = 0.5.
        _test.Drag("pages", new Vector2(-100, 0));
        _test.Run(frames: 30);
        Assert.Equal(["1"], _log);
        Assert.Equal(0.5f, pages.HorizontalNormalizedPosition, 0.001f);

        pages.GameObject.Active = false;
        // No frame runs between this and the check, so an inactive view must go straight to its
        // page instead of gliding there.
        pages.SnapToIndex(2);
        Assert.Equal(1, pages.HorizontalNormalizedPosition);
    }

    /// <summary>
    /// The third value is the distance from the start of the content, or for the slider its value
    /// times 200, beginning at 100. A notch or an arrow key moves a list by 120 and PageDown by
    /// 270, nine tenths of its window; pages go by whole pages of 200. The fourth value counts for
    /// pages in a list, where an upright wheel or key passes the pages by and moves the list.
    /// </summary>
    [Theory]
    [InlineData("list", "wheel down", 120)]
    [InlineData("list", "wheel right", 0)]
    [InlineData("list", "Down", 120)]
    [InlineData("list", "PageDown", 270)]
    [InlineData("list", "End", 600)]
    [InlineData("list", "End Up", 480)]
    [InlineData("list", "End Home", 0)]
    [InlineData("list", "Right", 0)]
    [InlineData("list", "drag", 100)]
    [InlineData("shelf", "wheel down", 120)]
    [InlineData("shelf", "wheel right", 120)]
    [InlineData("shelf", "Right", 120)]
    [InlineData("shelf", "End Left", 280)]
    [InlineData("shelf", "drag", 100)]
    [InlineData("pages", "wheel down", 200)]
    [InlineData("pages", "wheel right", 200)]
    [InlineData("pages", "wheel a little", 0)]
    [InlineData("pages", "Right", 200)]
    [InlineData("pages", "End Left", 200)]
    [InlineData("pages", "drag", 200)]
    [InlineData("pages", "drag and rest", 0)]
    [InlineData("pages in list", "wheel down", 0, 120)]
    [InlineData("pages in list", "wheel right", 200)]
    [InlineData("pages in list", "Down", 0, 120)]
    [InlineData("pages in list", "Right", 200)]
    [InlineData("slider", "wheel up", 110)]
    [InlineData("slider", "Right", 110)]
    [InlineData("slider", "Down", 90)]
    [InlineData("slider", "End", 200)]
    [InlineData("slider", "drag", 0)]
    public void Wheel_keys_and_mouse_move_each_widget(string widget, string input, float moved, float listMoved = 0)
    {
        const string rows = "<column anchor='top'><patch size='200 900'/></column>";
        const string cards = "<row anchor='left'><patch size='200 200'/><patch size='200 200'/><patch size='200 200'/></row>";
        // The last arm builds the pages in a list, and would do so for any name that has no arm of
        // its own.
        Open<Component>(widget switch
        {
            "list" => $"<scroll id='it' size='200 300' Inertia='false'>{rows}</scroll>",
            "shelf" => $"<scroll id='it' size='200 200' Horizontal='true' Vertical='false' Inertia='false'>{cards}</scroll>",
            "pages" => $"<pages id='it' size='200 200'>{cards}</pages>",
            "slider" => "<slider id='it' size='200 40' Value='0.5'><touch fill='0'/></slider>",
            _ => $"<scroll id='list' size='200 300'><column anchor='top'><pages id='it' size='200 200'>{cards}</pages><patch size='200 900'/></column></scroll>",
        });
        // The pointer has to be over the widget before Do, which turns the wheel, and for "drag
        // and rest" presses, wherever the pointer is.
        _test.Hands.MoveTo(Vector2.Zero);

        Do(input);
        _test.Run(frames: 30);

        // Normalized positions become units here, so that the table can name distances: 400 is
        // what a row of 600 hides in a window of 200.
        var place = widget switch
        {
            "slider" => _test.Find<Slider>("it").Value * 200,
            "list" => _test.Find<ScrollView>("it").Content.AnchoredPosition.Y,
            _ => _test.Find<ScrollView>("it").HorizontalNormalizedPosition * 400,
        };
        Assert.Equal(moved, place, 0.1f);
        if (widget == "pages in list")
        {
            Assert.Equal(listMoved, _test.Find<ScrollView>("list").Content.AnchoredPosition.Y, 0.1f);
        }
    }

    [Fact]
    public void A_page_that_is_flicked_back_on_its_way_stays()
    {
        Open<PageView>("<pages id='it' size='200 200'><row anchor='left'><patch size='200 200'/><patch size='200 200'/><patch size='200 200'/></row></pages>");
        _test.Find<PageView>("it").SnapToIndex(1);
        _test.Run();
        _test.Hands.MoveTo(Vector2.Zero);
        _test.Hands.PressButton();
        // From page 1 the row is pulled 140 onwards, more than half a page, and comes back to 110
        // in the last two moves. The distance alone would still choose page 2, so the backward
        // movement at the end has to decide.
        foreach (var x in new[] { -20, -60, -100, -140, -140, -125, -110 })
        {
            _test.Hands.MoveTo(new Vector2(x, 0));
            _test.Run();
        }

        _test.Hands.ReleaseButton();
        _test.Run(frames: 30);
        Assert.Equal(1, _test.Find<PageView>("it").SelectedIndex);
    }

    [Fact]
    public void A_page_that_the_game_shows_while_its_edge_swings_back_stays()
    {
        var pages = Open<PageView>("<pages id='it' size='200 200'><row anchor='left'><patch size='200 200'/><patch size='200 200'/></row></pages>");
        pages.SnapToIndex(1);
        _test.Run();
        // Page 1 is the last of two, so this pulls the row over its end. SnapToIndex then asks for
        // a page that is already selected, while the row is still away from its place, and both
        // movements must end at 1.
        _test.Drag("it", new Vector2(-150, 0), steps: 3);
        _test.Run(frames: 3);

        pages.SnapToIndex(1);
        _test.Run(frames: 30);
        Assert.Equal(1, pages.HorizontalNormalizedPosition, 0.001f);
    }

    [Fact]
    public void A_list_that_the_game_moves_under_a_finger_is_dragged_on_from_there()
    {
        var list = Open<ScrollView>("<scroll id='it' size='400 600'><column anchor='top'><patch size='400 3000'/></column></scroll>");
        _test.Hands.MoveTo(Vector2.Zero);
        _test.Hands.PressButton();
        DragTo(100);
        // There are 3000 - 600 = 2400 to scroll, so this puts the list at 1200. The finger then
        // goes from 100 to 160, and those 60 must be added to the new place, which gives 1260. A
        // drag reckoned from where the press began would jump back to 160.
        list.VerticalNormalizedPosition = 0.5f;
        DragTo(160);
        Assert.Equal(1260, list.Content.AnchoredPosition.Y, 0.5f);

        void DragTo(float y)
        {
            _test.Hands.MoveTo(new Vector2(0, y));
            _test.Run();
        }
    }

    [Fact]
    public void A_list_that_is_thrown_over_its_top_stays_there_when_the_wheel_turns_up()
    {
        var list = Open<ScrollView>("<scroll id='it' size='400 600'><column anchor='top'><patch size='400 3000'/></column></scroll>");
        // A negative velocity carries the content down past its top, where its offset falls below
        // 0.
        list.Velocity = new Vector2(0, -6000);
        _test.Hands.MoveTo(Vector2.Zero);
        _test.Run(frames: 4);
        Assert.True(list.Content.AnchoredPosition.Y < -50);

        // The list is already over its top, so there is nothing further up for the wheel to reach;
        // it must still come to rest at 0.
        Do("wheel up");
        _test.Run(frames: 90);
        Assert.Equal(0, list.Content.AnchoredPosition.Y, 0.5f);
    }

    /// <summary>
    /// Turns the words of a test into input. Anything without a case is read as names of keys with
    /// blanks between them, pressed one after the other, so "End Up" goes to the end and then one
    /// step back. Enum.Parse throws on a name that Key doesn't have.
    /// </summary>
    private void Do(string input)
    {
        switch (input)
        {
            case "wheel up":
                _test.Hands.TurnWheel(new Vector2(0, 1));
                break;
            case "wheel down":
                _test.Hands.TurnWheel(new Vector2(0, -1));
                break;
            case "wheel right":
                _test.Hands.TurnWheel(new Vector2(1, 0));
                break;
            case "wheel a little":
                _test.Hands.TurnWheel(new Vector2(0, -0.5f));
                break;
            case "drag":
                // Left and up at once, so that one input serves both directions: a list takes the
                // 100 upwards, a shelf or pages the 100 to the left, and a slider 200 wide ends at
                // its left end.
                _test.Drag("it", new Vector2(-100, 100));
                break;
            case "drag and rest":
                _test.Hands.PressButton();
                _test.Hands.MoveTo(new Vector2(-60, 0));
                // Resting before the release takes the speed out of the drag. What counts then is
                // the distance, and 60 is less than half a page of 200.
                _test.Run(frames: 60);
                _test.Hands.ReleaseButton();
                break;
            default:
                Array.ForEach(input.Split(' '), key => _test.Press(Enum.Parse<Key>(key)));
                break;
        }
    }

    /// <summary>
    /// Half a page is 100, so 120 ends on page 1 and 80 falls back to page 0. Four units a frame is
    /// too slow for a flick, so it must make no difference whether the finger rests before it is
    /// lifted.
    /// </summary>
    [Theory]
    [InlineData(-120, 0, 1)]
    [InlineData(-120, 60, 1)]
    [InlineData(-80, 0, 0)]
    [InlineData(-80, 60, 0)]
    public void A_page_that_is_let_go_slowly_stays_where_it_fills_most_of_the_window(int way, int framesOfRest, int page)
    {
        Open<PageView>("<pages id='it' size='200 200'><row anchor='left'><patch size='200 200'/><patch size='200 200'/><patch size='200 200'/></row></pages>");
        _test.Hands.MoveTo(Vector2.Zero);
        _test.Hands.PressButton();
        // The last step lands exactly on way, because 120 and 80 are multiples of 4. A distance
        // that isn't would stop short.
        for (var x = 0; x >= way; x -= 4)
        {
            _test.Hands.MoveTo(new Vector2(x, 0));
            _test.Run();
        }

        _test.Run(framesOfRest);
        _test.Hands.ReleaseButton();
        _test.Run(frames: 30);
        Assert.Equal(page, _test.Find<PageView>("it").SelectedIndex);
        Assert.Equal(page / 2f, _test.Find<PageView>("it").HorizontalNormalizedPosition, 0.001f);
    }

    [Fact]
    public void A_press_ends_when_the_player_turns_to_another_window()
    {
        Open<PageView>("""
            <pages id='it' size='200 200'>
              <row anchor='left'><button id='card' size='200 200'><touch fill='0'/></button><patch size='200 200'/></row>
            </pages>
            """);
        var pages = _test.Find<PageView>("it");
        _test.Find<Button>("card").Click.AddListener(() => _log.Add("click"));

        // With 0 the press is still on the card, where a release would click; with -50 the finger
        // has begun to move the pages. Turning to another window must end both.
        foreach (var way in new[] { 0, -50 })
        {
            _test.Hands.MoveTo(Vector2.Zero);
            _test.Hands.PressButton();
            _test.Hands.MoveTo(new Vector2(way, 0));
            _test.Run();
            _test.Hands.Turn(toThisWindow: false);
            // This movement happens while the player is elsewhere. If the drag still counted, 150
            // would be more than half a page and show the next one.
            _test.Hands.MoveTo(new Vector2(-150, 0));
            _test.Run(frames: 30);
            _test.Hands.Turn(toThisWindow: true);
            _test.Hands.ReleaseButton();
            _test.Run(frames: 30);
            Assert.Equal((0, 0f), (pages.SelectedIndex, pages.HorizontalNormalizedPosition));
        }

        Assert.Empty(_log);
        // An ordinary tap has to work again after the two presses that were broken off.
        _test.Tap("card");
        Assert.Single(_log);
    }

    [Fact]
    public void A_virtual_canvas_reports_what_comes_into_sight()
    {
        var scroll = Open<ScrollView>("<scroll id='it' size='200 300'><column id='rows' anchor='top'/></scroll>");
        using var list = new VirtualCanvas(scroll.Content, scroll.Transform);
        list.OnIndexVisibilityChanged += (index, element) => _log.Add(element.CurrentlyVisible ? $"+{index}" : $"-{index}");
        list.OnIndexRemoved += (index, _) => _log.Add($"x{index}");
        list.SetElementSize(new Vector2(200, 100));

        // A window of 300 shows three rows of 100, so three of the thousand come into sight, while
        // the content gets the full height of 1000 * 100.
        list.SetCount(1000);
        _test.Run();
        Assert.Equal(["+0", "+1", "+2"], _log);
        Assert.Equal(100_000, scroll.Content.Size.Y);

        _log.Clear();
        // The window now spans 250 to 550, which touches rows 2 to 5. Row 2 was in sight before
        // and gives no event, and the rows that leave are reported ahead of those that come.
        scroll.Content.AnchoredPosition = new Vector2(0, 250);
        _test.Run();
        Assert.Equal(["-0", "-1", "+3", "+4", "+5"], _log);

        _log.Clear();
        // Removals are reported from the last row backwards and within the call, before a frame
        // has run. The new height is read after a frame.
        list.SetCount(997);
        Assert.Equal(["x999", "x998", "x997"], _log);
        _test.Run();
        Assert.Equal(99_700, scroll.Content.Size.Y);

        // Clearing and filling again must end with the same number of children, so a refill may
        // not pile new elements on top of the old ones.
        var made = scroll.Content.Children.Count;
        list.Clear();
        list.SetCount(1000);
        _test.Run();
        Assert.Equal((made, 100_000), (scroll.Content.Children.Count, scroll.Content.Size.Y));
    }

    /// <summary>
    /// Wraps the markup in a template, loads it on the stage and returns the T found in it. If the
    /// markup makes no T, the result is null in spite of the return type, and the test fails where
    /// it first uses it.
    /// </summary>
    private T Open<T>(string inside) where T : Component =>
        _test.Open($"<template name='Test'>{inside}</template>").GetComponentInChildren<T>()!;
}
