using System.Net.Sockets;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The one wait that a connection has on the socket thread. Its owner's lock guards it.</summary>
/// <param name="onEnd">Called on the scheduler when a wait has ended, a cancelled one included.</param>
internal sealed class SocketWait(ISocketManager manager, TaskScheduler scheduler, Socket socket, Action<Task<SocketEvent>> onEnd)
{
    private CancellationTokenSource? _cancellation;
    private SocketEvent _events;

    public bool IsPending => _cancellation != null;

    /// <summary>Whether the owner itself has called the wait off.</summary>
    public bool IsGivenUp => _cancellation is { IsCancellationRequested: true };

    /// <summary>Waits for these events from now on. A wait for others is given up: its end brings the owner here again.</summary>
    public void Change(SocketEvent events, TimeSpan? timeout)
    {
        if (events == _events)
        {
            return;
        }

        if (IsPending)
        {
            Cancel();
        }
        else
        {
            _cancellation = new CancellationTokenSource();
            _events = events;
            manager.Select(socket, events, timeout, _cancellation.Token)
                .ContinueWith(onEnd, CancellationToken.None, TaskContinuationOptions.None, scheduler);
        }
    }

    public void Cancel() => _cancellation?.Cancel();

    /// <summary>Called by the owner when the wait has ended.</summary>
    public void Clear()
    {
        _cancellation?.Dispose();
        _cancellation = null;
        _events = SocketEvent.None;
    }
}
