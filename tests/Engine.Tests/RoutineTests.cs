/*
 * Pins down when the steps of a routine run and how it ends. StartRoutine runs an iterator up to
 * its first wait, and the frames of the test stage carry it on from there. Each step writes a word
 * to _log, so the order of the words is the order of execution.
 */
using System.Collections;

namespace Kelvar.Engine.Tests;

public sealed class RoutineTests : IDisposable
{
    private readonly TestStage _test = new();
    private readonly List<string> _log = [];
    /// <summary>
    /// Merely a component to run routines on. Fields are initialised from top to bottom, so the
    /// stage exists before this object.
    /// </summary>
    private readonly CanvasGroup _owner = new GameObject("owner").AddComponent<CanvasGroup>();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void The_first_step_runs_inside_the_call_and_nesting_costs_no_frame()
    {
        var routine = _owner.StartRoutine(Outer());
        Assert.Equal(["outer", "inner"], _log);

        // One frame ends Inner's wait, and Outer goes on within the same frame as soon as Inner is
        // through.
        _test.Run();
        Assert.Equal(["outer", "inner", "inner again", "outer again"], _log);
        Assert.False(routine.IsRunning);

        IEnumerator Outer()
        {
            _log.Add("outer");
            yield return Inner();
            _log.Add("outer again");
        }

        IEnumerator Inner()
        {
            _log.Add("inner");
            yield return null;
            _log.Add("inner again");
        }
    }

    [Fact]
    public void Game_time_waits_stand_still_with_the_game_and_real_time_waits_do_not()
    {
        _owner.StartRoutine(Wait(new WaitForSeconds(0.5f), "game"));
        _owner.StartRoutine(Wait(new WaitForSecondsRealtime(0.5f), "real"));
        FrameTime.Scale = 0;
        // Eight frames of 0.1 s make 0.8 s of real time, more than the wait of 0.5 s, but no game
        // time at scale 0.
        _test.Run(frames: 8, seconds: 0.1f);
        Assert.Equal(["real"], _log);

        FrameTime.Scale = 1;
        _test.Run(frames: 6, seconds: 0.1f);
        Assert.Equal(["real", "game"], _log);
    }

    [Fact]
    public void Deactivating_the_object_ends_its_routines_with_their_clean_up()
    {
        var routine = _owner.StartRoutine(Endless());
        // Disabling the component is not enough to end a routine; deactivating its object is, and
        // the clean-up has run by the time the assignment returns.
        _owner.Enabled = false;
        Assert.True(routine.IsRunning);

        _owner.GameObject.Active = false;
        Assert.False(routine.IsRunning);
        Assert.Equal(["clean-up"], _log);

        IEnumerator Endless()
        {
            try
            {
                yield return Wait(new WaitForSeconds(1000), "never");
            }
            finally
            {
                _log.Add("clean-up");
            }
        }
    }

    [Fact]
    public void The_end_of_the_frame_comes_after_drawing()
    {
        _test.Stage.Drawing += () => _log.Add("drawn");
        _owner.StartRoutine(Wait(WaitForEndOfFrame.Instance, "end"));

        // The wait is over after the first drawing, so the second frame adds only "drawn".
        _test.Run(frames: 2);

        Assert.Equal(["drawn", "end", "drawn"], _log);
    }

    [Fact]
    public void A_routine_may_stop_itself_and_still_cleans_up_once()
    {
        Routine? own = null;
        own = _owner.StartRoutine(StopsItself());
        _test.Run(frames: 3);
        Assert.Equal(["step", "clean-up"], _log);

        IEnumerator StopsItself()
        {
            try
            {
                // This wait lets StartRoutine return and fill "own" before it is used.
                yield return null;
                // Stop does not break off the step in progress: "step" is still logged, and the
                // clean-up follows at the next yield.
                own!.Stop();
                _log.Add("step");
                yield return null;
                _log.Add("never");
            }
            finally
            {
                _log.Add("clean-up");
            }
        }
    }

    private IEnumerator Wait(object wait, string then)
    {
        yield return wait;
        _log.Add(then);
    }
}
