using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Kelvar.Engine;

/// <summary>
/// The arithmetic of drawing, on eight pixels at once. To have room for products, their bytes are worked on as two sets of 16-bit numbers:
/// the even ones (blue, red) and the odd ones (green, opacity).
/// </summary>
internal static unsafe class EightPixels
{
    public const int Count = 8;

    private const MethodImplOptions Inline = MethodImplOptions.AggressiveInlining;

    public static bool IsSupported => Avx2.IsSupported;

    [MethodImpl(Inline)]
    public static bool AreClear(Vector256<uint> pixels) => Avx.TestZ(pixels, pixels);

    [MethodImpl(Inline)]
    public static bool AreSolid(Vector256<uint> pixels) => Avx.TestC(pixels, Vector256.Create(0xFF000000));

    /// <summary>Reads between the pixels of a grid. Beyond its edges the outermost ones go on.</summary>
    /// <param name="scratch">Room for eight numbers.</param>
    [MethodImpl(Inline)]
    public static Vector256<uint> Sample(PixelGrid grid, Vector256<float> x, Vector256<float> y, int* scratch)
    {
        var (column, row) = (ToFixedPoint(x, grid.Width), ToFixedPoint(y, grid.Height));
        (((row >> 8) * grid.Stride) + (column >> 8)).Store(scratch);
        var (upperLeft, upperRight) = ReadPairs(grid.First, scratch);
        var (lowerLeft, lowerRight) = ReadPairs(grid.First + grid.Stride, scratch);
        if (AreClear(upperLeft | upperRight | lowerLeft | lowerRight))
        {
            return Vector256<uint>.Zero;
        }

        var (across, down) = (ToShare(column), ToShare(row));
        return Join(
            Lerp(Lerp(Even(upperLeft), Even(upperRight), across), Lerp(Even(lowerLeft), Even(lowerRight), across), down),
            Lerp(Lerp(Odd(upperLeft), Odd(upperRight), across), Lerp(Odd(lowerLeft), Odd(lowerRight), across), down));
    }

    /// <summary>Multiplies each byte by another, of which 255 stands for one.</summary>
    [MethodImpl(Inline)]
    public static Vector256<uint> Multiply(Vector256<uint> pixels, Vector256<uint> factors) =>
        Join(Scale(Even(pixels), Even(factors)), Scale(Odd(pixels), Odd(factors)));

    /// <summary>Multiplies each pixel by a number from 0 to 255.</summary>
    [MethodImpl(Inline)]
    public static Vector256<uint> Fade(Vector256<uint> pixels, Vector256<uint> opacities)
    {
        var twice = (opacities | (opacities << 16)).AsInt16();
        return Join(Scale(Even(pixels), twice), Scale(Odd(pixels), twice));
    }

    [MethodImpl(Inline)]
    public static Vector256<uint> Add(Vector256<uint> pixels, Vector256<uint> behind) => Avx2.AddSaturate(pixels.AsByte(), behind.AsByte()).AsUInt32();

    [MethodImpl(Inline)]
    public static Vector256<uint> LayOver(Vector256<uint> pixels, Vector256<uint> behind) => Add(pixels, Fade(behind, ~pixels >> 24));

    /// <summary>Applies the rows of <see cref="Shade.Mix"/>.</summary>
    [MethodImpl(Inline)]
    public static Vector256<uint> Mix(Vector256<uint> pixels, float[] rows)
    {
        var (red, green, blue, opacity) = (Channel(pixels >> 16), Channel(pixels >> 8), Channel(pixels), Channel(pixels >> 24));
        return (pixels & Vector256.Create(0xFF000000))
            | (MixOne(rows, 0, red, green, blue, opacity) << 16)
            | (MixOne(rows, 5, red, green, blue, opacity) << 8)
            | MixOne(rows, 10, red, green, blue, opacity);
    }

    [MethodImpl(Inline)]
    private static Vector256<uint> MixOne(float[] rows, int at, Vector256<float> red, Vector256<float> green, Vector256<float> blue, Vector256<float> opacity)
    {
        var sum = (red * rows[at]) + (green * rows[at + 1]) + (blue * rows[at + 2]) + (opacity * rows[at + 4]);
        return Avx.ConvertToVector256Int32(Avx.Min(Avx.Max(sum, Vector256<float>.Zero), opacity)).AsUInt32();
    }

    [MethodImpl(Inline)]
    private static Vector256<float> Channel(Vector256<uint> pixels) => Avx.ConvertToVector256Single(pixels.AsInt32() & Vector256.Create(0xFF));

    /// <summary>In 256ths of a pixel from the middle of the first, and always before the middle of the last.</summary>
    [MethodImpl(Inline)]
    private static Vector256<int> ToFixedPoint(Vector256<float> place, int size) =>
        Avx2.Min(Avx2.Max(Avx.ConvertToVector256Int32((place * 256) - Vector256.Create(128f)), Vector256<int>.Zero), Vector256.Create(((size - 1) << 8) - 1));

    /// <summary>What lies between two pixels, in 32768ths, for both numbers of a set.</summary>
    [MethodImpl(Inline)]
    private static Vector256<short> ToShare(Vector256<int> place)
    {
        var fraction = place & Vector256.Create(0xFF);
        return ((fraction << 7) | (fraction << 23)).AsInt16();
    }

    /// <summary>Each pixel is read together with its right neighbour. The processor's own gathering is slower than that on most makes.</summary>
    [MethodImpl(Inline)]
    private static (Vector256<uint> Left, Vector256<uint> Right) ReadPairs(uint* first, int* at)
    {
        var some = Vector256.Create(ReadPairs(first + at[0], first + at[1]), ReadPairs(first + at[4], first + at[5]));
        var others = Vector256.Create(ReadPairs(first + at[2], first + at[3]), ReadPairs(first + at[6], first + at[7]));
        return (Avx.Shuffle(some, others, 0b10_00_10_00).AsUInt32(), Avx.Shuffle(some, others, 0b11_01_11_01).AsUInt32());
    }

    [MethodImpl(Inline)]
    private static Vector128<float> ReadPairs(uint* one, uint* other) => Sse2.LoadHigh(Sse2.LoadScalarVector128((double*)one), (double*)other).AsSingle();

    [MethodImpl(Inline)]
    private static Vector256<short> Even(Vector256<uint> pixels) => pixels.AsInt16() & Vector256.Create((short)0xFF);

    [MethodImpl(Inline)]
    private static Vector256<short> Odd(Vector256<uint> pixels) => pixels.AsInt16() >>> 8;

    [MethodImpl(Inline)]
    private static Vector256<uint> Join(Vector256<short> even, Vector256<short> odd) => (even | (odd << 8)).AsUInt32();

    [MethodImpl(Inline)]
    private static Vector256<short> Lerp(Vector256<short> from, Vector256<short> to, Vector256<short> share) => from + Avx2.MultiplyHighRoundScale(to - from, share);

    /// <summary>The product, divided by 255 and rounded.</summary>
    [MethodImpl(Inline)]
    private static Vector256<short> Scale(Vector256<short> values, Vector256<short> factors) =>
        Avx2.MultiplyHigh(((values * factors) + Vector256.Create((short)128)).AsUInt16(), Vector256.Create((ushort)257)).AsInt16();
}
