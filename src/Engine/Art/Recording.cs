using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// A drawing as the content build stores it: its frame, the part of the frame that has any colour, and the drawing steps.
/// </summary>
public sealed class Recording : IDisposable
{
    private const int HeaderSize = 8 * sizeof(float);

    private readonly SKPicture _steps;

    private Recording(SKRect frame, SKRect painted, SKPicture steps)
    {
        Frame = frame;
        Painted = painted;
        _steps = steps;
    }

    /// <summary>The whole drawing in its own units.</summary>
    public SKRect Frame { get; }

    /// <summary>The part of the frame that is not clear.</summary>
    public SKRect Painted { get; }

    public void Draw(SKCanvas canvas) => canvas.DrawPicture(_steps);

    public static byte[] Write(SKPicture steps, SKRect painted)
    {
        var frame = steps.CullRect;
        using var data = steps.Serialize();
        var bytes = new byte[HeaderSize + data.Size];
        float[] header = [frame.Left, frame.Top, frame.Right, frame.Bottom, painted.Left, painted.Top, painted.Right, painted.Bottom];
        Buffer.BlockCopy(header, 0, bytes, 0, HeaderSize);
        data.AsSpan().CopyTo(bytes.AsSpan(HeaderSize));
        return bytes;
    }

    /// <summary>The recording that <see cref="Write"/> stored, or null when the data is damaged.</summary>
    public static Recording? Read(byte[] bytes)
    {
        if (bytes.Length <= HeaderSize)
        {
            return null;
        }

        var header = new float[8];
        Buffer.BlockCopy(bytes, 0, header, 0, HeaderSize);
        using var data = SKData.CreateCopy(bytes.AsSpan(HeaderSize));
        var frame = new SKRect(header[0], header[1], header[2], header[3]);
        var painted = new SKRect(header[4], header[5], header[6], header[7]);
        return SKPicture.Deserialize(data) is { } steps && IsDrawable(frame) ? new Recording(frame, painted, steps) : null;
    }

    public void Dispose() => _steps.Dispose();

    private static bool IsDrawable(SKRect frame) =>
        frame.Width is > 0 and < 16384 && frame.Height is > 0 and < 16384;
}
