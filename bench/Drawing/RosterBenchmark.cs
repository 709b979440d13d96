using System.Diagnostics;
using Kelvar.Engine;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>
/// Opens a roster of 300 dragons and flings it from one end to the other and back. The goals are 60 frames a second on a machine without a
/// graphics card, and memory that doesn't grow. The same roster at rest is the yardstick for a machine that is busy.
/// </summary>
internal static class RosterBenchmark
{
    private const int FramesForOneWay = 300;

    public static void Run(DrawnBy drawnBy)
    {
        var stage = GalleryFrames.Open("roster");
        while (stage.FindComponent<RosterPanel>() == null)
        {
            stage.RunFrame();
        }

        var roster = stage.FindComponent<RosterPanel>()!;
        var list = roster.GetComponentInChildren<ScrollView>()!;
        var frame = 0;
        Console.WriteLine("A roster of 300 dragons:");
        var resting = GalleryFrames.Measure(stage, "at rest", drawnBy);
        var memory = GC.GetTotalMemory(forceFullCollection: true);
        CanvasUpdateRegistry.beforePerformUpdate += Scroll;
        var scrolling = GalleryFrames.Measure(stage, "always scrolling", drawnBy);
        CanvasUpdateRegistry.beforePerformUpdate -= Scroll;
        var growth = GC.GetTotalMemory(forceFullCollection: true) - memory;
        Console.WriteLine($"  Scrolling keeps the cores {scrolling / resting:0.00} times as busy as resting, and leaves {growth / 1024} KB more behind.");

        roster.OnWillCloseScreen();
        var watch = Stopwatch.StartNew();
        roster.RefreshDragonsCache();
        stage.RunFrame();
        Console.WriteLine($"  Filling it takes {watch.Elapsed.TotalMilliseconds:0.0} ms.");

        void Scroll()
        {
            var way = ++frame % (2 * FramesForOneWay) / (float)FramesForOneWay;
            list.VerticalNormalizedPosition = way < 1 ? 1 - way : way - 1;
        }
    }
}
