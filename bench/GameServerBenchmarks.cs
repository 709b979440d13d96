/*
 * Compares a command's round trip to a game server on this machine with an echo of 110 bytes over
 * a loopback connection. The set-up opens the stage, points the device paths to a temporary folder
 * and writes the configuration there before it starts the framework, the server, the session and
 * the echo. The benchmarks hand their tasks to Wait, which runs frames of the stage until the work
 * is done.
 */
using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using BenchmarkDotNet.Attributes;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Benchmarks;

/// <summary>
/// What a command costs from the game to the server of this machine and back, beside the same number of bytes that are
/// merely sent back over the same kind of connection.
/// </summary>
[MemoryDiagnoser]
[ShortRunJob]
public class GameServerBenchmarks
{
    /// <summary>
    /// Round trips in one invocation. BenchmarkDotNet divides the time by it, so each benchmark has
    /// to make exactly this many.
    /// </summary>
    private const int Rounds = 1000;
    private const int RequestSize = 110;

    private readonly string _folder = Directory.CreateTempSubdirectory("benchmark").FullName;
    private readonly byte[] _buffer = new byte[RequestSize];
    private readonly Socket _echo = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    private Stage? _stage;
    private IFramework? _framework;
    private GameServerHost? _server;
    private IGameServer? _session;
    private IConnection? _connection;

    [GlobalSetup]
    public void SetUp()
    {
        _stage = Stage.Open(TimeProvider.System);
        Device.ContentPath = Device.PersistentDataPath = _folder;
        WriteConfiguration();
        _framework = Initializer.Initialize();
        // The system picks a free port for 0, and the session reads it from the server below. The
        // text is the same as GameServerIntegrityText in the configuration.
        _server = new GameServerHost(new ServiceWorld(_folder, TimeProvider.System, new SecureRandom(), "abcde"), port: 0);
        _session = _framework.GetService<IGameServer>()!;
        var login = new LoginVisitorRequest { Name = "Ana", SecretKey = "secret" };
        _framework.GetService<ILoginRequestHelper>()!.Fill(login);
        Wait(_session.ConnectAsync(login, "127.0.0.1", _server.Port, secure: false));
        _connection = Wait(ConnectEchoAsync());
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        _framework!.Dispose();
        _echo.Dispose();
        _server!.DisposeAsync().AsTask().Wait();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark(OperationsPerInvoke = Rounds, Baseline = true)]
    public void Echo() => Wait(EchoAsync());

    [Benchmark(OperationsPerInvoke = Rounds)]
    public void Command() => Wait(SendAsync());

    /// <summary>All at once, as far as the server lets them.</summary>
    [Benchmark(OperationsPerInvoke = Rounds)]
    public void Command_among_many() => Wait(Task.WhenAll(Enumerable.Range(0, Rounds).Select(_ => _session!.SendAsync(new TimeRequest()))));

    /// <summary>
    /// One buffer serves both directions, which works because the write is awaited before the read
    /// fills it again.
    /// </summary>
    private async Task EchoAsync()
    {
        for (var round = 0; round < Rounds; round++)
        {
            await _connection!.WriteAsync(_buffer, 0, RequestSize, required: -1).ConfigureAwait(false);
            await _connection.ReadAsync(_buffer, 0, RequestSize, required: -1).ConfigureAwait(false);
        }
    }

    private async Task SendAsync()
    {
        for (var round = 0; round < Rounds; round++)
        {
            await _session!.SendAsync(new TimeRequest());
        }
    }

    private void WriteConfiguration() => File.WriteAllText(
        Path.Combine(_folder, $"Configuration_{Device.PlatformName}.json"),
        new JsonObject
        {
            ["Environment"] = "Local",
            ["GamePrefix"] = "kelvar",
            ["GameKey"] = "KELVAR",
            ["GameVersion"] = "2.0.0",
            ["GameServerIntegrityText"] = "abcde",
        }.ToJsonString());

    /// <summary>
    /// Binding to port 0 lets the system choose, and LocalEndPoint tells the result. The connection
    /// can be made before it is accepted, as a listening socket keeps it in its queue.
    /// </summary>
    private async Task<IConnection> ConnectEchoAsync()
    {
        _echo.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        _echo.Listen();
        var port = (ushort)((IPEndPoint)_echo.LocalEndPoint!).Port;
        var connection = await _framework!.GetService<IConnectionManager>()!.ConnectAsync("127.0.0.1", port, null, null, secure: false, default);
        // Not awaited, since this loop goes on until the connection ends.
        _ = SendBackAsync(await _echo.AcceptAsync());
        return connection;
    }

    /// <summary>
    /// Sends back just what came in: if 110 bytes arrive as 60 and 50, they return in those two
    /// parts. A count of 0 means that the other side has closed, and ends the loop.
    /// </summary>
    private static async Task SendBackAsync(Socket client)
    {
        client.NoDelay = true;
        var buffer = new byte[RequestSize];
        while (await client.ReceiveAsync(buffer).ConfigureAwait(false) is > 0 and var count)
        {
            await client.SendAsync(buffer.AsMemory(0, count)).ConfigureAwait(false);
        }
    }

    private T Wait<T>(Task<T> work)
    {
        Wait((Task)work);
        return work.Result;
    }

    /// <summary>
    /// Runs frames on the calling thread, so the stage must be open before the first call.
    /// GetResult then throws the work's own exception, not an AggregateException around it.
    /// </summary>
    private void Wait(Task work)
    {
        while (!work.IsCompleted)
        {
            _stage!.RunFrame();
        }

        work.GetAwaiter().GetResult();
    }
}
