using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Kelvar.Game.Tests.Village;

/// <summary>The way to the game server. When it is pulled, nothing gets through and neither side is told.</summary>
internal sealed class Cable : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource _end = new();
    private readonly int _serverPort;
    private volatile CancellationTokenSource _connections = new();
    private volatile Trap? _trap;
    private volatile TaskCompletionSource? _dam;
    private volatile bool _isPulled;
    private volatile bool _hasLostAnswer;

    public Cable(int serverPort)
    {
        _serverPort = serverPort;
        _listener.Start();
        _ = Task.Run(() => UntilBrokenAsync(AcceptAsync()));
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    public bool IsPulled => _isPulled;

    /// <summary>Whether anything from the server has got lost since the game's command pulled it.</summary>
    public bool HasLostAnswer => _hasLostAnswer;

    /// <summary>Whether what the server says is kept on its way.</summary>
    public bool IsDammed => _dam != null;

    /// <summary>A command at which the connection ends, every time.</summary>
    public byte[]? HangsUpAt { get; set; }

    /// <summary>Pulls it when the game sends that command the next time.</summary>
    /// <param name="arrives">Whether the server still gets the command, so that only its answer is lost.</param>
    public void PullAt(string command, bool arrives) => _trap = new Trap(Encoding.ASCII.GetBytes(command), arrives);

    public void Disarm() => _trap = null;

    /// <summary>Keeps everything from the server back, in its order, until <see cref="Undam"/>.</summary>
    public void Dam() => _dam ??= new(TaskCreationOptions.RunContinuationsAsynchronously);

    public void Undam() => Interlocked.Exchange(ref _dam, null)?.SetResult();

    /// <summary>Ends the connections that there are, as the end of a server does.</summary>
    public void Break() => Interlocked.Exchange(ref _connections, new()).Cancel();

    /// <summary>Lets the same connections go on. What was sent meanwhile stays lost.</summary>
    public void Resume() => _isPulled = false;

    public void PlugIn()
    {
        Break();
        _isPulled = false;
    }

    public void Dispose()
    {
        _end.Cancel();
        Break();
        _listener.Dispose();
    }

    /// <summary>For whatever carries messages until one of its ends is closed.</summary>
    public static async Task UntilBrokenAsync(Task work)
    {
        try
        {
            await work;
        }
        catch (Exception end) when (end is IOException or SocketException or OperationCanceledException or ObjectDisposedException or InvalidOperationException
            or HttpRequestException or HttpListenerException)
        {
            // That is what a cable is here for.
        }
    }

    private async Task AcceptAsync()
    {
        while (true)
        {
            var game = await _listener.AcceptTcpClientAsync(_end.Token);
            _ = UntilBrokenAsync(ConnectAsync(game, _connections.Token));
        }
    }

    private async Task ConnectAsync(TcpClient game, CancellationToken broken)
    {
        using (game)
        using (var server = new TcpClient { NoDelay = true })
        {
            game.NoDelay = true;
            await server.ConnectAsync(IPAddress.Loopback, _serverPort, broken);
            await Task.WhenAny(
                UntilBrokenAsync(CarryAsync(game, server, isFromGame: true, broken)), UntilBrokenAsync(CarryAsync(server, game, isFromGame: false, broken)));
        }
    }

    private async Task CarryAsync(TcpClient from, TcpClient to, bool isFromGame, CancellationToken broken)
    {
        var bytes = new byte[1 << 16];
        while (await from.GetStream().ReadAsync(bytes, broken) is var count and > 0)
        {
            if (HangsUpAt is { } command && bytes.AsSpan(0, count).IndexOf(command) >= 0)
            {
                return;
            }

            if (!isFromGame && _dam is { } dam)
            {
                await dam.Task.WaitAsync(broken);
            }

            var arrives = !_isPulled;
            if (isFromGame && _trap is { } trap && bytes.AsSpan(0, count).IndexOf(trap.Command) >= 0)
            {
                _trap = null;
                _hasLostAnswer = false;
                _isPulled = true;
                arrives = trap.Arrives;
            }

            if (arrives)
            {
                await to.GetStream().WriteAsync(bytes.AsMemory(0, count), broken);
            }
            else if (!isFromGame)
            {
                _hasLostAnswer = true;
            }
        }
    }

    private sealed record Trap(byte[] Command, bool Arrives);
}
