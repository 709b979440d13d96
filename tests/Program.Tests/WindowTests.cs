/*
 * Opens real windows through SDL, feeds them events and reads back the pixels that they show. Each
 * test builds a stage, a window and a host, in that order, and moves the game on by running the
 * host's frames. Helpers look windows up through SDL and take the first, so a test must have just
 * one open. Windows of 288 x 512 have the stage's own shape and show four stage units per pixel,
 * which the positions and pixel counts rest on.
 */
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Tests;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Program.Tests;

/// <summary>A real window, and the events that its system would send.</summary>
public sealed unsafe class WindowTests
{
    /// <summary>
    /// Time stamp of the last mouse event in nanoseconds. It only grows within a test, so later
    /// clicks are later for the game too.
    /// </summary>
    private ulong _time;

    [Fact]
    public void A_button_is_hit_where_it_is_seen_whatever_size_the_window_is_given()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "Only a program's first thread may open windows there.");
        using var test = new TestStage();
        using var window = new GameWindow("Test", 288, 512, DrawnBy.TheProcessor);
        using var host = new StageHost(window, test.Stage);
        var button = test.Open("GreenButton").GetComponent<Button>()!;
        // 384 and 768 units from the middle are 96 and 192 pixels at four units each, so the
        // button's centre is at 240, 64 in a window of 288 x 512.
        button.Transform.AnchoredPosition = new Vector2(384, 768);
        var clicks = 0;
        button.Click.AddListener(() => clicks++);

        // Wide with bars at the sides, then tall with bars above and below.
        foreach (var (width, height, x, y) in new[] { (900, 512, 546, 64), (288, 900, 240, 258) })
        {
            Resize(width, height);
            // A new size may arrive some frames after it was asked for, so frames run until the
            // window has it. Window units times the density are pixels.
            Assert.True(SpinWait.SpinUntil(() => Run(host) && window.PixelSize.Width == (int)(width * window.PixelDensity), TimeSpan.FromSeconds(30)));
            clicks = 0;
            // This is where the button was before the change. At 900 x 512 the stage begins at x =
            // (900 - 288) / 2 = 306, and at 288 x 900 at y = (900 - 512) / 2 = 194, so the point
            // now lies in a bar. The button has moved to 306 + 240 = 546 and 194 + 64 = 258
            // respectively.
            Click(host, 240, 64);
            Assert.Equal(0, clicks);
            Click(host, x, y);
            Assert.Equal(1, clicks);
        }
    }

    /// <summary>The window system may put a new picture where the old one was, in another shape.</summary>
    [Fact]
    public void The_picture_is_whole_after_each_change_of_size()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "Only a program's first thread may open windows there.");
        using var test = new TestStage();
        using var window = new GameWindow("Test", 600, 800, DrawnBy.TheProcessor);
        using var host = new StageHost(window, test.Stage);
        test.Open("GreenButton").GetComponent<Button>()!.Transform.AnchoredPosition = new Vector2(0, -600);

        // The first size is the one the window already has. Only the last is narrower than 9:16
        // and has its bars above and below.
        foreach (var (width, height) in new[] { (600, 800), (800, 600), (600, 800), (640, 750), (500, 960) })
        {
            Resize(width, height);
            Assert.True(SpinWait.SpinUntil(() => Run(host) && window.PixelSize.Width == (int)(width * window.PixelDensity), TimeSpan.FromSeconds(30)));
            using var picture = SKBitmap.FromImage(host.TakePicture(window.PixelSize.Width, window.PixelSize.Height));
            var expected = PixelsOfStage(picture);
            // The host's own picture at the same size is the measure. The stage stands still, so
            // it is taken once, and the window gets ten seconds of frames to match it.
            Assert.True(SpinWait.SpinUntil(() => Run(host) && expected.SequenceEqual(PixelsOfWindow()), TimeSpan.FromSeconds(10)), $"{width} x {height}");
        }
    }

    /// <summary>Some systems don't return from their events until it is let go.</summary>
    [Fact]
    public void The_game_goes_on_while_the_player_moves_its_window()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "Only a program's first thread may open windows there.");
        using var test = new TestStage();
        using var window = new GameWindow("Test", 288, 512, DrawnBy.TheProcessor);
        using var host = new StageHost(window, test.Stage);
        var frames = 0;
        test.Stage.Drawing += () => frames++;

        var happened = new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_EXPOSED, data1 = 1 } };
        // SDL calls event watchers inside the push, before anybody polls the queue. No frame is
        // run by the test, so the one counted must have been drawn during this call.
        SDL_PushEvent(&happened);
        Assert.Equal(1, frames);
    }

    [Fact]
    public void What_is_copied_reaches_other_programs_and_back()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "Only a program's first thread may open windows there.");
        using var test = new TestStage();
        using var window = new GameWindow("Test", 288, 512, DrawnBy.TheProcessor);
        using var host = new StageHost(window, test.Stage);
        host.RunFrame();

        Clipboard.Write("Käse");
        Assert.Equal("Käse", SDL_GetClipboardText());

        // This goes past the game's clipboard class, so a reader that remembered its own last text
        // would still answer "Käse".
        SDL_SetClipboardText("from elsewhere");
        Assert.Equal("from elsewhere", Clipboard.Read());
    }

    [Fact]
    public void The_last_screen_fades_over_the_next_one_which_can_be_used_at_once()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "Only a program's first thread may open windows there.");
        using var test = new TestStage();
        using var window = new GameWindow("Test", 288, 512, DrawnBy.TheProcessor);
        using var host = new StageHost(window, test.Stage);
        var old = test.Open("<template name='Old' fill='0'><picture isBlock='true' fill='0' color='#FF0000'/></template>");
        // The old screen has to be drawn once: it is destroyed before another frame runs, so the
        // red measured below can only come from this one.
        host.RunFrame();

        var clicks = 0;
        var fade = new GameObject("fade", old.Transform.Parent) { Active = false }.AddComponent<ScreenFade>();
        fade.Transform.Stretch();
        fade.GameObject.AddComponent<Canvas>().SortingLayer = SortingLayer.Popups;
        fade.Begin();
        old.Destroy();
        test.Open("<template name='New' fill='0'><picture isBlock='true' fill='0' color='#0000FF'><component type='Button' transition='None'/></picture></template>")
            .GetComponentInChildren<Button>()!.Click.AddListener(() => clicks++);
        // The click's two frames run before the test's clock is moved on, so the fade is still
        // there and must let the click through to the button beneath.
        Click(host, 144, 256);
        Assert.Equal((true, 1), (fade.GameObject.Active, clicks));

        var reds = new List<int>();
        for (var frame = 0; frame < 16; frame++)
        {
            test.Clock.Advance(TimeSpan.FromMilliseconds(16));
            host.RunFrame();
            reds.Add(PixelsOfWindow()[0].Red);
        }

        // Equal neighbours are allowed, but red may never rise again. The second value must lie in
        // between, which rules out both a sudden cut and a fade that hasn't begun.
        Assert.Equal(reds.OrderDescending(), reds);
        Assert.InRange(reds[1], 60, 200);
        Assert.Equal((0, false), (reds[^1], fade.GameObject.Active));
    }

    [Fact]
    public void The_next_screen_glides_to_its_place_behind_bars_that_stand_still()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "Only a program's first thread may open windows there.");
        using var test = new TestStage();
        using var window = new GameWindow("Test", 288, 512, DrawnBy.TheProcessor);
        using var host = new StageHost(window, test.Stage);
        test.Open("<template name='Bar' fill='0'><component type='Canvas' sortingOrder='10'/><picture isBlock='true' size='1152 20' color='#00FF00'/></template>");
        test.Open("<template name='Screen' fill='0'><picture isBlock='true' fill='0' color='#0000FF'/><picture isBlock='true' at='0 -500' size='1152 20' color='#FF0000'/></template>");
        host.RunFrame();

        var fade = new GameObject("fade", test.Find<Transform>("Bar").Parent) { Active = false }.AddComponent<ScreenFade>();
        // The same number as the bar's sorting order, which makes the bar one of the things that
        // stand still.
        fade.SteadyFrom = 10;
        // 200 units below its place are 50 pixels here, so the red line must wander upwards,
        // towards smaller indices.
        fade.Begin(from: new Vector2(0, -200));

        // The last screen stands for one more frame.
        host.RunFrame();
        var (lines, bars) = (new List<int>(), new HashSet<int>());
        for (var frame = 0; frame < 24; frame++)
        {
            test.Clock.Advance(TimeSpan.FromMilliseconds(16));
            host.RunFrame();
            var pixels = PixelsOfWindow();
            // The pixels are in rows from the top, so the last red one marks the line's lower
            // edge. It is -1 while no pixel is red enough.
            lines.Add(Array.FindLastIndex(pixels, static pixel => pixel.Red > 200));
            bars.Add(Array.FindIndex(pixels, static pixel => pixel.Green > 200));
            Assert.True(pixels[0].Blue > 120, "There is a gap above the screen.");
        }

        // At first the last screen still lies over it.
        lines.RemoveAll(static line => line < 0);
        Assert.Equal(lines.OrderDescending(), lines);
        // The window's 288 columns less two at each side leave 284 in a row, so this asks for more
        // than 20 rows of the 50.
        Assert.True(lines[0] - lines[^1] > 20 * 284);
        // A set keeps equal indices once, so a single entry means that the bar was found at the
        // same pixel in each frame.
        Assert.Single(bars);
        Assert.False(fade.GameObject.Active);
    }

    /// <summary>
    /// Reads the memory that SDL shows in the window. The bitmap only borrows it, and a change of
    /// size makes it invalid, so it is fetched anew for each call and the pixels are returned as an
    /// array of their own.
    /// </summary>
    private static SKColor[] PixelsOfWindow()
    {
        using var windows = SDL_GetWindows()!;
        var memory = SDL_GetWindowSurface(windows[0]);
        using var picture = new SKBitmap();
        picture.InstallPixels(new SKImageInfo(memory->w, memory->h, SKColorType.Bgra8888, SKAlphaType.Opaque), memory->pixels, memory->pitch);
        return PixelsOfStage(picture);
    }

    private static SKColor[] PixelsOfStage(SKBitmap picture)
    {
        using var stage = new SKBitmap();
        // Leaves out the bars and two more pixels at each edge, where the stage's border may fall
        // between whole pixels.
        picture.ExtractSubset(stage, SKRectI.Floor(SKRect.Inflate(StageRenderer.Fit(picture.Width, picture.Height), -2, -2)));
        return stage.Pixels;
    }

    /// <summary>
    /// Returns true so that a frame can be run within a waiting condition, before what is checked
    /// after it.
    /// </summary>
    private static bool Run(StageHost host)
    {
        host.RunFrame();
        return true;
    }

    private static void Resize(int width, int height)
    {
        using var windows = SDL_GetWindows()!;
        SDL_SetWindowSize(windows[0], width, height);
    }

    /// <summary>At a finger's pace: a press that follows a release at once counts as its echo.</summary>
    private void Click(StageHost host, float x, float y)
    {
        foreach (var type in new[] { SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP })
        {
            _time += 100_000_000;
            var happened = new SDL_Event { button = new SDL_MouseButtonEvent { type = type, timestamp = _time, button = 1, x = x, y = y } };
            SDL_PushEvent(&happened);
            // Press and release each get a frame of their own, so the game sees them one after the
            // other.
            host.RunFrame();
        }
    }
}
