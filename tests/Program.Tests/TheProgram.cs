using System.Diagnostics;
using Kelvar.Engine;

namespace Kelvar.Program.Tests;

internal static class TheProgram
{
    /// <summary>Starts it as a process of its own, with that data folder.</summary>
    public static Process Start(string folder, params string[] arguments)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "kelvar.dll");
        var start = new ProcessStartInfo("dotnet", [program, .. arguments]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment[Device.DataPathVariable] = folder;

        // Many a machine has a proxy, and none leads back to the machine itself.
        start.Environment["http_proxy"] = "http://127.0.0.1:9";
        return Process.Start(start)!;
    }

    public static async Task Until(Func<bool> condition, int seconds = 120)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < seconds * 10, "The game didn't get there in time.");
            await Task.Delay(TimeSpan.FromMilliseconds(100), TimeProvider.System);
        }
    }

    public static async Task End(Process program)
    {
        program.Kill(entireProcessTree: true);
        await program.WaitForExitAsync();
    }

    /// <summary>The services are a process of their own, and may write into the folder until the system has ended it.</summary>
    public static async Task Delete(string folder)
    {
        await Until(() => Array.TrueForAll(Directory.GetFiles(folder, "lock", SearchOption.AllDirectories), IsFree));
        Directory.Delete(folder, recursive: true);

        static bool IsFree(string file)
        {
            try
            {
                File.Open(file, FileMode.Open, FileAccess.Read, FileShare.None).Dispose();
                return true;
            }
            catch (IOException)
            {
                return false;
            }
        }
    }
}
