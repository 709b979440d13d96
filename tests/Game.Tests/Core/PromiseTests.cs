/*
 * Covers promises settled by hand, promises driven by a routine and aggregates of several. A
 * routine promise takes its first step on creation and the later ones from RuntimeHook.OnUpdate,
 * so the tests advance it by running frames. Callbacks write to _heard, whose order and content
 * show who was called.
 */
using System.Collections;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Core;

public sealed class PromiseTests : IDisposable
{
    private readonly Frames _frames = new();
    private readonly List<string> _heard = [];

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void A_promise_settles_once_and_is_done_inside_its_callbacks()
    {
        var promise = new Promise<string, string>();
        promise.AddFailed(_heard.Add).AddFulfilled(payload =>
        {
            Assert.True(promise.IsDone);
            _heard.Add(payload);
            // A callback added while the promise is settling is still called, which gives "egg
            // again".
            promise.AddFulfilled(again => _heard.Add($"{again} again"));
        });

        // Only this first outcome counts. The failure and the cancellation after it change
        // nothing, and a failure callback added later stays silent.
        promise.Fulfill("egg");
        promise.Fail("late");
        promise.Cancel();
        promise.AddFailed(_heard.Add);

        Assert.Equal(["egg", "egg again"], _heard);
        Assert.Equal((PromiseBase.State.Fulfilled, 1f), (promise.CurrentState, promise.Progress));
    }

    [Fact]
    public void A_routine_is_stepped_once_a_frame_until_it_yields_an_outcome()
    {
        var promise = new EnumeratorPromise<string, Exception>(Routine(), true, false);
        // No frame has run yet, so the constructor itself must have stepped to the first yield. A
        // yielded float becomes the progress, a yielded string the payload.
        Assert.Equal(0.25f, promise.Progress);

        _frames.Run();
        Assert.Equal("egg", promise.Payload);

        // One more frame shows that the routine isn't stepped past its outcome: "never" stays
        // unheard.
        _frames.Run();
        Assert.Equal(["first", "second"], _heard);

        IEnumerator Routine()
        {
            _heard.Add("first");
            yield return 0.25f;
            _heard.Add("second");
            yield return "egg";
            _heard.Add("never");
        }
    }

    [Fact]
    public void A_routine_that_ends_without_an_outcome_raises_an_error_once()
    {
        var promise = new EnumeratorPromise<string, Exception>(OneFrame(), true, false);

        _frames.Stage.Stage.RunFrame();
        // Taking the error here lets the next frame show that it isn't raised again.
        Assert.IsType<PromiseException>(_frames.Stage.TakeError()?.InnerException);
        _frames.Run();

        Assert.Equal((true, PromiseBase.State.Running), (promise.IsDone, promise.CurrentState));
    }

    [Fact]
    public void An_error_of_the_routine_is_the_fail_reason()
    {
        var promise = new EnumeratorPromise(Failing(), true);
        Assert.Equal("broken", promise.FailReason);

        static IEnumerator Failing()
        {
            // The condition is always true. It keeps the yield below reachable for the compiler,
            // and that yield makes the method an iterator.
            if (DateTime.UnixEpoch.Year == 1970)
            {
                throw new InvalidOperationException("broken");
            }

            yield break;
        }
    }

    [Fact]
    public void Promises_that_start_and_settle_within_one_frame_leave_nothing_behind_on_it()
    {
        var started = false;
        RuntimeHook.OnUpdate += () =>
        {
            if (!started)
            {
                started = true;
                // Both promises are created and settled inside the frame event itself, while its
                // listeners are being called.
                new EnumeratorPromise(Endless(), true).Cancel();
                _ = new AggregatePromise([], false);
            }
        };

        _frames.Run();
        _frames.Run();

        // The one listener left is the test's own.
        Assert.Equal(1, RuntimeHook.OnUpdate!.Count);

        static IEnumerator Endless()
        {
            while (true)
            {
                yield return null;
            }
        }
    }

    [Theory]
    [InlineData(false, PromiseBase.State.Failed)]
    [InlineData(true, PromiseBase.State.Fulfilled)]
    public void An_aggregate_waits_for_all_and_fails_with_a_member_unless_it_may(bool canFail, PromiseBase.State outcome)
    {
        var first = new Promise<string, string>();
        var second = new Promise<string, string>();
        var all = new AggregatePromise([first, null, second], canFail);

        first.Fulfill("egg");
        _frames.Run();
        // One of two is done, which gives 0.5: the null member is left out of the count.
        Assert.Equal((false, 0.5f), (all.IsDone, all.Progress));

        second.Fail("broken", "the stack");
        _frames.Run();
        Assert.Equal(outcome, all.CurrentState);
        // The aggregate takes over the stack of the member that failed, but only when that failure
        // counts.
        Assert.Equal(canFail ? null : "the stack", all.FailStack);
    }

    [Fact]
    public void Cancelling_an_aggregate_cancels_its_members_first()
    {
        var member = new Promise<string, string>().AddCancelled(() => _heard.Add("member"));
        var all = new AggregatePromise([member], false);
        all.AddCancelled(() => _heard.Add("all")).AddFailed(_heard.Add);

        all.Cancel();

        // Cancelling isn't failing, so the failure callback adds nothing.
        Assert.Equal(["member", "all"], _heard);
    }

    private static IEnumerator OneFrame()
    {
        yield return null;
    }
}
