using System.Net.Sockets;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class SocketConnectionTests : IDisposable
{
    private readonly Transport _transport = new();

    public void Dispose() => _transport.Dispose();

    [Fact]
    public async Task A_read_ends_when_the_required_bytes_have_come()
    {
        var (client, server) = await _transport.OpenAsync();
        var buffer = new byte[8];
        var read = client.ReadAsync(buffer, 1, 6, required: 4);

        await server.WriteAsync(new byte[] { 1 });
        await server.FlushAsync();
        Assert.False(read.IsCompleted);
        await server.WriteAsync(new byte[] { 2, 3, 4 });

        Assert.Equal(4, await read.WaitAsync(Transport.Limit));
        Assert.Equal("00 01 02 03 04 00 00 00", Bytes.ToText(buffer));
    }

    [Fact]
    public async Task More_than_the_socket_takes_at_once_arrives_whole_in_both_directions()
    {
        var (client, server) = await _transport.OpenAsync();
        var sent = new byte[5_000_000];
        new Random(1).NextBytes(sent);

        var writes = Task.WhenAll(client.WriteAsync(sent, 0, 3_000_000, -1), client.WriteAsync(sent, 3_000_000, -1, -1));
        var echoed = new byte[sent.Length];
        var read = client.ReadAsync(echoed, 0, -1, -1);
        var received = new byte[sent.Length];
        await server.ReadExactlyAsync(received).AsTask().WaitAsync(Transport.Limit);
        await server.WriteAsync(received).AsTask().WaitAsync(Transport.Limit);

        Assert.Equal(sent.Length, (await writes.WaitAsync(Transport.Limit)).Sum());
        Assert.Equal(sent.Length, await read.WaitAsync(Transport.Limit));
        Assert.True(sent.AsSpan().SequenceEqual(echoed));
    }

    [Fact]
    public async Task The_end_of_the_peers_stream_fails_reads_and_closes_the_connection()
    {
        var (client, server) = await _transport.OpenAsync();
        var read = client.ReadAsync(new byte[1], 0, 1, 1);

        server.Dispose();

        Assert.Equal(SocketError.Shutdown, await Failure(read));
        Assert.Equal(SocketError.Shutdown, await Failure(client.ReadAsync(new byte[1], 0, 1, 1)));
        Assert.Equal(SocketError.NotConnected, await Failure(client.CloseAsync(CloseType.Immediate)));
    }

    [Theory]
    [InlineData(CloseType.Immediate, SocketError.Shutdown)]
    [InlineData(CloseType.Forced, SocketError.ConnectionReset)]
    public async Task A_close_fails_the_waiting_reads_and_happens_once(CloseType type, SocketError expected)
    {
        var (client, server) = await _transport.OpenAsync();
        var read = client.ReadAsync(new byte[1], 0, 1, 1);
        await client.WriteAsync([7], 0, 1, 1);

        await client.CloseAsync(type).WaitAsync(Transport.Limit);

        Assert.Equal(expected, await Failure(read));
        Assert.Equal(SocketError.NotConnected, await Failure(client.CloseAsync(type)));
        if (type == CloseType.Immediate)
        {
            Assert.Equal(7, server.ReadByte());
            Assert.Equal(-1, server.ReadByte());
        }
    }

    [Fact]
    public async Task A_graceful_close_goes_on_reading_until_the_peer_ends()
    {
        var (client, server) = await _transport.OpenAsync();
        var close = client.CloseAsync(CloseType.Graceful);

        Assert.Equal(SocketError.Shutdown, await Failure(client.WriteAsync([1], 0, 1, 1)));
        server.WriteByte(9);
        var buffer = new byte[1];
        await client.ReadAsync(buffer, 0, 1, 1).WaitAsync(Transport.Limit);
        Assert.Equal(9, buffer[0]);
        Assert.False(close.IsCompleted);

        server.Dispose();
        Assert.Equal(SocketError.Shutdown, await Failure(client.ReadAsync(buffer, 0, 1, 1)));
        await close.WaitAsync(Transport.Limit);
    }

    [Fact]
    public async Task Nobody_listening_is_reported()
    {
        using var port = new ReservedPort();

        Assert.Equal(
            SocketError.ConnectionRefused,
            await Failure(_transport.Connections.ConnectAsync("127.0.0.1", (ushort)port.Number, null, null, secure: false, default)));
    }

    private static async Task<SocketError> Failure(Task task) =>
        (await Assert.ThrowsAsync<SocketException>(() => task.WaitAsync(Transport.Limit))).SocketErrorCode;
}
