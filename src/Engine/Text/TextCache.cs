namespace Kelvar.Engine;

/// <summary>Keeps the layouts of texts that are shown, so that setting the same text every frame costs nothing.</summary>
internal static class TextCache
{
    private const int Capacity = 2000;
    private const int RestingFrames = 120;

    private static readonly Dictionary<TextRequest, TextLayout> Layouts = [];

    public static TextLayout Get(in TextRequest request)
    {
        if (!Layouts.TryGetValue(request, out var layout))
        {
            if (Layouts.Count >= Capacity)
            {
                DropResting();
            }

            Layouts[request] = layout = TextSetter.Set(request);
        }

        layout.LastUsed = FrameTime.FrameCount;
        return layout;
    }

    private static void DropResting()
    {
        foreach (var (request, layout) in Layouts)
        {
            if (FrameTime.FrameCount - layout.LastUsed > RestingFrames)
            {
                Layouts.Remove(request);
            }
        }
    }
}
