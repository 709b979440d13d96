using System.Runtime.InteropServices;

namespace Kelvar.Engine;

/// <summary>
/// Exchanges colours in a finished recording, so that one drawing serves figures of many colours. A recording holds each colour
/// as three floats from 0 to 1, at any byte.
/// </summary>
internal static class Recolor
{
    private const int Part = sizeof(float);
    private const float Precision = 0.002f;

    /// <param name="recording">Is changed in place.</param>
    /// <param name="colors">Old and new colours as 0xRRGGBB.</param>
    public static void Apply(byte[] recording, IReadOnlyDictionary<int, int> colors)
    {
        for (var at = RecordingHeader.Size; at + (3 * Part) <= recording.Length; at++)
        {
            if (ToByte(recording, at) is var red and >= 0
                && ToByte(recording, at + Part) is var green and >= 0
                && ToByte(recording, at + (2 * Part)) is var blue and >= 0
                && colors.TryGetValue((red << 16) | (green << 8) | blue, out var other))
            {
                Write(recording, at, other >> 16);
                Write(recording, at + Part, other >> 8);
                Write(recording, at + (2 * Part), other);
                at += (3 * Part) - 1;
            }
        }
    }

    /// <summary>The byte that a part of a colour was made of, or -1 when there is none at this place.</summary>
    private static int ToByte(byte[] recording, int at)
    {
        var share = MemoryMarshal.Read<float>(recording.AsSpan(at));
        if (share is not (> 0.5f / 255 and <= 1))
        {
            return share == 0 ? 0 : -1;
        }

        var part = share * 255;
        var value = MathF.Round(part);
        return MathF.Abs(part - value) < Precision ? (int)value : -1;
    }

    private static void Write(byte[] recording, int at, int color)
    {
        var part = (color & 255) / 255f;
        MemoryMarshal.Write(recording.AsSpan(at), in part);
    }
}
