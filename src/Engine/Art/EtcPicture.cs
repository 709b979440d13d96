using System.Buffers.Binary;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Unpacks the textures of the ETC family, which the graphics cards of desktops seldom read themselves.</summary>
public static class EtcPicture
{
    /// <summary>How a texture says what is seen through it.</summary>
    public enum Alpha
    {
        None,
        OneBit,
        EightBits,
    }

    /// <param name="data">The blocks row by row; what follows them is left alone.</param>
    /// <exception cref="InvalidDataException">There are too few blocks.</exception>
    public static SKImage Unpack(ReadOnlySpan<byte> data, int width, int height, Alpha alpha)
    {
        const int Side = EtcBlock.Side;
        var blockSize = alpha == Alpha.EightBits ? 2 * sizeof(ulong) : sizeof(ulong);
        var columns = (width + Side - 1) / Side;
        if (data.Length < (long)columns * ((height + Side - 1) / Side) * blockSize)
        {
            throw new InvalidDataException("The texture ends too early.");
        }

        var pixels = new SKColor[width * height];
        for (var at = 0; at < pixels.Length; at++)
        {
            var (y, x) = Math.DivRem(at, width);
            var block = data.Slice(((y / Side * columns) + (x / Side)) * blockSize, blockSize);
            var color = Read(block[^sizeof(ulong)..]).ColorAt(x % Side, y % Side, alpha == Alpha.OneBit);
            pixels[at] = alpha == Alpha.EightBits ? color.WithAlpha(Read(block).AlphaAt(x % Side, y % Side)) : color;
        }

        var info = new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Unpremul);
        return SKImage.FromPixelCopy(info, MemoryMarshal.AsBytes(pixels.AsSpan()));
    }

    private static EtcBlock Read(ReadOnlySpan<byte> block) => new(BinaryPrimitives.ReadUInt64BigEndian(block));
}
