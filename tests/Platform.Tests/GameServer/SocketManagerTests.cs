using System.Net;
using System.Net.Sockets;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class SocketManagerTests : IDisposable
{
    private readonly Transport _transport = new();
    private readonly Socket _silent = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);

    public SocketManagerTests() => _silent.Bind(new IPEndPoint(IPAddress.Loopback, 0));

    public void Dispose()
    {
        _transport.Dispose();
        _silent.Dispose();
    }

    [Fact]
    public async Task Waits_end_with_what_happened()
    {
        Assert.Equal(SocketEvent.Timeout, await Select(SocketEvent.Read, TimeSpan.Zero));
        Assert.Equal(SocketEvent.Write, await Select(SocketEvent.Read | SocketEvent.Write, null));

        _silent.SendTo([1], _silent.LocalEndPoint!);
        Assert.Equal(SocketEvent.Read | SocketEvent.Write, await Select(SocketEvent.Read | SocketEvent.Write, null));
    }

    [Fact]
    public async Task Waits_end_as_cancelled_with_their_token_and_with_the_thread()
    {
        using var cancellation = new CancellationTokenSource();
        var cancelled = Select(SocketEvent.Read, null, cancellation.Token);
        cancellation.Cancel();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => cancelled);

        var left = Select(SocketEvent.Read, null);
        _transport.Sockets.Dispose();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => left);
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => Select(SocketEvent.Read, null));
    }

    [Fact]
    public async Task A_connection_that_outlives_the_thread_ends_instead_of_waiting_again_and_again()
    {
        var (client, server) = await _transport.OpenAsync();
        await using var _ = server;
        var reading = client.ReadAsync(new byte[1], 0, 1, 1);

        await Task.Run(_transport.Sockets.Dispose, TestContext.Current.CancellationToken).WaitAsync(Transport.Limit, TestContext.Current.CancellationToken);
        await Task.WhenAny(reading).WaitAsync(Transport.Limit, TestContext.Current.CancellationToken);
        Assert.False(reading.IsCompletedSuccessfully);
    }

    [Fact]
    public async Task Scheduled_work_runs_on_one_thread_until_the_thread_ends()
    {
        // Until the thread has begun, the pool does its work.
        var (_, server) = await _transport.OpenAsync();
        await using var _ = server;
        var threads = await Task.WhenAll(Enumerable.Range(0, 100).Select(_ => ThreadName()));
        Assert.Equal(["SocketManager"], threads.Distinct());

        _transport.Sockets.Dispose();
        Assert.NotEqual("SocketManager", await ThreadName());
    }

    private Task<string?> ThreadName() => Task.Factory.StartNew(
        () => Thread.CurrentThread.Name, CancellationToken.None, TaskCreationOptions.None, _transport.Scheduler.Scheduler).WaitAsync(Transport.Limit);

    private Task<SocketEvent> Select(SocketEvent events, TimeSpan? timeout, CancellationToken token = default) =>
        _transport.Sockets.Select(_silent, events, timeout, token).WaitAsync(Transport.Limit);
}
