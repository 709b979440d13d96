using System.Diagnostics;
using Kelvar.Desktop.Services;
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>
/// Plays the heaviest of battles on the real screen as fast as it goes, twice as the program draws it and once with the window
/// library's own renderer. Each sees the same frames. Its goals, on a machine without a graphics card: 60 frames a second, none
/// over 50 ms, less than 1 KB a frame at rest, and under two seconds from the start to the first move.
/// </summary>
internal static class DrawingBenchmark
{
    private const int FramesASecond = 60;
    private const int Frames = 9 * FramesASecond;
    private const int RestingFrames = 2 * FramesASecond;

    public static void Run(DrawnBy drawnBy)
    {
        var clock = new SteppedClock();
        using var data = new TemporaryDataFolder();
        using var game = new RunningGame(clock, drawnBy);
        Console.WriteLine($"The battle screen at {RunningGame.Width} x {RunningGame.Height}:");
        Measure(game.Stage, clock, "the first battle, in which every effect is new");
        var own = Measure(game.Stage, clock, "the same again");

        game.DrawsFrames = false;
        var other = MeasureOther(game.Stage, clock);
        Console.WriteLine($"Against the window library's renderer: {other / own:0.00} of its speed.");
    }

    private static double MeasureOther(Stage stage, SteppedClock clock)
    {
        using var canvas = new SKNoDrawCanvas(RunningGame.Width, RunningGame.Height);
        using var painter = new SdlPainter(RunningGame.Width, RunningGame.Height, "opengl");
        var renderer = new StageRenderer(painter);
        void Draw()
        {
            Sprites.Finish(null, TimeSpan.FromSeconds(1));
            painter.Begin();
            renderer.Draw(stage, canvas, RunningGame.Width, RunningGame.Height);
            painter.Present();
        }

        stage.Drawing += Draw;
        var busy = Measure(stage, clock, "with the window library's renderer, on OpenGL");
        stage.Drawing -= Draw;
        return busy;
    }

    /// <summary>Gives the milliseconds that all cores spend on a frame, which other programs on the machine hardly change.</summary>
    private static double Measure(Stage stage, SteppedClock clock, string name)
    {
        var watch = Stopwatch.StartNew();
        var battle = new HeavyBattle(stage);
        var firstMove = watch.Elapsed.TotalSeconds;

        Play(stage, clock, RestingFrames);
        var allocated = Play(stage, clock, RestingFrames).Average(frame => frame.Bytes);
        battle.Unleash();
        var frames = Play(stage, clock, Frames);
        battle.Leave();

        var heaviest = Enumerable.Range(0, Frames - FramesASecond).Select(first => frames.GetRange(first, FramesASecond)).MaxBy(second => second.Sum(frame => frame.Busy))!;
        Console.WriteLine($"  {name}");
        Console.WriteLine($"    all frames       {Describe(frames)}");
        Console.WriteLine($"    heaviest second  {Describe(heaviest)}");
        Console.WriteLine($"    longest frame    {frames.Max(frame => frame.Time):0} ms; at rest {allocated:0} bytes a frame; first move after {firstMove:0.0} s");
        return frames.Average(frame => frame.Busy);
    }

    private static string Describe(List<Frame> frames) =>
        $"{1000 / frames.Average(frame => frame.Time),4:0} a second, {frames.Average(frame => frame.Busy),5:0.0} ms of all cores each";

    private static List<Frame> Play(Stage stage, SteppedClock clock, int count)
    {
        var frames = new List<Frame>(count);
        for (var i = 0; i < count; i++)
        {
            clock.Step(TimeSpan.FromSeconds(1.0 / FramesASecond));
            var (busy, start) = (Environment.CpuUsage.TotalTime, Stopwatch.GetTimestamp());
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            stage.RunFrame();
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            frames.Add(new Frame(Stopwatch.GetElapsedTime(start).TotalMilliseconds, (Environment.CpuUsage.TotalTime - busy).TotalMilliseconds, bytes));
        }

        clock.Release();
        return frames;
    }

    private readonly record struct Frame(double Time, double Busy, long Bytes);

    /// <summary>The real time, except while it is moved by hand.</summary>
    private sealed class SteppedClock : TimeProvider
    {
        private long? _held;
        private long _lead;

        public override long GetTimestamp() => _held ?? base.GetTimestamp() + _lead;

        public void Step(TimeSpan time) => _held = GetTimestamp() + (long)(time.TotalSeconds * TimestampFrequency);

        public void Release() => (_lead, _held) = (GetTimestamp() - base.GetTimestamp(), null);
    }
}
