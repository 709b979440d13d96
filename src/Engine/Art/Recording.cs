using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A drawing as the content build stores it: a header, then the drawing steps.</summary>
public static class Recording
{
    public static byte[] Write(RecordingHeader header, SKPicture steps)
    {
        using var data = steps.Serialize();
        var bytes = new byte[RecordingHeader.Size + data.Size];
        header.Write(bytes);
        data.AsSpan().CopyTo(bytes.AsSpan(RecordingHeader.Size));
        return bytes;
    }

    /// <summary>Of a finished picture, one stage unit for each of its pixels.</summary>
    public static byte[] Write(SKImage picture)
    {
        var frame = SKRect.Create(picture.Width, picture.Height);
        using var recorder = new SKPictureRecorder();
        recorder.BeginRecording(frame).DrawImage(picture, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var steps = recorder.EndRecording();
        return Write(new RecordingHeader(frame, frame, default), steps);
    }

    /// <summary>The drawing steps, or null when the data is damaged.</summary>
    public static SKPicture? ReadSteps(byte[] bytes)
    {
        using var data = SKData.CreateCopy(bytes.AsSpan(RecordingHeader.Size));
        return SKPicture.Deserialize(data);
    }
}
