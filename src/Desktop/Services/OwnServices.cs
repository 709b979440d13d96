using System.Diagnostics;
using System.Globalization;
using Kelvar.Desktop.Commands;
using Kelvar.Engine;

namespace Kelvar.Desktop.Services;

/// <summary>
/// The services that the game brings along, as a process of their own that ends with this one. When it ends earlier it is started
/// again at the same addresses, or the player would be left trying to reconnect to nothing.
/// </summary>
internal sealed class OwnServices : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan LongestGoodbye = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan PauseBetweenStarts = TimeSpan.FromSeconds(5);

    private readonly string[] _options;
    private Process _process;
    private ServiceAddresses? _addresses;
    private long? _lastRevival;
    private volatile string? _lastComplaint;

    private OwnServices(string[] options)
    {
        _options = options;
        _process = Launch(port: 0, webPort: 0);
    }

    /// <summary>Starts them and returns at once: they need a moment, in which the window can open.</summary>
    /// <param name="options">Further words for their command line.</param>
    public static OwnServices Start(params string[] options) => new(options);

    public ServerOptions WaitForAddresses()
    {
        var reading = _process.StandardOutput.ReadLineAsync();
        var answered = reading.Wait(Patience);
        return answered && ServiceAddresses.TryParse(reading.Result, out _addresses)
            ? new ServerOptions("127.0.0.1", _addresses.GamePort, _addresses.WebRoot, DevelopmentSecrets.Current.ForServer)
            : throw new UserErrorException(answered
                ? FindOutWhyTheyEnded()
                : Device.Say(
                    $"The game's services have not started within {Patience.TotalSeconds} seconds. Start the game again.",
                    $"Die Dienste des Spiels sind nach {Patience.TotalSeconds} Sekunden noch nicht bereit. Starte das Spiel noch einmal."));
    }

    /// <summary>Called between frames.</summary>
    public void KeepAlive()
    {
        if (_addresses == null || !_process.HasExited || (_lastRevival is { } last && TimeProvider.System.GetElapsedTime(last) < PauseBetweenStarts))
        {
            return;
        }

        Log.Warning($"The game's services have ended with code {_process.ExitCode} and are started again.");
        _lastRevival = TimeProvider.System.GetTimestamp();
        _process.Dispose();
        _process = Launch(_addresses.GamePort, new Uri(_addresses.WebRoot).Port);
    }

    public void Dispose()
    {
        _process.StandardInput.Close();
        _process.WaitForExit(LongestGoodbye);
        _process.Dispose();
    }

    private string FindOutWhyTheyEnded()
    {
        if (_process.WaitForExit(LongestGoodbye))
        {
            // Only this form waits for the last of their words.
            _process.WaitForExit();
        }

        return _lastComplaint ?? Device.Say(
            "The game's services could not start. Start the game again.", "Die Dienste des Spiels sind nicht gestartet. Starte das Spiel noch einmal.");
    }

    private void OnComplaint(object sender, DataReceivedEventArgs line)
    {
        if (line.Data != null)
        {
            Console.Error.WriteLine(_lastComplaint = line.Data);
        }
    }

    private Process Launch(int port, int webPort)
    {
        var program = Environment.ProcessPath ?? throw new UserErrorException("The game cannot find its own program file to start its services.");
        string[] words =
        [
            // Run by "dotnet", the program's own file is the first word.
            .. Path.GetFileNameWithoutExtension(program) == "dotnet" ? [typeof(OwnServices).Assembly.Location] : Array.Empty<string>(),
            "serve", "--port", port.ToString(CultureInfo.InvariantCulture), "--web-port", webPort.ToString(CultureInfo.InvariantCulture),
            ServeCommand.UntilInputEnds, .. _options,
        ];
        var process = Process.Start(new ProcessStartInfo(program, words)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { [Device.DataPathVariable] = Device.PersistentDataPath },
        })!;
        process.ErrorDataReceived += OnComplaint;
        process.BeginErrorReadLine();
        return process;
    }
}
