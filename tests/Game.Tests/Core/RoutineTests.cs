/*
 * Steps routines by hand to check how ToRecursive flattens nested ones, how WaitForAll runs
 * several side by side and how ChronoTrigger counts down. Each MoveNext stands for one frame. The
 * helper routines note in _ran what they reach, so the list shows both the order and the cleaning
 * up.
 */
using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Core;

public sealed class RoutineTests
{
    private readonly List<string> _ran = [];

    [Fact]
    public void Nested_routines_cost_no_frame_and_operations_are_waited_for()
    {
        var operation = new Operation();
        var routine = Outer(operation).ToRecursive();
        Assert.Same(routine, routine.ToRecursive());

        // One step runs Empty to its end and goes straight on to the first yield of Leaf.
        Assert.True(routine.MoveNext());
        Assert.Equal("leaf", routine.Current);

        // This step closes Leaf and reaches the operation. Until that is done, each step returns
        // true with a null Current.
        Assert.True(routine.MoveNext());
        Assert.True(routine.MoveNext());
        Assert.Null(routine.Current);

        operation.Done = true;
        Assert.False(routine.MoveNext());
        Assert.False(routine.MoveNext());
        Assert.Equal(["empty", "leaf", "closed", "end"], _ran);
    }

    [Fact]
    public void Ending_a_flattened_routine_early_cleans_up_the_nested_ones()
    {
        var routine = Outer(new Operation()).ToRecursive();
        // Stops inside Leaf, so that disposing has a nested finally block to run.
        routine.MoveNext();

        ((IDisposable)routine).Dispose();

        Assert.False(routine.MoveNext());
        Assert.Equal(["empty", "leaf", "closed"], _ran);
    }

    [Fact]
    public void Waiting_for_all_lasts_as_long_as_the_longest()
    {
        var wait = new[] { Frames(1), Frames(3) }.WaitForAll();

        // Both routines advance in the same step, so the wait takes three steps and not 1 + 3.
        for (var i = 0; i < 3; i++)
        {
            Assert.True(wait.MoveNext());
        }

        Assert.False(wait.MoveNext());
    }

    [Fact]
    public void A_countdown_loops_and_its_callback_may_restart_it()
    {
        // The namespace is needed because the method Frames in this class hides the type.
        using var frames = new Core.Frames();
        var looping = new ChronoTrigger();
        looping.SetTimer(0.05f, () => _ran.Add("loop"), start: true, loop: true);
        var restarted = new ChronoTrigger();
        restarted.SetTimer(0.05f, Restart, start: true, loop: false);
        void Restart()
        {
            _ran.Add("restart");
            // The timer is set again from its own callback, and finishing the old countdown must
            // not undo that.
            restarted.SetTimer(0.05f, () => _ran.Add("done"), start: true, loop: false);
        }

        for (var i = 0; i < 3; i++)
        {
            // Each frame lasts 0.06 seconds, just over the 0.05 of the timers, so a running timer
            // fires once a frame. In the third only the looping one is left.
            frames.Run(0.06);
            looping.Update();
            restarted.Update();
        }

        Assert.Equal(["loop", "restart", "loop", "done", "loop"], _ran);
    }

    private IEnumerator Outer(AsyncOperation operation)
    {
        yield return Empty();
        yield return Leaf();
        yield return operation;
        _ran.Add("end");
    }

    private IEnumerator Empty()
    {
        _ran.Add("empty");
        yield break;
    }

    private IEnumerator Leaf()
    {
        try
        {
            _ran.Add("leaf");
            yield return "leaf";
        }
        finally
        {
            _ran.Add("closed");
        }
    }

    private static IEnumerator Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            yield return null;
        }
    }

    private sealed class Operation : AsyncOperation
    {
        public bool Done { get; set; }

        public override bool IsDone => Done;

        public override float Progress => 0f;
    }
}
