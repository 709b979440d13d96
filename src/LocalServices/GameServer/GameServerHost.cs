/*
 * Accepts clients on a port of this machine and runs a ClientConnection for each, with one World
 * and one CommandRunner shared among them, and keeps their tasks so that DisposeAsync can wait for
 * them.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;
using System.Reflection;

namespace Kelvar.LocalServices.GameServer;

/// <summary>A game server for the programs of this machine.</summary>
public sealed class GameServerHost : IAsyncDisposable
{
    private readonly ConcurrentDictionary<ClientConnection, Task> _clients = new();
    private readonly LoopbackListener _listener;
    private readonly Task _accepting;

    /// <param name="port">0 for any free one.</param>
    /// <param name="handlers">Where there are more command handlers than those of this library.</param>
    public GameServerHost(ServiceWorld world, int port, params Assembly[] handlers)
    {
        World = world;
        Commands = new CommandRunner(new CommandTable(handlers.Prepend(typeof(GameServerHost).Assembly)));
        _listener = new LoopbackListener(port);
        // Comes last, since a client may be served at once and needs World and Commands.
        _accepting = _listener.AcceptAsync(Serve);
    }

    public ServiceWorld World { get; }

    public int Port => _listener.Port;

    internal CommandRunner Commands { get; }

    public async ValueTask DisposeAsync()
    {
        // No new client may come while the others are ended, and the due work stops only after
        // their last commands.
        _listener.Dispose();
        await _accepting.ConfigureAwait(false);
        foreach (var (client, serving) in _clients)
        {
            client.Dispose();
            await serving.ConfigureAwait(false);
        }

        World.Due.DoNow<ClockKeeper>();
        World.Due.Dispose();
    }

    private void Serve(Socket socket)
    {
        socket.NoDelay = true;
        var client = new ClientConnection(this, socket);
        var serving = _clients[client] = client.RunAsync();
        // The entry is already there, so even a task that has ended by now gets removed.
        serving.ContinueWith(_ => _clients.TryRemove(client, out var _), TaskScheduler.Default);
    }
}
