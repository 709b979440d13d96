using System.Runtime.InteropServices;
using Kelvar.Desktop.Services;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using Kelvar.LocalServices.Web;

namespace Kelvar.Desktop.Commands;

/// <summary>Runs the stand-in services alone.</summary>
internal sealed class ServeCommand : Command
{
    private const int LargestPort = ushort.MaxValue;

    public override string Name => "serve";

    public override string Help => """
          Runs the game's services on this machine until it is stopped. Only programs of this machine reach them.
          --port N           the port of the game server; 0 takes any free one
          --web-port M       the port of the web services; otherwise the next one
          --secret TEXT      the text that requests are signed with; otherwise the one that the game finds by itself
        """;

    public override int Run(Arguments arguments)
    {
        var port = arguments.TakeNumber("--port", 0, LargestPort) ?? throw new UsageException("serve needs --port N.");
        var webPort = arguments.TakeNumber("--web-port", 0, LargestPort) ?? (port is 0 or LargestPort ? 0 : port + 1);
        var secret = arguments.TakeText("--secret") ?? DevelopmentSecrets.Get(DevelopmentSecrets.GameServer);
        arguments.ExpectNoMore();
        ServeAsync(port, webPort, secret).GetAwaiter().GetResult();
        return 0;
    }

    private static async Task ServeAsync(int port, int webPort, string secret)
    {
        var stopped = new TaskCompletionSource();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);

        var accounts = new AccountStore(Path.Combine(Device.PersistentDataPath, "LocalServices", "Accounts"));
        var world = new ServiceWorld(accounts, TimeProvider.System, new SecureRandom(), secret);
        await using var gameServer = new GameServerHost(world, port);
        await using var webServices = await WebServices.StartAsync(webPort);
        Console.WriteLine($"Game server 127.0.0.1:{gameServer.Port}, web services {webServices.RootUrl}");
        await stopped.Task;

        void Stop(PosixSignalContext signal)
        {
            signal.Cancel = true;
            stopped.TrySetResult();
        }
    }
}
