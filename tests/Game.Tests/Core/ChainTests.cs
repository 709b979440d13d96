/*
 * Runs chains of steps frame by frame and checks their order, progress, waiting and timing report.
 * The updater listens to the frame hook, so each _frames.Run moves the chains added to it forward,
 * and a finished chain drops out of it. Function steps write their names to _ran, which shows what
 * has run so far. No real time passes, as the tests choose the length of each frame.
 */
using System.Text;
using Kelvar.Core;
using Kelvar.Core.Chains;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Core;

public sealed class ChainTests : IDisposable
{
    private readonly Frames _frames = new();
    private readonly ChainUpdater _updater = new();
    private readonly List<string> _ran = [];

    /// <summary>
    /// Field initializers run before this body, so Frames has already set up the hook when the
    /// updater is attached to it.
    /// </summary>
    public ChainTests() => RuntimeHook.OnUpdate += _updater.Update;

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void Steps_that_complete_at_once_share_a_frame_and_a_failing_function_holds_up_nothing()
    {
        var chain = new Chain("All", 1f) { Function("a"), new FunctionChainStep("b", 1f, Fail), Function("c") };
        _updater.Add(chain);

        _frames.Run();

        Assert.Equal(["a", "c"], _ran);
        // The step that threw counts as completed. Otherwise the progress would stay below 1 and
        // the chain would remain in the updater.
        Assert.Equal((true, 1f), (chain.IsCompleted, chain.Progress));
        Assert.Null(_updater.GetChain("All"));
    }

    [Fact]
    public void A_promise_that_may_not_fail_is_asked_for_again_until_it_is_kept()
    {
        var promises = new List<Promise<string, string>>();
        var chain = new Chain("All", 1f)
        {
            new PromiseChainStep("load", 1f, canFail: false, () =>
            {
                // Each call adds a new promise, so the length of the list tells how often the step
                // has asked.
                promises.Add(new Promise<string, string>());
                return promises[^1];
            }),
            Function("after"),
        };
        _updater.Add(chain);
        _frames.Run();

        promises[0].Fail("broken");
        _frames.Run();
        _frames.Run();
        // The failure leads to exactly one new request. The second promise is still open, so the
        // further frame does not ask again and "after" has not run.
        Assert.Equal(2, promises.Count);

        promises[1].Fulfill("");
        _frames.Run();
        Assert.Equal(["after"], _ran);
    }

    [Fact]
    public void A_parallel_chain_runs_its_steps_side_by_side_and_reports_their_weighted_progress()
    {
        var chain = new AsyncChain("All", 1f)
        {
            Function("a", 0.5f),
            new DelayedChainStep("b", 0.5f, 0.1f),
        };
        _updater.Add(chain);

        _frames.Run(0.05);
        // The finished step gives 0.5 * 1, and the delayed one, halfway through its 0.1 seconds,
        // gives 0.5 * 0.5, which makes 0.75.
        Assert.Equal(0.75f, chain.Progress, 3);

        _frames.Run(0.06);
        Assert.True(chain.IsCompleted);
    }

    [Fact]
    public void An_event_step_waits_for_the_answer_wherever_it_comes_from()
    {
        var ask = new BusEvent();
        var answer = new BusEvent();
        var answersAtOnce = true;
        // While answersAtOnce is set, the answer arrives inside the invocation of ask. The step
        // must therefore be listening before it asks, or it would miss the answer and wait
        // forever.
        ask.Connect(() =>
        {
            if (answersAtOnce)
            {
                answer.Invoke();
            }
        });
        EventChainStep Step() => new EventChainStep("ask", 1f, ask).WaitForEvent(answer);

        _updater.Add(new Chain("At once", 1f) { Step(), Function("first") });
        _frames.Run();
        Assert.Equal(["first"], _ran);

        answersAtOnce = false;
        _updater.Add(new Chain("Later", 1f) { Step(), Function("second") });
        _frames.Run();
        _frames.Run();
        // Two frames without an answer must not let the chain go on to its second step.
        Assert.Equal(["first"], _ran);

        answer.Invoke();
        _frames.Run();
        Assert.Equal(["first", "second"], _ran);
    }

    [Fact]
    public void The_timing_report_is_a_table_with_a_column_for_each_depth()
    {
        var inner = new AsyncChain("Inner", 1f) { new DelayedChainStep("wait", 1f, 0.05f) };
        var chain = new Chain("Outer", 1f) { inner };
        _updater.Add(chain);
        // This frame takes no time and only starts the steps, so that the next one is measured in
        // full.
        _frames.Run();
        _frames.Run(0.0625);

        var report = new StringBuilder();
        chain.LogToBuilder(report, 0);

        // The name moves one column to the right for each level of nesting. The frame of 0.0625
        // seconds appears as 62 whole milliseconds and again in seconds at the end of the row; a
        // binary fraction is used so that it prints exactly.
        Assert.Equal(
            ["Outer (Sequential Chain),,,,,,,,62, 0, 0, 0.0625", ",Inner (Parallel Chain),,,,,,,62, 0, 0, 0.0625",
                ",,wait (DelayedChainStep),,,,,,,62, 0, 0.0625"],
            report.ToString().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries));
    }

    private static void Fail() => throw new InvalidOperationException("broken");

    private FunctionChainStep Function(string name, float weight = 1f) => new(name, weight, () => _ran.Add(name));
}
