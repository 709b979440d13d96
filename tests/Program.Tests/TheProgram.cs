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
}
