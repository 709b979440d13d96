using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// Makes the broad ink shapes of a figure's parts. Laid behind all of them they give it one bold line, which holds it together
/// where it is too small for its own lines.
/// </summary>
internal static class PuppetContour
{
    /// <summary>In units of the figure: the outline that the parts have, and the whole line that they shall get.</summary>
    private const float Outline = 7;
    private const float Line = 16;

    private static readonly SKColor Ink = new(0xFF1B2347);

    /// <param name="part">The drawing of a part.</param>
    /// <param name="scale">How much larger than drawn it is shown.</param>
    public static Sprite Of(Sprite part, float scale)
    {
        if (part.Read is not { } read)
        {
            return part;
        }

        var width = MathF.Max(0, (Line / scale) - Outline);
        var header = new RecordingHeader(part.Frame, SKRect.Inflate(part.Painted, 2 * width, 2 * width), default);
        return Sprite.FromRecording($"{part.Name}/contour", header, () => read() is { } data ? Record(header, data, width) : null);
    }

    /// <summary>Glows and other thin paint have no contour; what is solid is blurred and then made hard again, further out.</summary>
    private static byte[]? Record(RecordingHeader header, byte[] drawing, float width)
    {
        using var steps = Recording.ReadSteps(drawing);
        if (steps is null)
        {
            return null;
        }

        using var recorder = new SKPictureRecorder();
        using var solid = Harden(0.7f, 0.9f, null);
        using var blurred = SKImageFilter.CreateBlur(width * 0.85f, width * 0.85f, solid);
        using var grown = Harden(0.06f, 0.2f, blurred);
        using var paint = new SKPaint { ImageFilter = grown };
        recorder.BeginRecording(header.Painted).DrawPicture(steps, paint);
        using var picture = recorder.EndRecording();
        return Recording.Write(header, picture);
    }

    /// <summary>Ink that is clear below one opacity and solid above another.</summary>
    private static SKImageFilter Harden(float clear, float solid, SKImageFilter? input)
    {
        using var colors = SKColorFilter.CreateColorMatrix(
        [
            0, 0, 0, 0, Ink.Red / 255f,
            0, 0, 0, 0, Ink.Green / 255f,
            0, 0, 0, 0, Ink.Blue / 255f,
            0, 0, 0, 1 / (solid - clear), -clear / (solid - clear),
        ]);
        return SKImageFilter.CreateColorFilter(colors, input);
    }
}
