/*
 * Passes posted debug events to two groups of listeners: synchronous ones run on the posting
 * thread, the others on a thread-pool worker fed by a queue. At most one worker runs at a time,
 * which keeps queued events in order, and it ends when the queue is empty. The lock guards the
 * queue, both listener lists and the flags, but is not held while listeners run.
 */
using System.Diagnostics.CodeAnalysis;
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IDebugEventMediator))]
public sealed class DebugEventMediator : IDebugEventMediator, IDisposable
{
    private readonly Lock _lock = new();
    private readonly Queue<DebugEvent> _queue = new();
    /// <summary>
    /// Set while no worker has anything left to deliver. It starts set, so Dispose returns at once
    /// if nothing was queued.
    /// </summary>
    private readonly ManualResetEventSlim _empty = new(true);
    private DebugEventDelegate? _sinkSync;
    private DebugEventDelegate? _sinkAsync;
    private bool _busy;
    private bool _disposed;

    public event DebugEventDelegate? Event
    {
        add => Change(value, (sink, listener) => sink + listener);
        remove => Change(value, (sink, listener) => sink - listener);
    }

    public bool IsWatched
    {
        get
        {
            lock (_lock)
            {
                return _sinkSync is not null || _sinkAsync is not null;
            }
        }
    }

    public void Post(DebugEvent debugEvent)
    {
        ArgumentNullException.ThrowIfNull(debugEvent, "event");
        DebugEventDelegate? synchronous;
        var start = false;
        lock (_lock)
        {
            ObjectDisposedException.ThrowIf(_disposed, this);
            synchronous = _sinkSync;
            if (_sinkAsync is not null)
            {
                _queue.Enqueue(debugEvent);
                // Only a post that finds no worker starts one; later posts just add to the queue.
                start = !_busy;
                _busy = true;
                _empty.Reset();
            }
        }

        // Runs outside the lock, so a slow listener does not hold up other posts.
        Deliver(synchronous, debugEvent);
        if (start)
        {
            ThreadPool.QueueUserWorkItem(_ => Process());
        }
    }

    /// <summary>Returns when everything posted before has been delivered.</summary>
    public void Dispose()
    {
        lock (_lock)
        {
            _disposed = true;
        }

        // Must stay outside the lock, which the worker needs to empty the queue. A queued listener
        // must not call Dispose, since the worker sets the event only after that listener returns.
        _empty.Wait();
    }

    /// <summary>What goes wrong in a listener must never reach the connections.</summary>
    private static void Deliver(DebugEventDelegate? listeners, DebugEvent debugEvent)
    {
        // Calling the listeners one by one lets the rest run after one has failed. A null list
        // gives no rounds.
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(debugEvent);
            }
            catch (Exception error)
            {
                Log.Error("A listener to debug events failed", error);
            }
        }
    }

    private void Process()
    {
        while (TryTake(out var listeners, out var debugEvent))
        {
            Deliver(listeners, debugEvent);
        }
    }

    private bool TryTake(out DebugEventDelegate? listeners, [NotNullWhen(true)] out DebugEvent? debugEvent)
    {
        lock (_lock)
        {
            // Read afresh for each event, so a listener removed meanwhile misses events that are
            // still queued.
            listeners = _sinkAsync;
            if (_queue.TryDequeue(out debugEvent))
            {
                return true;
            }

            // Cleared under the same lock that found the queue empty; otherwise a post in between
            // would count on a worker that is about to end.
            _busy = false;
            _empty.Set();
            return false;
        }
    }

    private void Change(DebugEventDelegate? listener, Func<DebugEventDelegate?, DebugEventDelegate?, DebugEventDelegate?> change)
    {
        listener.GetContext(out var synchronous, out var actual);
        lock (_lock)
        {
            // Adding and removing touch one list only, so a listener has to be classed the same
            // way both times.
            if (synchronous)
            {
                _sinkSync = change(_sinkSync, actual);
            }
            else
            {
                _sinkAsync = change(_sinkAsync, actual);
            }
        }
    }
}
