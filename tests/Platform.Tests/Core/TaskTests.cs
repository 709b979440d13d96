/*
 * Checks how coroutine tasks run, fail and get cancelled, and how they are bridged to .NET tasks
 * in both directions. Run starts a task's enumerator as a routine on the stage, and _stage.Run
 * then advances the frames, so nothing moves on between those calls. Work is a task that takes a
 * frame and may end with an error; Body wraps an asynchronous delegate. Two aliases keep the kinds
 * apart: Task is the coroutine task, Async the .NET one.
 */
using System.Collections;
using Kelvar.Engine;
using Ombrel.Tasks;
using OmbrelNet.Authentication;
using OmbrelNet.Utilities;
using Async = System.Threading.Tasks.Task;
using Task = OmbrelNet.Utilities.Task;

namespace Kelvar.Platform.Tests.Core;

public sealed class TaskTests : IDisposable
{
    private readonly TestStage _stage = new();

    [Fact]
    public void A_sequence_ends_as_its_first_failing_task_does()
    {
        var failure = new InvalidDataException();
        Work first = new(), second = new() { Failure = failure }, third = new();
        var sequence = new TaskSequence();
        sequence.Add(first);
        sequence.Add(second);
        sequence.Add(third);

        Run(sequence);
        // Once started, the sequence refuses further tasks, even one it already holds.
        Assert.Throws<InvalidOperationException>(() => sequence.Add(third));
        _stage.Run(5);

        Assert.Same(failure, sequence.Error);
        // The sequence stays at the task that failed, so a caller can tell which one it was; third
        // is never begun.
        Assert.Same(second, sequence.CurrentTask);
        Assert.False(sequence.IsCancelled || sequence.IsRunning || third.HasRun);
        // Work only assigns the exception and never throws it, so the stack trace has to be
        // supplied by the task code.
        Assert.NotNull(failure.StackTrace);
    }

    [Fact]
    public void A_cancelled_sequence_goes_no_further()
    {
        Work first = new(), second = new();
        var sequence = new PostLoginTasks();
        sequence.Add(first);
        sequence.Add(second);
        Run(sequence);

        // second hasn't begun yet, but cancelling it cancels the whole sequence, including first,
        // which is under way.
        sequence.CancelAndRemove(second);
        _stage.Run(5);

        Assert.True(sequence.IsCancelled && first.IsCancelled && second.IsCancelled);
        Assert.False(second.HasRun);
    }

    [Fact]
    public void A_task_does_not_run_twice_at_once()
    {
        var task = new Work();
        Run(task);
        Run(task);

        // The second start fails inside the routine, so the exception reaches the stage wrapped in
        // another instead of the caller of Run.
        var error = Assert.IsType<InvalidOperationException>(_stage.TakeError()?.InnerException);
        Assert.Equal("Cannot launch a task already running", error.Message);
    }

    [Fact]
    public void An_asynchronous_body_reports_by_throwing()
    {
        var failure = new InvalidDataException();
        var source = new TaskCompletionSource();

        // These bodies end at once, so their tasks are finished without a single further frame.
        // Throwing directly and returning a failed task must look the same, and
        // OperationCanceledException counts as cancelling, not as an error.
        Assert.True(RunBody(_ => Async.CompletedTask).Continue);
        Assert.Same(failure, RunBody(_ => throw failure).Error);
        Assert.Same(failure, RunBody(_ => Async.FromException(failure)).Error);
        Assert.True(RunBody(_ => throw new OperationCanceledException()) is { IsCancelled: true, IsError: false });

        var waiting = RunBody(token => source.Task.WaitAsync(token));
        Assert.True(waiting.IsRunning);
        waiting.Cancel();
        // Cancel only signals the token; the routine needs frames to notice that the body has
        // ended.
        _stage.Run(2);
        Assert.True(waiting is { IsRunning: false, IsCancelled: true, IsError: false });
    }

    [Fact]
    public async Async Routines_and_asynchronous_work_wait_for_each_other()
    {
        var source = new TaskCompletionSource<int>();
        var result = new TaskResult<int>();

        // The routine waits for source and puts its value into result; when the routine ends, work
        // completes with what result holds, here 5.
        var work = EnumeratorToTask.Start(Start, Waiting(), result);
        _stage.Run(3);
        Assert.False(work.IsCompleted);
        source.SetResult(5);
        _stage.Run(2);
        Assert.True(work.IsCompleted);
        Assert.Equal(5, await work);

        // The same result object now carries a cancellation, so an enumerator that ends at once
        // must give a cancelled task and not a failed one.
        result.Error = new OperationCanceledException();
        var cancelled = EnumeratorToTask.Start(Start, Enumerable.Empty<object>().GetEnumerator(), result);
        _stage.Run(2);
        Assert.True(cancelled.IsCanceled);

        IEnumerator Waiting()
        {
            yield return new TaskEnumerator<int>(source.Task, result);
        }
    }

    public void Dispose() => _stage.Dispose();

    private Routine Start(IEnumerator routine) => _stage.Stage.Routines.Start(routine);

    private void Run(Task task) => _stage.Stage.Routines.Start(task.Run());

    private Body RunBody(Func<CancellationToken, Async> body)
    {
        var task = new Body(body);
        Run(task);
        return task;
    }

    private sealed class Body(Func<CancellationToken, Async> body) : AsyncTask
    {
        protected override Async RunImplAsync(CancellationToken token) => body(token);
    }

    private sealed class Work : Task
    {
        public Exception? Failure { get; init; }

        public bool HasRun { get; private set; }

        protected override IEnumerator RunImpl()
        {
            HasRun = true;
            // Lets one frame pass before the error is set, so a task can be caught while it is
            // still running.
            yield return null;
            if (Failure is not null)
            {
                Error = Failure;
            }
        }
    }
}
