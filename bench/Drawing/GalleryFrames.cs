using System.Diagnostics;
using Kelvar.Desktop.Gallery;
using Kelvar.Engine;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>Times the frames of a page of the gallery.</summary>
internal static class GalleryFrames
{
    private const int Width = 720;
    private const int Height = 1280;
    private const int Warmup = 150;
    private const int Frames = 600;

    /// <summary>A stage with that page of the gallery on it.</summary>
    public static Stage Open(string pageName)
    {
        const int framesToOpen = 3;
        var stage = Stage.Open(TimeProvider.System);
        stage.Report = (message, error) => Console.Error.WriteLine($"{message}: {error}");
        new GameObject("Gallery").AddComponent<GalleryView>().Show(GalleryPages.All.Value.First(page => page.Name == pageName));
        for (var i = 0; i < framesToOpen; i++)
        {
            stage.RunFrame();
        }

        return stage;
    }

    /// <summary>Runs the stage in a window of its own and prints what its frames cost. Gives the time that all cores spent on them.</summary>
    public static TimeSpan Measure(Stage stage, string name, DrawnBy drawnBy)
    {
        using var window = new GameWindow(name, Width, Height, drawnBy);
        using var host = new StageHost(window, stage);
        return Time(stage, name);
    }

    private static TimeSpan Time(Stage stage, string name)
    {
        for (var i = 0; i < Warmup; i++)
        {
            stage.RunFrame();
        }

        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var busy = Environment.CpuUsage.TotalTime;
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Frames; i++)
        {
            stage.RunFrame();
        }

        var seconds = watch.Elapsed.TotalSeconds;
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        busy = Environment.CpuUsage.TotalTime - busy;
        Console.WriteLine($"  {Frames / seconds,4:0} frames a second, {busy.TotalMilliseconds / Frames,5:0.0} ms of all cores and {allocated / Frames} bytes a frame: {name}");
        return busy;
    }
}
