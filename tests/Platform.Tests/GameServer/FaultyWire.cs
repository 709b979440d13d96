/*
 * Relays TCP bytes between clients and a server on loopback and puts faults into the stream at
 * seeded random offsets. The accept loop, started by the constructor, pairs each client socket
 * with a new server socket. Two copy loops per pair, one for each direction, then count down to
 * their own next fault. Disposal closes the listener and the sockets, and the exceptions this
 * raises end the accept loop and the pending reads.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Kelvar.Platform.Tests.GameServer;

/// <summary>
/// Stands between client and server and lets the bytes through, until somewhere in the middle one of the things happens
/// that happen to connections.
/// </summary>
internal sealed class FaultyWire : IDisposable
{
    /// <summary>
    /// Exclusive upper bound: a draw gives 0 to 5999 bytes until the next fault, so one may strike
    /// before the first byte.
    /// </summary>
    private const int LatestFault = 6000;

    private static readonly byte[] HugeFrame = [0x88, 0x7F, 0xFF, 0xFF, 0xFF];

    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly ConcurrentBag<Socket> _sockets = [];
    private readonly Random _random;
    private readonly int _serverPort;
    /// <summary>
    /// Written by the copy loops and read from the test's thread, hence Volatile on both sides. It
    /// is zero until the first bytes come.
    /// </summary>
    private long _lastTraffic;

    public FaultyWire(int serverPort, int seed)
    {
        _serverPort = serverPort;
        _random = new Random(seed);
        // Port 0 lets the system choose, so Port can be read only once the listener has started.
        _listener.Start();
        _ = AcceptAsync();
    }

    /// <summary>
    /// Delay has to stay last, since BreakAsync draws from 0 up to and including its value.
    /// </summary>
    private enum Fault
    {
        Cut,
        Reset,
        Garbage,
        HugeFrame,
        EndlessTree,
        Silence,
        Delay,
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Whether the wire breaks.</summary>
    public bool Breaks { get; set; } = true;

    /// <summary>The timestamp at which bytes last came from either side.</summary>
    public long LastTraffic => Volatile.Read(ref _lastTraffic);

    public int FaultCount { get; private set; }

    public void Dispose()
    {
        _listener.Dispose();
        foreach (var socket in _sockets)
        {
            socket.Dispose();
        }
    }

    /// <summary>
    /// The last two header bytes hold Size, high byte first: 60,000 is 0xEA60, so 0xEA and 0x60.
    /// The three-byte level then repeats 20,000 times, which fills exactly that length.
    /// </summary>
    private static byte[] MakeEndlessTree()
    {
        const int Size = 60_000;
        byte[] level = [17, 0, 1];
        return [0x80, Size >> 8, Size & 0xFF, .. Enumerable.Repeat(level, Size / level.Length).SelectMany(bytes => bytes)];
    }

    private async Task AcceptAsync()
    {
        try
        {
            while (true)
            {
                var client = await _listener.AcceptSocketAsync().ConfigureAwait(false);
                var server = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
                client.NoDelay = true;
                // Both sockets are noted before connecting, so that Dispose reaches them even
                // while the connect is pending.
                _sockets.Add(client);
                _sockets.Add(server);
                await server.ConnectAsync(IPAddress.Loopback, _serverPort).ConfigureAwait(false);
                Join(client, server);
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    private void Join(Socket client, Socket server)
    {
        // Each direction gets its own Random, because the two loops run at the same time and
        // Random is not thread-safe.
        _ = CopyAsync(client, server, new Random(_random.Next()));
        _ = CopyAsync(server, client, new Random(_random.Next()));
    }

    private async Task CopyAsync(Socket from, Socket to, Random random)
    {
        var buffer = new byte[4096];
        var faultAt = random.Next(LatestFault);
        try
        {
            while (await from.ReceiveAsync(buffer).ConfigureAwait(false) is > 0 and var count)
            {
                Volatile.Write(ref _lastTraffic, TimeProvider.System.GetTimestamp());
                var data = buffer.AsMemory(0, count);
                // With faultAt 100 and 300 bytes read, 100 go out, the fault happens, and the
                // other 200 follow below with a newly drawn offset.
                if (Breaks && faultAt < count)
                {
                    await SendAsync(to, data[..faultAt]).ConfigureAwait(false);
                    await BreakAsync(from, to, random).ConfigureAwait(false);
                    data = data[faultAt..];
                    faultAt = random.Next(LatestFault);
                }

                // Counts down by what is passed on. A draw of 50 with 200 bytes in hand becomes 0,
                // so the next fault waits for the next read.
                faultAt = Math.Max(0, faultAt - data.Length);
                await SendAsync(to, data).ConfigureAwait(false);
            }

            // A read of zero bytes means the sender has finished. Only the sending half is closed,
            // so answers can still come back the other way.
            to.Shutdown(SocketShutdown.Send);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            from.Dispose();
            to.Dispose();
        }
    }

    private static async Task SendAsync(Socket to, ReadOnlyMemory<byte> data)
    {
        while (data.Length > 0)
        {
            data = data[await to.SendAsync(data).ConfigureAwait(false)..];
        }
    }

    private async Task BreakAsync(Socket from, Socket to, Random random)
    {
        FaultCount++;
        switch ((Fault)random.Next((int)Fault.Delay + 1))
        {
            case Fault.Cut:
                // At least one byte is always left to send after a fault, so the next send fails
                // on the closed socket and the catch in CopyAsync closes the other side too.
                to.Dispose();
                break;
            case Fault.Reset:
                // Lingering for zero seconds turns the close into a reset, so it must be set
                // before the sockets are disposed.
                to.LingerState = from.LingerState = new LingerOption(true, 0);
                to.Dispose();
                from.Dispose();
                break;
            case Fault.Garbage:
                var garbage = new byte[random.Next(1, 200)];
                random.NextBytes(garbage);
                await SendAsync(to, garbage).ConfigureAwait(false);
                break;
            case Fault.HugeFrame:
                await SendAsync(to, HugeFrame).ConfigureAwait(false);
                break;
            case Fault.EndlessTree:
                await SendAsync(to, MakeEndlessTree()).ConfigureAwait(false);
                break;
            case Fault.Silence:
                // Stops this direction for good while both sockets stay open, so neither side is
                // told anything.
                await Task.Delay(Timeout.InfiniteTimeSpan, TimeProvider.System).ConfigureAwait(false);
                break;
            case Fault.Delay:
                await Task.Delay(TimeSpan.FromMilliseconds(2), TimeProvider.System).ConfigureAwait(false);
                break;
        }
    }
}
