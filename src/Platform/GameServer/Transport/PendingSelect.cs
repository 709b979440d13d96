using System.Net.Sockets;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>One wait on one socket.</summary>
internal sealed class PendingSelect(Socket socket, SocketEvent events, MonotonicTime? expiration, CancellationToken token)
    : TaskCompletionSource<SocketEvent>(socket)
{
    public Socket Socket => socket;

    public SocketEvent Events => events;

    public MonotonicTime? Expiration => expiration;

    public CancellationTokenRegistration Registration { get; set; }

    /// <summary>What has been found ready so far in this round.</summary>
    public SocketEvent Ready { get; set; }

    public bool IsOver => Task.IsCompleted || token.IsCancellationRequested || socket.SafeHandle.IsClosed;

    /// <summary>Ends the wait, as cancelled when nothing else has ended it.</summary>
    public void Drop()
    {
        Registration.Dispose();
        TrySetCanceled(token);
    }
}
