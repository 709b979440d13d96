/*
 * Pins the order in which the frame hook runs its listeners, deferred actions and the results of
 * background jobs. Tests note what ran in _ran and compare the sequence, driving frames by hand
 * through Frames. The hook is static, so building Frames initializes it for each test and Dispose
 * shuts it down again.
 */
using Zodireru.Toolbox;

namespace Kelvar.Rules.Tests.Core;

[Collection(FrameTests.Name)]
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
            // _ran is empty only in the first run, so the list is edited once. That run still
            // reaches Last and passes over Added; the edit shows in the second Invoke.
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

        // Frame 1 gives "frame", frame 2 "frame" and "deferred", frame 3 "frame" and "later".
        for (var i = 0; i < 3; i++)
        {
            _frames.Run();
        }

        Assert.Equal(["frame", "frame", "deferred", "frame", "later"], _ran);
    }

    [Fact]
    public void While_the_hook_is_disabled_deferred_actions_wait()
    {
        RuntimeHook.ExecuteNextFrame(() => _ran.Add("deferred"));
        RuntimeHook.Disable();
        _frames.Run();
        _frames.Run();
        Assert.Empty(_ran);

        RuntimeHook.Enable();
        // Two frames, because a deferred action lets one frame pass before it runs.
        _frames.Run();
        _frames.Run();
        Assert.Equal(["deferred"], _ran);
    }

    [Fact]
    public void A_job_s_output_comes_back_on_the_main_thread()
    {
        ThreadUtility.InitializeUtility();
        var mainThread = Environment.CurrentManagedThreadId;
        int? output = null;
        // The job returns -1 if it runs on the main thread, so 42 also proves that it ran on
        // another.
        ThreadUtility.ThreadJob(x => Environment.CurrentManagedThreadId == mainThread ? -1 : x * 2, 21, result =>
        {
            Assert.Equal(mainThread, Environment.CurrentManagedThreadId);
            ThreadUtility.Integrate(() => output = result);
        });

        // The condition runs on the calling thread, so each poll runs a frame there, and the
        // result can arrive while the test waits.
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
