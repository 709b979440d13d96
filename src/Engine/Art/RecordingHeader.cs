using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>What is known of a recorded drawing before its steps are read: its frame, the part that has any colour, and its fixed edges.</summary>
public sealed record RecordingHeader(SKRect Frame, SKRect Painted, Insets Slice)
{
    internal const int Size = Numbers * sizeof(float);
    private const int Numbers = 12;
    private const float LargestSide = 16384;

    /// <summary>The header of the data, or null when it is damaged.</summary>
    public static RecordingHeader? Read(byte[] data)
    {
        if (data.Length <= Size)
        {
            return null;
        }

        var n = new float[Numbers];
        Buffer.BlockCopy(data, 0, n, 0, Size);
        var frame = new SKRect(n[0], n[1], n[2], n[3]);
        return frame.Width is > 0 and < LargestSide && frame.Height is > 0 and < LargestSide
            ? new RecordingHeader(frame, new SKRect(n[4], n[5], n[6], n[7]), new Insets(n[8], n[9], n[10], n[11]))
            : null;
    }

    internal void Write(byte[] data)
    {
        float[] numbers =
        [
            Frame.Left, Frame.Top, Frame.Right, Frame.Bottom,
            Painted.Left, Painted.Top, Painted.Right, Painted.Bottom,
            Slice.Left, Slice.Top, Slice.Right, Slice.Bottom,
        ];
        Buffer.BlockCopy(numbers, 0, data, 0, Size);
    }
}
