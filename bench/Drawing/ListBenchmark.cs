using Kelvar.Desktop.Gallery;
using Kelvar.Engine;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>
/// Scrolls the gallery's list of a thousand rows from one end to the other and back, drawn by the processor. The goal is 60
/// frames a second on a machine without a graphics card.
/// </summary>
internal static class ListBenchmark
{
    private const int FramesForOneWay = 300;

    public static void Run()
    {
        var stage = Stage.Open(TimeProvider.System);
        stage.Report = (message, error) => Console.Error.WriteLine($"{message}: {error}");
        new GameObject("Gallery").AddComponent<GalleryView>().Show(GalleryPages.All.Value.First(page => page.Name == "widgets"));
        stage.RunFrame();
        var list = stage.FindComponent<WidgetsView>()!.GetComponentsInChildren<ScrollView>().First(view => view is not PageView);
        var frame = 0;
        CanvasUpdateRegistry.beforePerformUpdate += () =>
        {
            var way = ++frame % (2 * FramesForOneWay) / (float)FramesForOneWay;
            list.VerticalNormalizedPosition = way < 1 ? 1 - way : way - 1;
        };
        Console.WriteLine("A list of 1000 rows, always scrolling:");
        DrawingBenchmark.Measure(stage, "drawing library on the processor", software: true);
    }
}
