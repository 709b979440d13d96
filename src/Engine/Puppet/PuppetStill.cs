using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Makes one picture of a resting figure, for places where it only looks out of a frame.</summary>
internal static class PuppetStill
{
    /// <summary>How much more than the head a portrait shows.</summary>
    private const float Surroundings = 1.5f;

    /// <summary>A square about the head. A figure without one is shown whole.</summary>
    public static RecordingHeader FrameOf(PuppetFigure figure, Func<PuppetPart, RecordingHeader?> read)
    {
        var frame = SKRect.Create(600, 500);
        if (figure.Parts.FirstOrDefault(part => part.Name == "head") is { } head && read(head) is { } drawing)
        {
            var face = PlaceOf(head).MapRect(drawing.Painted);
            var side = MathF.Max(face.Width, face.Height) * Surroundings;
            frame = SKRect.Create(face.MidX - (side * 0.46f), face.MidY - (side * 0.52f), side, side);
        }

        return new RecordingHeader(frame, frame, default);
    }

    /// <summary>What is seen in the frame, as a recording. Called on a worker thread.</summary>
    public static byte[] Record(PuppetFigure figure, RecordingHeader header, Func<PuppetPart, byte[]?> read)
    {
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(header.Frame);
        canvas.ClipRect(header.Frame);
        var looks = new PuppetLooks(figure);
        for (var i = 0; i < figure.Parts.Count; i++)
        {
            if (looks.IsShown(i, shadow: false) && read(figure.Parts[i]) is { } part && Recording.ReadSteps(part) is { } steps)
            {
                var place = PlaceOf(figure.Parts[i]);
                canvas.DrawPicture(steps, in place);
                steps.Dispose();
            }
        }

        using var picture = recorder.EndRecording();
        return Recording.Write(header, picture);
    }

    /// <summary>From a part's drawing to the figure at rest.</summary>
    public static SKMatrix PlaceOf(PuppetPart part)
    {
        var origin = (Puppet.DrawingOrigin * part.Scale) + part.Shift;
        return SKMatrix.CreateScaleTranslation(part.Scale, part.Scale, origin.X, origin.Y);
    }
}
