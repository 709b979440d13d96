using System.Net;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Opens connections: plain ones to this very machine only, and with a checked certificate to all others.</summary>
[Service(typeof(IConnectionManager))]
[method: Inject]
public sealed class ConnectionManager(
    IDnsResolver resolver, ISocketManager socketManager, ISocketScheduler socketScheduler, TimeProvider clock)
    : IConnectionManager
{
    public Task<IConnection> ConnectAsync(
        string hostname, ushort port, TimeSpan? timeout, ConnectionIdleHandler? idle, bool secure, CancellationToken token)
    {
        ArgumentException.ThrowIfNullOrEmpty(hostname);
        ArgumentOutOfRangeException.ThrowIfZero(port);
        return ConnectCheckedAsync(hostname, port, timeout, idle, secure, token);
    }

    private async Task<IConnection> ConnectCheckedAsync(
        string hostname, ushort port, TimeSpan? timeout, ConnectionIdleHandler? idle, bool secure, CancellationToken token)
    {
        var scheduler = socketScheduler.Scheduler;
        var address = await SocketOpener.ResolveAsync(resolver, hostname).WaitAsync(token).ConfigureAwait(false);
        var socket = await SocketOpener.ConnectAsync(socketManager, scheduler, new IPEndPoint(address, port), timeout, token)
            .ConfigureAwait(false);
        var connection = new SocketConnection(socketManager, scheduler, socket, clock);
        if (secure || !IPAddress.IsLoopback(address))
        {
            return await SecureConnection.AuthenticateAsync(connection, hostname, idle, callback: null, token).ConfigureAwait(false);
        }

        connection.WatchIdle(idle);
        return connection;
    }
}
