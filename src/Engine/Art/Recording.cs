using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A drawing as it is stored: a header, then the drawing steps, or the file of a finished picture.</summary>
public static class Recording
{
    public static byte[] Write(RecordingHeader header, SKPicture steps)
    {
        using var data = steps.Serialize();
        return Join(header, data);
    }

    /// <summary>Of a finished picture, one stage unit for each of its pixels.</summary>
    /// <param name="file">Where the picture comes from: a PNG or a JPEG. To pack its pixels anew would cost more than all the rest of its loading.</param>
    public static byte[] Write(SKImage picture, byte[]? file = null)
    {
        var frame = SKRect.Create(picture.Width, picture.Height);
        using var data = file is null ? picture.Encode(SKEncodedImageFormat.Png, 100) : SKData.CreateCopy(file);
        return Join(new RecordingHeader(frame, frame, default), data);
    }

    /// <summary>The drawing steps, or null when the data is damaged.</summary>
    public static SKPicture? ReadSteps(byte[] bytes)
    {
        using var data = SKData.CreateCopy(bytes.AsSpan(RecordingHeader.Size));
        return SKPicture.Deserialize(data) ?? ReadPicture(data);
    }

    private static SKPicture? ReadPicture(SKData file)
    {
        using var pixels = SKBitmap.Decode(file);
        if (pixels is null)
        {
            return null;
        }

        pixels.SetImmutable();
        using var picture = SKImage.FromBitmap(pixels);
        using var recorder = new SKPictureRecorder();
        recorder.BeginRecording(SKRect.Create(picture.Width, picture.Height))
            .DrawImage(picture, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return recorder.EndRecording();
    }

    private static byte[] Join(RecordingHeader header, SKData data)
    {
        var bytes = new byte[RecordingHeader.Size + data.Size];
        header.Write(bytes);
        data.AsSpan().CopyTo(bytes.AsSpan(RecordingHeader.Size));
        return bytes;
    }
}
