using BenchmarkDotNet.Running;
using Kelvar.Benchmarks.Drawing;
using Kelvar.Desktop.Commands;

// "drawing" measures the battle screen in a real window, "list" a long list, "roster" 300 dragons; everything else goes to the micro-benchmarks.
if (args is ["drawing"])
{
    DrawingBenchmark.Run();
}
else if (args is ["roster"])
{
    RosterBenchmark.Run();
}
else if (args is ["serve", .. var options])
{
    // The game starts its services as a second run of its own program, which here is this one.
    new ServeCommand().Run(new Arguments(options));
}
else if (args is ["list"])
{
    ListBenchmark.Run();
}
else
{
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
}
