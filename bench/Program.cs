using BenchmarkDotNet.Running;
using Kelvar.Benchmarks.Drawing;

// "drawing" measures a battle's worth of drawing in a real window, "list" a long list, "roster" 300 dragons; everything else goes to the micro-benchmarks.
if (args is ["drawing"])
{
    DrawingBenchmark.Run();
}
else if (args is ["roster"])
{
    RosterBenchmark.Run();
}
else if (args is ["list"])
{
    ListBenchmark.Run();
}
else
{
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
}
