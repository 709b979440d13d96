using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Makes one picture of a resting figure, for places where it only looks out of a frame.</summary>
internal static class PuppetStill
{
    /// <summary>How much more than the face a portrait shows.</summary>
    private const float Surroundings = 1.28f;

    private const string Jaw = "jaw";
    private const string Head = "head";

    /// <summary>Degrees by which the jaw drops.</summary>
    private static readonly Dictionary<string, float> OpenMouths = new() { ["fierce"] = 24, ["hurt"] = 13 };

    /// <summary>How much room a mouth needs to open, in a picture of the head alone.</summary>
    private const float RoomToBite = 40;

    private static readonly string[] Face = [Head, Jaw, "eye", "sign"];

    /// <summary>A square about the face. A figure without one is shown whole.</summary>
    public static RecordingHeader FrameOf(PuppetFigure figure, Func<PuppetPart, RecordingHeader?> read)
    {
        var frame = SKRect.Create(600, 500);
        var pieces = figure.Parts.Where(static part => Face.Contains(part.Name))
            .Select(part => read(part) is { } drawing ? PlaceOf(part).MapRect(drawing.Painted) : SKRect.Empty)
            .Where(static piece => !piece.IsEmpty)
            .ToList();
        if (pieces.Count > 0)
        {
            var face = pieces.Aggregate(SKRect.Union);
            var side = MathF.Max(face.Width, face.Height) * Surroundings;
            frame = SKRect.Create(face.MidX - (side * 0.47f), face.MidY - (side * 0.47f), side, side);
        }

        return new RecordingHeader(frame, frame, default);
    }

    /// <summary>The same square for a picture of the head alone, which may reach beyond it.</summary>
    public static RecordingHeader FrameOfHead(PuppetFigure figure, Func<PuppetPart, RecordingHeader?> read)
    {
        var (frame, reach) = (FrameOf(figure, read).Frame, SKRect.Empty);
        for (var i = 0; i < figure.Parts.Count; i++)
        {
            if (IsOfHead(figure, i) && read(figure.Parts[i]) is { Painted.IsEmpty: false } drawing)
            {
                var piece = PlaceOf(figure.Parts[i]).MapRect(drawing.Painted);
                reach = reach.IsEmpty ? piece : SKRect.Union(reach, piece);
            }
        }

        return new RecordingHeader(frame, SKRect.Inflate(reach, RoomToBite, RoomToBite), default);
    }

    /// <summary>What is seen in the frame, or the head alone, as a recording. Called on a worker thread.</summary>
    public static byte[] Record(PuppetFigure figure, RecordingHeader header, Func<PuppetPart, byte[]?> read, string face, bool isHead = false)
    {
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(header.Painted);
        canvas.ClipRect(header.Painted);
        var looks = new PuppetLooks(figure);
        looks.FindValue("face", [face])!.Value = Vector4.Zero;
        var mouth = MouthOf(figure, OpenMouths.GetValueOrDefault(face));
        for (var i = 0; i < figure.Parts.Count; i++)
        {
            if (looks.IsShown(i, shadow: false) && (!isHead || IsOfHead(figure, i)) && read(figure.Parts[i]) is { } part && Recording.ReadSteps(part) is { } steps)
            {
                var place = PlaceOf(figure.Parts[i]);
                place = figure.Parts[i] is { Name: Jaw } or { Parent: Jaw } ? mouth.PreConcat(place) : place;
                canvas.DrawPicture(steps, in place);
                steps.Dispose();
            }
        }

        using var picture = recorder.EndRecording();
        return Recording.Write(header, picture);
    }

    private static bool IsOfHead(PuppetFigure figure, int part) => figure.HangsOn(part, Head) || figure.HangsOn(part, Jaw);

    /// <summary>How the jaw hangs when it is open that far, as in a pose.</summary>
    private static SKMatrix MouthOf(PuppetFigure figure, float degrees)
    {
        if (degrees == 0 || figure.IndexOf(Jaw) is not (>= 0 and var index))
        {
            return SKMatrix.Identity;
        }

        var jaw = figure.Parts[index];
        return SKMatrix.CreateTranslation(0, degrees * jaw.Drop).PreConcat(SKMatrix.CreateRotationDegrees(-degrees * jaw.Turn, jaw.Pivot.X, jaw.Pivot.Y));
    }

    /// <summary>From a part's drawing to the figure at rest.</summary>
    public static SKMatrix PlaceOf(PuppetPart part)
    {
        var origin = (Puppet.DrawingOrigin * part.Scale) + part.Shift;
        return SKMatrix.CreateScaleTranslation(part.Scale, part.Scale, origin.X, origin.Y);
    }
}
