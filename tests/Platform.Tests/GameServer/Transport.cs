using System.Net;
using System.Net.Sockets;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.Platform.Tests.GameServer;

/// <summary>The program's own transport, and a listener on loopback for it to talk to.</summary>
internal sealed class Transport : IDisposable
{
    public static readonly TimeSpan Limit = TimeSpan.FromSeconds(60);

    private readonly TcpListener _listener;

    public Transport(IPAddress? address = null)
    {
        _listener = new TcpListener(address ?? IPAddress.Loopback, 0);
        _listener.Start();
        var scheduler = new SocketScheduler();
        Sockets = new SocketManager(scheduler, TimeProvider.System);
        Scheduler = scheduler;
        Connections = new ConnectionManager(new DnsResolver(), Sockets, scheduler, TimeProvider.System);
    }

    public SocketManager Sockets { get; }

    public SocketScheduler Scheduler { get; }

    public ConnectionManager Connections { get; }

    public IPEndPoint EndPoint => (IPEndPoint)_listener.LocalEndpoint;

    public Task<IConnection> ConnectAsync(ConnectionIdleHandler? idle = null, bool secure = false, CancellationToken token = default) =>
        Connections.ConnectAsync(EndPoint.Address.ToString(), (ushort)EndPoint.Port, Limit, idle, secure, token).WaitAsync(Limit);

    public async Task<Stream> AcceptAsync() => (await _listener.AcceptTcpClientAsync().WaitAsync(Limit)).GetStream();

    public async Task<(IConnection Client, Stream Server)> OpenAsync()
    {
        var client = await ConnectAsync();
        return (client, await AcceptAsync());
    }

    public void Dispose()
    {
        Sockets.Dispose();
        _listener.Dispose();
    }
}
