using Kelvar.Desktop.Gallery;
using Kelvar.Engine;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>
/// Scrolls the gallery's list of a thousand rows from one end to the other and back, with new rows in every frame. The goal is 60
/// frames a second on a machine without a graphics card. The same page at rest is the yardstick for a machine that is busy.
/// </summary>
internal static class ListBenchmark
{
    private const int FramesForOneWay = 300;

    public static void Run(DrawnBy drawnBy)
    {
        var stage = GalleryFrames.Open("widgets");
        var list = stage.FindComponent<WidgetsView>()!.GetComponentInChildren<ScrollView>()!;
        var frame = 0;
        Console.WriteLine("A list of 1000 rows:");
        var resting = GalleryFrames.Measure(stage, "at rest", drawnBy);
        CanvasUpdateRegistry.beforePerformUpdate += Scroll;
        var scrolling = GalleryFrames.Measure(stage, "always scrolling", drawnBy);
        CanvasUpdateRegistry.beforePerformUpdate -= Scroll;
        Console.WriteLine($"  Scrolling keeps the cores {scrolling / resting:0.00} times as busy as resting.");

        void Scroll()
        {
            var way = ++frame % (2 * FramesForOneWay) / (float)FramesForOneWay;
            list.VerticalNormalizedPosition = way < 1 ? 1 - way : way - 1;
        }
    }
}
