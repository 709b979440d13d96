using System.Diagnostics;
using Kelvar.Desktop.Commands;
using Kelvar.Engine;

namespace Kelvar.Desktop.Services;

/// <summary>The services that the game brings along, as a process of their own that ends with this one.</summary>
internal sealed class OwnServices : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private static readonly TimeSpan LongestGoodbye = TimeSpan.FromSeconds(3);

    private readonly Process _process;

    private OwnServices(Process process) => _process = process;

    /// <summary>Starts them and returns at once: they need a moment, in which the window can open.</summary>
    public static OwnServices Start()
    {
        var program = Environment.ProcessPath ?? throw new UserErrorException("The game cannot find its own program file to start its services.");
        var start = new ProcessStartInfo(program)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            Environment = { [Device.DataPathVariable] = Device.PersistentDataPath },
        };

        // Run by "dotnet", the program's own file is the first word.
        if (Path.GetFileNameWithoutExtension(program) == "dotnet")
        {
            start.ArgumentList.Add(typeof(OwnServices).Assembly.Location);
        }

        foreach (var word in new[] { "serve", "--port", "0", ServeCommand.UntilInputEnds })
        {
            start.ArgumentList.Add(word);
        }

        return new OwnServices(Process.Start(start)!);
    }

    public ServerOptions WaitForAddresses()
    {
        var reading = _process.StandardOutput.ReadLineAsync();
        var answered = reading.Wait(Patience);
        return answered && ServiceAddresses.TryParse(reading.Result, out var addresses)
            ? new ServerOptions("127.0.0.1", addresses.GamePort, addresses.WebRoot, DevelopmentSecrets.Get(DevelopmentSecrets.GameServer))
            : throw new UserErrorException(answered
                ? "The game's services could not start: the line above says why."
                : $"The game's services have not started within {Patience.TotalSeconds} seconds. Start the game again.");
    }

    public void Dispose()
    {
        _process.StandardInput.Close();
        _process.WaitForExit(LongestGoodbye);
        _process.Dispose();
    }
}
