using System.Diagnostics;
using Kelvar.Desktop.Services;
using Kelvar.Engine;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>Starts the game a few times on one data folder, each time as a process of its own. The goal is the village within 2.5 seconds.</summary>
internal static class StartBenchmark
{
    /// <summary>The word that makes this program one of those processes.</summary>
    public const string Once = "start-once";

    public static void Run(string[] options)
    {
        using var data = new TemporaryDataFolder();
        foreach (var name in new[] { "The very first start, which makes the account", "The second", "The third", "The fourth" })
        {
            Console.Write($"{name}: ");
            RunSelf([Once, .. options]);
        }
    }

    public static void RunOnce(DrawnBy drawnBy)
    {
        using var game = new RunningGame(TimeProvider.System, drawnBy);
        Console.WriteLine($"{game.StartedIn.TotalSeconds:0.00} s, {Environment.WorkingSet >> 20} MB");
    }

    private static void RunSelf(string[] words)
    {
        var program = Environment.ProcessPath!;
        string[] file = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [typeof(StartBenchmark).Assembly.Location] : [];
        using var process = Process.Start(new ProcessStartInfo(program, [.. file, .. words]) { Environment = { [Device.DataPathVariable] = Device.PersistentDataPath } })!;
        process.WaitForExit();
    }
}
