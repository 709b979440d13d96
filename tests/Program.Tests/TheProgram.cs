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
        return Process.Start(start)!;
    }
}
