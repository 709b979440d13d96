using BenchmarkDotNet.Running;
using Kelvar.Benchmarks.Drawing;
using Kelvar.Desktop.Commands;
using Kelvar.Engine;

// "drawing" measures the battle screen in a real window, "start" the start, "screens" every main screen, "list" a long list and
// "roster" 300 dragons. "--opengl" after one of them takes that even without a graphics card. Everything else goes to the micro-benchmarks.
var drawnBy = args.Contains("--opengl") ? DrawnBy.OpenGl : DrawnBy.TheFastest;
switch (args)
{
    case ["drawing", ..]:
        DrawingBenchmark.Run(drawnBy);
        break;
    case ["screens", ..]:
        ScreensBenchmark.Run(drawnBy);
        break;
    case ["start", .. var options]:
        StartBenchmark.Run(options);
        break;
    case [StartBenchmark.Once, ..]:
        StartBenchmark.RunOnce(drawnBy);
        break;
    case ["list", ..]:
        ListBenchmark.Run(drawnBy);
        break;
    case ["roster", ..]:
        RosterBenchmark.Run(drawnBy);
        break;
    case ["serve", .. var options]:
        // The game starts its services as a second run of its own program, which here is this one.
        new ServeCommand().Run(new Arguments(options));
        break;
    default:
        BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
        break;
}
