namespace Kelvar.Engine;

/// <summary>
/// Brings work from other threads to the main thread: what is posted runs in order at the start of the next frame;
/// what is posted meanwhile waits for the frame after.
/// </summary>
public sealed class MainThreadContext : SynchronizationContext
{
    private readonly Lock _lock = new();
    private readonly int _threadId = Environment.CurrentManagedThreadId;
    private List<Work> _posted = [];
    private List<Work> _running = [];

    private readonly record struct Work(SendOrPostCallback Callback, object? State);

    /// <summary>Makes a context for the calling thread and installs it there.</summary>
    public static MainThreadContext Install()
    {
        var context = new MainThreadContext();
        SetSynchronizationContext(context);
        return context;
    }

    public override void Post(SendOrPostCallback d, object? state)
    {
        lock (_lock)
        {
            _posted.Add(new Work(d, state));
        }
    }

    /// <summary>Runs the callback and returns when it has run: at once on the main thread, else in the next frame.</summary>
    public override void Send(SendOrPostCallback d, object? state)
    {
        if (Environment.CurrentManagedThreadId == _threadId)
        {
            d(state);
            return;
        }

        var done = new TaskCompletionSource();
        Post(_ => RunAndReport(d, state, done), null);
        done.Task.GetAwaiter().GetResult();
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Runs what was posted before this call. Called by the host, once a frame.</summary>
    public void RunPosted()
    {
        lock (_lock)
        {
            (_posted, _running) = (_running, _posted);
        }

        var done = 0;
        try
        {
            while (done < _running.Count)
            {
                var work = _running[done++];
                work.Callback(work.State);
            }
        }
        finally
        {
            KeepUnfinished(done);
        }
    }

    /// <summary>A callback that fails must not take those after it along: they run in the next frame.</summary>
    private void KeepUnfinished(int done)
    {
        if (done < _running.Count)
        {
            lock (_lock)
            {
                _posted.InsertRange(0, _running.Skip(done));
            }
        }

        _running.Clear();
    }

    private static void RunAndReport(SendOrPostCallback callback, object? state, TaskCompletionSource done)
    {
        try
        {
            callback(state);
            done.SetResult();
        }
        catch (Exception error)
        {
            done.SetException(error);
        }
    }
}
