using System.Net.Sockets;
using Ombrel.Tasks;

namespace OmbrelNet.Framework;

/// <summary>Waits on sockets for everybody, on one thread.</summary>
public interface ISocketManager
{
    /// <summary>
    /// Ends on the socket thread, with all events that were found ready or with <see cref="SocketEvent.Timeout"/> alone.
    /// It is cancelled with the token, or when the socket is closed. A socket has at most one wait at a time.
    /// </summary>
    Task<SocketEvent> Select(Socket socket, SocketEvent events, TimeSpan? timeout, CancellationToken token);
}

/// <summary>Runs work on the socket thread.</summary>
public interface ISocketScheduler
{
    TaskSchedulerEx Scheduler { get; }
}
