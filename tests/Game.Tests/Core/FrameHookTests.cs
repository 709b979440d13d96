/*
 * Covers the services that bring code onto the game's frames: HookEvent, the listeners and
 * deferred actions of RuntimeHook, timed events and jobs on other threads. Frames sets the hook up
 * and takes it down, and each Run is one frame. The actions write to _ran, so its order shows what
 * ran and when. The hook is static, which is why each test needs its own Frames and must dispose
 * it.
 */
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Core;

public sealed class FrameHookTests : IDisposable
{
    private readonly Frames _frames = new();
    private readonly List<string> _ran = [];

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void Listeners_may_come_and_go_while_the_event_runs()
    {
        void Last() => _ran.Add("last");
        void Added() => _ran.Add("added");
        HookEvent? hookEvent = null;
        hookEvent += () =>
        {
            // True only in the first invocation, because the list is filled right after it. The
            // removed Last still runs in that pass, and Added joins in the second.
            if (_ran.Count == 0)
            {
                hookEvent -= Last;
                hookEvent += Added;
            }

            _ran.Add("first");
        };
        hookEvent += Last;

        hookEvent!.Invoke();
        Assert.Equal(["first", "last"], _ran);

        hookEvent.Invoke();
        Assert.Equal(["first", "last", "first", "added"], _ran);
    }

    [Fact]
    public void A_deferred_action_runs_after_the_next_frame_s_listeners_and_one_deferred_by_it_a_frame_later()
    {
        RuntimeHook.OnUpdate += () => _ran.Add("frame");
        RuntimeHook.ExecuteNextFrame(() =>
        {
            _ran.Add("deferred");
            RuntimeHook.ExecuteNextFrame(() => _ran.Add("later"));
        });

        for (var i = 0; i < 3; i++)
        {
            _frames.Run();
        }

        // The action is deferred before the first frame, yet runs in the second, after that
        // frame's listeners. What it defers in turn runs in the third.
        Assert.Equal(["frame", "frame", "deferred", "frame", "later"], _ran);
    }

    [Fact]
    public void While_the_hook_is_disabled_deferred_actions_wait()
    {
        RuntimeHook.ExecuteNextFrame(() => _ran.Add("deferred"));
        RuntimeHook.Disable();
        _frames.Run();
        // Two frames, because a deferred action would have run by the second if the hook were
        // enabled.
        _frames.Run();
        Assert.Empty(_ran);

        RuntimeHook.Enable();
        _frames.Run();
        _frames.Run();
        Assert.Equal(["deferred"], _ran);
    }

    [Fact]
    public void A_repeated_action_may_run_at_once_and_stops_when_disposed()
    {
        using (new RuntimeHook.TimedEvent(() => _ran.Add("now"), 1f, firstInvoke: true))
        using (new RuntimeHook.TimedEvent(() => _ran.Add("later"), 1f, firstInvoke: false))
        {
            Assert.Equal(["now"], _ran);
            _frames.Stage.Run(frames: 25, seconds: 0.1f);
            // 25 frames of 0.1 seconds make 2.5 seconds, so each event fires twice, after about
            // one and two seconds. The first "now" comes from the constructor.
            Assert.Equal(["now", "now", "later", "now", "later"], _ran);
        }

        _frames.Stage.Run(frames: 20, seconds: 0.1f);
        // Two more seconds pass after both were disposed, and the count stays at five.
        Assert.Equal(5, _ran.Count);
    }

    [Fact]
    public void Replacing_the_hook_ends_its_routines_and_drops_every_listener()
    {
        RuntimeHook.OnUpdate += () => _ran.Add("frame");
        // Left undisposed, so that only Deinitialize can end its routine.
        _ = new RuntimeHook.TimedEvent(() => _ran.Add("tick"), 0.01f, firstInvoke: false);

        RuntimeHook.Deinitialize();
        RuntimeHook.Initialize();
        _frames.Run();
        // Forgets what the first frame may have logged. The next frame is ten times the interval,
        // so a surviving event would show up.
        _ran.Clear();
        _frames.Run(0.1);

        Assert.Empty(_ran);
        Assert.Null(RuntimeHook.OnUpdate);
    }

    [Fact]
    public void Focus_and_end_of_the_program_are_relayed()
    {
        RuntimeHook.OnApplicationFocused += focused => _ran.Add($"{focused}");
        RuntimeHook.OnApplicationQuits += () => _ran.Add("quit");

        _frames.Stage.Stage.ChangeFocus(false);
        _frames.Stage.Stage.Quit();
        // The second Quit must not be relayed, so "quit" appears only once.
        _frames.Stage.Stage.Quit();

        Assert.Equal(["False", "quit"], _ran);
    }

    [Fact]
    public void A_job_s_output_comes_back_on_the_main_thread()
    {
        ThreadUtility.InitializeUtility();
        var mainThread = Environment.CurrentManagedThreadId;
        int? output = null;
        // The job returns -1 if it runs on the main thread, so 42 also proves that it ran
        // elsewhere. The callback and the action given to Integrate bring the result back.
        ThreadUtility.ThreadJob(x => Environment.CurrentManagedThreadId == mainThread ? -1 : x * 2, 21, result =>
        {
            Assert.Equal(mainThread, Environment.CurrentManagedThreadId);
            ThreadUtility.Integrate(() => output = result);
        });

        // The result arrives only while frames run, so the wait has to run them itself; sleeping
        // here would never end in success. After ten seconds it gives up.
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                _frames.Run();
                return output != null;
            },
            TimeSpan.FromSeconds(10)));
        Assert.Equal(42, output);
    }
}
