using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Art;

/// <summary>
/// Finds drawings that were exported with the whole page they were drawn on, and so would be shown tiny. What is laid over another drawing
/// is clear for the most part too, but has the size of that one. What lies beside its page is never seen at all.
/// </summary>
internal static class PageCheck
{
    private const float LeastFilled = 0.5f;

    public static void Check(IReadOnlyList<SourceFile> files, IEnumerable<KeyValuePair<string, byte[]>> drawings)
    {
        var headers = drawings.Select(static drawing => (Name: drawing.Key, Header: RecordingHeader.Read(drawing.Value))).Where(static drawing => drawing.Header is not null).ToList();
        // The middle of a frame may be clear, and has the name of the other parts.
        var clear =
            from drawing in headers
            group drawing by (Path.GetDirectoryName(drawing.Name), Path.GetFileName(drawing.Name).Split('_')[0], drawing.Header!.Frame.Size) into parts
            where !parts.Skip(1).Any()
            from drawing in parts
            where drawing.Header!.Painted is { Width: <= 1, Height: <= 1 }
            select drawing.Name;
        ContentException.ForEach(clear, name => throw new ContentException(files.First(file => file.Name == name), "Nothing of the drawing can be seen. Fit the page, its viewBox, to the drawing."));

        var alone =
            from drawing in headers
            group drawing by (Path.GetDirectoryName(drawing.Name), drawing.Header!.Frame.Size) into alike
            where !alike.Skip(1).Any()
            select alike.Single();
        ContentException.ForEach(alone, drawing =>
        {
            var (frame, painted) = (drawing.Header!.Frame, drawing.Header.Painted);
            if (painted.Width < LeastFilled * frame.Width && painted.Height < LeastFilled * frame.Height)
            {
                throw new ContentException(files.First(file => file.Name == drawing.Name), $"The drawing is {painted.Width:0} by {painted.Height:0} on a page of {frame.Width:0} by {frame.Height:0}, and so would look tiny. Fit the page to the drawing.");
            }
        });
    }
}
