using System.Collections;
using System.Runtime.ExceptionServices;

namespace OmbrelNet.Utilities;

/// <summary>
/// Work that advances one step a frame and keeps its outcome: running, cancelled or failed. It may be run again after
/// it has ended.
/// </summary>
public abstract class Task
{
    private Exception? _error;

    public bool IsRunning { get; set; }

    public bool IsCancelled { get; set; }

    /// <summary>Kept for the owner, who watches the time.</summary>
    public TimeSpan? TimeOut { get; set; }

    /// <summary>Setting it also stops the task; setting none leaves an earlier error in place.</summary>
    public Exception? Error
    {
        get => _error;
        set
        {
            if (value is not null)
            {
                SetError(value);
            }

            IsRunning = false;
        }
    }

    public bool IsError => _error is not null;

    public bool Continue => !IsError && !IsCancelled;

    public string ErrorString => _error?.ToString() ?? "";

    public IEnumerator Run()
    {
        yield return Run(RunImpl());
    }

    /// <summary>Runs another body than the task's own.</summary>
    public IEnumerator Run(IEnumerator toExecute)
    {
        if (IsRunning)
        {
            throw new InvalidOperationException("Cannot launch a task already running");
        }

        Initialize();
        try
        {
            yield return toExecute;
        }
        finally
        {
            IsRunning = false;
        }
    }

    public virtual void Initialize()
    {
        _error = null;
        IsRunning = true;
        IsCancelled = false;
    }

    /// <summary>Marks the task only: a body that can end early looks at <see cref="Continue"/> between its steps.</summary>
    public virtual void Cancel()
    {
        IsRunning = false;
        IsCancelled = true;
    }

    public void Stop() => IsRunning = false;

    /// <summary>Records the error and, when it was never thrown, the place where it was recorded.</summary>
    public void SetError(Exception? error)
    {
        _error = error is { StackTrace: null } ? ExceptionDispatchInfo.SetCurrentStackTrace(error) : error;
    }

    /// <summary>Takes over how another task has ended, when that was not well.</summary>
    public void CopyTaskState(Task task)
    {
        if (task.IsCancelled)
        {
            Cancel();
        }
        else if (task.IsError)
        {
            Error = task.Error;
        }
    }

    protected virtual IEnumerator RunImpl()
    {
        yield break;
    }
}
