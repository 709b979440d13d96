using System.Collections;
using System.Runtime.ExceptionServices;
using Ombrel.Support;

namespace Ombrel.Tasks;

/// <summary>
/// Lets a routine wait for asynchronous work, one look a frame. A failure is never thrown into the routine: it is
/// written to the result, when there is one.
/// </summary>
public class TaskEnumerator : IEnumerator
{
    private readonly TaskResult? _result;
    private bool _finished;

    public TaskEnumerator(Task task, TaskResult? result = null)
    {
        ArgumentNullException.ThrowIfNull(task);
        Task = task;
        _result = result;
    }

    public Task Task { get; }

    public TaskResult? Result => _result;

    public virtual object? Current => null;

    public virtual bool MoveNext()
    {
        if (_finished || !Task.IsCompleted)
        {
            return !_finished;
        }

        _finished = true;
        OnFinished();
        return false;
    }

    public virtual void Reset() => throw new NotSupportedException();

    protected virtual void OnFinished()
    {
        // Reading the exception also marks it as seen.
        var error = Task.Exception is { } fault ? TranslateFault(fault.Unwrap())
            : Task.IsCanceled ? TranslateCancellation()
            : null;
        if (_result is not null && error is not null)
        {
            _result.Error = error;
        }
    }

    protected virtual Exception TranslateFault(Exception exception) => exception;

    protected virtual Exception TranslateCancellation() =>
        ExceptionDispatchInfo.SetCurrentStackTrace(new OperationCanceledException());
}

/// <summary>Also hands over the value of the work.</summary>
public class TaskEnumerator<T>(Task<T> task, TaskResult<T>? result = null) : TaskEnumerator(task, result)
{
    public new Task<T> Task => (Task<T>)base.Task;

    public new TaskResult<T>? Result => (TaskResult<T>?)base.Result;

    protected override void OnFinished()
    {
        base.OnFinished();
        if (Result is not null && Task.IsCompletedSuccessfully)
        {
            Result.Result = Task.Result;
        }
    }
}
