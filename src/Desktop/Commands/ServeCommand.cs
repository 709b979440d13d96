/*
 * Runs the game's services without a window until a signal or the end of the input stops them. Run
 * takes and tests the options, then blocks on ServeAsync. That starts the host, sets the rules of
 * its world, prints the addresses and waits for one task, which either the signal handler or the
 * reader of the input completes. Leaving the method disposes the services.
 */
using Kelvar.Desktop.Services;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.Web;
using Ombrel.Tasks;
using OmbrelNet.Framework;

namespace Kelvar.Desktop.Commands;

/// <summary>Runs the stand-in services alone.</summary>
internal sealed class ServeCommand : Command
{
    /// <summary>Ends the services with the program that has started them, however that ends: its end closes their input.</summary>
    public const string UntilInputEnds = "--until-input-ends";

    public const string Cheats = "--cheats";

    private const int UsualPort = 17090;
    private const int LargestPort = ushort.MaxValue;

    public override string Name => "serve";

    public override string Help => $"""
          Runs the game's services on this machine until it is stopped. Only programs of this machine reach them.
          --port N             the port of the game server ({UsualPort}); 0 takes any free one
          --web-port M         the port of the web services; otherwise the next one
          --secret TEXT        the text that requests are signed with; otherwise the one that the game finds by itself
          --player NAME        makes everybody who begins to play that prepared player
          --age-law NAME       "COPPA" or "GDPR": asks players for their age, and keeps names and chat from children
          {Cheats}             carries out the commands with which a developer changes his account
          {UntilInputEnds}   stops when its input is closed too
        """;

    public override int Run(Arguments arguments)
    {
        StartProfile.Begin("services");
        var port = arguments.TakeNumber("--port", 0, LargestPort) ?? UsualPort;
        // Without options the ports are 17090 and 17091. Port 0 gives 0 here as well, and so does
        // 65535, since there is no port above it.
        var webPort = arguments.TakeNumber("--web-port", 0, LargestPort) ?? (port is 0 or LargestPort ? 0 : port + 1);
        var secret = arguments.TakeText("--secret") ?? DevelopmentSecrets.Current.ForServer;
        var untilInputEnds = arguments.TakeFlag(UntilInputEnds);
        var allowsCheats = arguments.TakeFlag(Cheats);
        var newcomer = arguments.TakeText("--player") is { } name ? PreparedPlayer.Load(name) : null;
        var ageLaw = TakeAgeLaw(arguments);
        arguments.ExpectNoMore();
        // Blocks until the services have ended. GetResult throws an error of the start as it is,
        // not wrapped in an AggregateException.
        ServeAsync(port, webPort, secret, newcomer, ageLaw, allowsCheats, untilInputEnds).GetAwaiter().GetResult();
        return 0;
    }

    /// <summary>
    /// Upper and lower case don't matter: "gdpr" becomes "GDPR". Without the option the result is
    /// null, which is allowed, and a name that isn't in AgeLimits ends in a message that lists
    /// those that are.
    /// </summary>
    private static string? TakeAgeLaw(Arguments arguments) =>
        arguments.TakeText("--age-law")?.ToUpperInvariant() is var law && (law == null || StatusDocument.AgeLimits.ContainsKey(law))
            ? law
            : throw new UsageException($"--age-law takes {string.Join(" or ", StatusDocument.AgeLimits.Keys)}.");

    private static async Task ServeAsync(int port, int webPort, string secret, PreparedPlayer? newcomer, string? ageLaw, bool allowsCheats, bool untilInputEnds)
    {
        // The thread that completes the task only marks it done. Otherwise the shutdown below
        // could run inside the signal handler.
        var stopped = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        // Set up before the services start, so a stop during the start is remembered and the wait
        // below ends at once. It is also disposed after them.
        using var signals = new EndSignals(Stop);

        var folder = Path.Combine(Device.PersistentDataPath, "LocalServices");
        await using var services = await ServiceHost.StartAsync(folder, TimeProvider.System, new SecureRandom(), secret, port, webPort);
        // Set before the addresses are printed, so whoever learns the ports from that line meets a
        // world with its rules in place.
        services.GameServer.World.Newcomer = newcomer;
        services.GameServer.World.AgeLaw = ageLaw;
        services.GameServer.World.AllowsCheats = allowsCheats;
        // With port 0 the real ports are known only now, so this line is the place to learn them.
        Console.WriteLine(new ServiceAddresses(services.GameServer.Port, services.Web.RootUrl));

        // The first player is on the way, and shall not wait for the content.
        _ = Task.Run(() => services.GameServer.World.Content.Game);
        if (untilInputEnds)
        {
            _ = Task.Run(() =>
            {
                // What is typed is thrown away. Read blocks until there is input and gives -1 at
                // its end, which is why this has a task of its own.
                while (Console.Read() >= 0)
                {
                }

                stopped.TrySetResult();
            });
        }

        await stopped.Task;

        // The end of a session tells everybody at once, and the game still has something to report.
        void Stop()
        {
            // With --until-input-ends a signal does nothing here, and only the closed input
            // completes the task.
            if (!untilInputEnds)
            {
                stopped.TrySetResult();
            }
        }
    }
}
