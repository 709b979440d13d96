using System.Net.Sockets;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// A TCP connection that never blocks a thread: what the socket cannot take at once is queued and goes on when the socket
/// thread finds it ready.
/// </summary>
internal sealed class SocketConnection : IConnection
{
    /// <summary>May be taken again by its holder: the idle handler is called under it and may use the connection.</summary>
    private readonly Lock _lock = new();
    private readonly Socket _socket;
    private readonly Queue<IoOperation> _reads = new();
    private readonly Queue<IoOperation> _writes = new();
    private readonly IdleWatch _idle;
    private readonly SocketWait _wait;
    private readonly ConnectionEnd _end;

    /// <param name="socket">Connected and not blocking; it now belongs to the connection.</param>
    public SocketConnection(ISocketManager manager, TaskScheduler scheduler, Socket socket, TimeProvider clock)
    {
        _socket = socket;
        _idle = new IdleWatch(clock);
        _wait = new SocketWait(manager, scheduler, socket, OnWaitEnded);
        _end = new ConnectionEnd(socket);
    }

    /// <summary>Begins to watch for silence, or ends it when there is no handler.</summary>
    public void WatchIdle(ConnectionIdleHandler? handler)
    {
        lock (_lock)
        {
            _idle.Handler = handler;
            UpdateWait();
        }
    }

    public Task<int> ReadAsync(byte[] buffer, int offset, int count, int required)
    {
        (count, required) = BufferRange.Check(buffer, offset, count, required);
        return Start(new ReadOperation(buffer, offset, count, required), _reads);
    }

    public Task<int> WriteAsync(byte[] buffer, int offset, int count, int required)
    {
        (count, required) = BufferRange.Check(buffer, offset, count, required);
        return Start(new WriteOperation(buffer, offset, count, required), _writes);
    }

    public Task CloseAsync(CloseType type)
    {
        lock (_lock)
        {
            if (!_end.TryBegin(type, out var closed))
            {
                return Task.FromException(new SocketException((int)SocketError.NotConnected));
            }

            GoOn();
            return closed;
        }
    }

    private Task<int> Start(IoOperation operation, Queue<IoOperation> queue)
    {
        lock (_lock)
        {
            if (_end.Refusal(isRead: queue == _reads) is { } refusal)
            {
                return Task.FromException<int>(new SocketException((int)refusal));
            }

            if (queue.Count == 0 && operation.WantsBytes && TryFinish(operation))
            {
                operation.Finish();
                return operation.Task;
            }

            queue.Enqueue(operation);
            GoOn();
            return operation.Task;
        }
    }

    /// <summary>Moves what the socket takes now. Not finished are also the last read of a stream and a failed operation.</summary>
    private bool TryFinish(IoOperation operation)
    {
        switch (operation.Advance(_socket))
        {
            case IoProgress.Done:
                _idle.Touch();
                return true;
            case IoProgress.EndOfStream when operation is ReadOperation:
                _end.OnPeerEnded();
                return false;
            case IoProgress.Failed:
                _end.Fail(new SocketException((int)operation.Error));
                return false;
            default:
                return false;
        }
    }

    /// <summary>Goes on with what was queued. It runs on the connection's scheduler, and so do those who hear of their bytes.</summary>
    private void OnWaitEnded(Task<SocketEvent> wait)
    {
        var ready = wait.IsCompletedSuccessfully ? wait.Result : SocketEvent.None;
        lock (_lock)
        {
            if (wait.Exception is { } error)
            {
                _end.Fail(error.Unwrap());
            }
            else if (wait.IsCanceled && !_wait.IsGivenUp)
            {
                // The socket thread has ended, and would drop every further wait at once.
                _end.Fail(new SocketException((int)SocketError.OperationAborted));
            }

            _wait.Clear();
        }

        if (ready.HasFlag(SocketEvent.Read))
        {
            Drain(_reads);
        }

        if (ready.HasFlag(SocketEvent.Write))
        {
            Drain(_writes);
        }

        lock (_lock)
        {
            CheckIdle();
            GoOn();
        }
    }

    private void Drain(Queue<IoOperation> queue)
    {
        while (TakeFinished(queue) is { } operation)
        {
            operation.Finish();
        }
    }

    private IoOperation? TakeFinished(Queue<IoOperation> queue)
    {
        lock (_lock)
        {
            return !_end.IsForced && queue.TryPeek(out var operation) && TryFinish(operation) ? queue.Dequeue() : null;
        }
    }

    private void CheckIdle()
    {
        try
        {
            _idle.Check();
        }
        catch (Exception error)
        {
            _end.Fail(error);
        }
    }

    /// <summary>Ends the connection when it is time, or else waits for what it needs next.</summary>
    private void GoOn()
    {
        if (!_end.IsDue(_writes.Count > 0))
        {
            UpdateWait();
        }
        else if (_wait.IsPending)
        {
            // The socket thread lets go of the socket first; the end of the wait leads here again.
            _wait.Cancel();
        }
        else
        {
            FailAll(_reads);
            FailAll(_writes);
            _end.Complete();
        }
    }

    private void FailAll(Queue<IoOperation> queue)
    {
        while (queue.TryDequeue(out var operation))
        {
            operation.Fail(_end.Reason);
        }
    }

    private void UpdateWait()
    {
        var events = (_reads.Count > 0 ? SocketEvent.Read : SocketEvent.None) | (_writes.Count > 0 ? SocketEvent.Write : SocketEvent.None);
        if (_end.HasBegun || !_idle.AppliesTo(events))
        {
            _wait.Change(events, timeout: null);
        }
        else
        {
            _wait.Change(events | SocketEvent.Timeout, _idle.TimeLeft);
        }
    }
}
