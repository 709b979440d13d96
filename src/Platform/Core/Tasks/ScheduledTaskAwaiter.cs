using System.Runtime.CompilerServices;

namespace Ombrel.Tasks;

/// <summary>Resumes under a scheduler that the caller chose, never on whatever thread ended the work.</summary>
public readonly struct ScheduledTaskAwaiter : INotifyCompletion
{
    private readonly TaskScheduler _scheduler;
    private readonly Task _task;
    private readonly bool _force;

    internal ScheduledTaskAwaiter(Task task, TaskScheduler scheduler, bool force)
    {
        ArgumentNullException.ThrowIfNull(task);
        ArgumentNullException.ThrowIfNull(scheduler);
        _task = task;
        _scheduler = scheduler;
        _force = force;
    }

    public bool IsCompleted => !_force && _task.IsCompleted;

    public void OnCompleted(Action continuation) => Continuation.Attach(_task, continuation, _scheduler);

    public void GetResult() => _task.GetAwaiter().GetResult();
}

/// <summary>The same for work with a value.</summary>
public readonly struct ScheduledTaskAwaiter<T> : INotifyCompletion
{
    private readonly TaskScheduler _scheduler;
    private readonly Task<T> _task;
    private readonly bool _force;

    internal ScheduledTaskAwaiter(Task<T> task, TaskScheduler scheduler, bool force)
    {
        ArgumentNullException.ThrowIfNull(task);
        ArgumentNullException.ThrowIfNull(scheduler);
        _task = task;
        _scheduler = scheduler;
        _force = force;
    }

    public bool IsCompleted => !_force && _task.IsCompleted;

    public void OnCompleted(Action continuation) => Continuation.Attach(_task, continuation, _scheduler);

    public T GetResult() => _task.GetAwaiter().GetResult();
}

public readonly struct ScheduledTaskAwaitable(ScheduledTaskAwaiter awaiter)
{
    public ScheduledTaskAwaiter GetAwaiter() => awaiter;
}

public readonly struct ScheduledTaskAwaitable<T>(ScheduledTaskAwaiter<T> awaiter)
{
    public ScheduledTaskAwaiter<T> GetAwaiter() => awaiter;
}

/// <summary>One function for all: what to resume travels as its state, so that awaiting allocates no closure.</summary>
internal static class Continuation
{
    private static readonly Action<Task, object?> Resume = static (_, continuation) => ((Action)continuation!)();

    public static void Attach(Task task, Action continuation, TaskScheduler scheduler) =>
        task.ContinueWith(Resume, continuation, CancellationToken.None, TaskContinuationOptions.None, scheduler);
}
