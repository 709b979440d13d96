namespace Ombrel.Tasks;

/// <summary>A lock that is awaited. It is granted strictly in the order of asking, and anybody may release it.</summary>
public sealed class AsynchronousMutex
{
    private readonly Lock _lock = new();
    private readonly Queue<TaskCompletionSource> _waiters = new();
    private bool _owned;

    public Task AcquireAsync()
    {
        lock (_lock)
        {
            if (!_owned)
            {
                _owned = true;
                return Task.CompletedTask;
            }

            var waiter = new TaskCompletionSource();
            _waiters.Enqueue(waiter);
            return waiter.Task;
        }
    }

    public void Release()
    {
        TaskCompletionSource? next;
        lock (_lock)
        {
            if (!_owned)
            {
                throw new InvalidOperationException("The mutex is not owned.");
            }

            // It stays owned while it passes to the next one, so that no newcomer gets ahead of the queue.
            _owned = _waiters.TryDequeue(out next);
        }

        next?.SetResult();
    }
}
