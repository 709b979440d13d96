/*
 * Blends, samples and recolours premultiplied 32-bit pixels, four to a vector, with SSSE3 on x86
 * or AdvSimd on Arm64. Read, Sample and SampleBent bring pixels in, Mix, Multiply and FadeCorners
 * change them, and Put blends them into memory. Most steps use operations common to both
 * processors; only the pairing of neighbours, Lerp and Scale choose between instructions. Two
 * things differ from EightPixels: short groups are copied through spans, and Round sends halves
 * upwards instead of to the even number.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.Arm;
using System.Runtime.Intrinsics.X86;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>The same as <see cref="EightPixels"/>, step by step, for the vectors that Arm and older processors have.</summary>
internal readonly unsafe struct FourPixels : IPixels<Vector128<uint>>
{
    private const MethodImplOptions Inline = MethodImplOptions.AggressiveInlining;

    /// <summary>
    /// SSSE3 is needed for the rounded multiplication in Lerp, and the 64-bit Arm set for the
    /// unzipping in ReadPairs.
    /// </summary>
    public static bool IsSupported => Ssse3.IsSupported || AdvSimd.Arm64.IsSupported;

    public static int Count => 4;

    public static Vector128<uint> White => Vector128<uint>.AllBitsSet;

    [MethodImpl(Inline)]
    public static bool AreClear(Vector128<uint> pixels) => pixels == Vector128<uint>.Zero;

    /// <summary>
    /// With fewer than four pixels left, a full load would reach past them.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector128<uint> Read(uint* place, int count) => count >= Count ? Vector128.Load(place) : ReadSome(place, count);

    /// <summary>
    /// With adds the two are summed, as for light; otherwise the new pixels cover the old ones
    /// according to their opacity.
    /// </summary>
    [MethodImpl(Inline)]
    public static void Put(Vector128<uint> pixels, uint* place, int count, bool adds)
    {
        if (adds || !AreSolid(pixels))
        {
            var behind = Read(place, count);
            // A clear pixel has the factor 255 and leaves what is behind unchanged. The new
            // colours are not multiplied, since they contain their opacity already.
            pixels = adds ? Add(pixels, behind) : Add(pixels, Fade(behind, ~pixels >> 24));
        }

        if (count >= Count)
        {
            pixels.Store(place);
        }
        else
        {
            // Writes only the first count pixels; what follows them in memory stays untouched.
            new ReadOnlySpan<uint>(&pixels, count).CopyTo(new Span<uint>(place, count));
        }
    }

    /// <summary>
    /// The scratch needs room for four ints, the positions of the upper left neighbours.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector128<uint> Sample(PixelGrid grid, in Matrix3x2 way, int x, int y, int* scratch)
    {
        var (u, v) = Follow(way, x, y);
        return Sample(grid, u, v, scratch);
    }

    /// <summary>A curl keeps every distance from its root, so turning each point back finds where it came from.</summary>
    [MethodImpl(Inline)]
    public static Vector128<uint> SampleBent(in Stamp stamp, int x, int y, int* scratch)
    {
        // The angle reaches bend.Degrees at the distance bend.Reach from the root, and a quarter
        // of it at half that distance.
        ref readonly var bend = ref stamp.Unbend;
        var (u, v) = Follow(stamp.ToSource, x, y);
        var (rootU, rootV) = (Vector128.Create(bend.Root.X), Vector128.Create(bend.Root.Y));
        (u, v) = (u - rootU, v - rootV);

        // The angles are small enough for the first terms of the series.
        var angle = ((u * u) + (v * v)) * (float.DegreesToRadians(bend.Degrees) / (bend.Reach * bend.Reach));
        var square = angle * angle;
        // At half a radian this gives 0.4792 and the cosine below 0.8776, both within 0.0003 of
        // the true values.
        var sine = angle - (angle * square * (1 / 6f));
        var cosine = Vector128<float>.One - (square * 0.5f) + (square * square * (1 / 24f));
        (u, v) = (rootU + (u * cosine) - (v * sine), rootV + (u * sine) + (v * cosine));

        var inside = (IsBetween(u, stamp.Piece.Left, stamp.Piece.Right) & IsBetween(v, stamp.Piece.Top, stamp.Piece.Bottom)).AsUInt32();
        // Each lane of the mask is all ones or all zeros, so the AND clears the pixels outside. If
        // all four are outside, the grid is not read.
        return AreClear(inside) ? inside : inside & Sample(stamp.Source!, u, v, scratch);
    }

    /// <summary>
    /// The row for red starts at 0, for green at 5 and for blue at 10, and the results are shifted
    /// back to their bytes.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector128<uint> Mix(Vector128<uint> pixels, float[] rows)
    {
        var (red, green, blue, opacity) = (Channel(pixels >> 16), Channel(pixels >> 8), Channel(pixels), Channel(pixels >> 24));
        return (pixels & Vector128.Create(0xFF000000))
            | (MixOne(rows, 0, red, green, blue, opacity) << 16)
            | (MixOne(rows, 5, red, green, blue, opacity) << 8)
            | MixOne(rows, 10, red, green, blue, opacity);
    }

    /// <summary>
    /// Works byte by byte: 255 in the colour leaves a channel as it is, 128 about halves it.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector128<uint> Multiply(Vector128<uint> pixels, uint colour)
    {
        var factors = Vector128.Create(colour);
        return Join(Scale(Even(pixels), Even(factors)), Scale(Odd(pixels), Odd(factors)));
    }

    /// <summary>
    /// The caller gives the row's distance from the corner centres in down. Its sign does not
    /// matter, because it is squared.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector128<uint> FadeCorners(Vector128<uint> pixels, in (SKRect Area, float Radius) rounding, int x, float down)
    {
        var (area, radius) = rounding;
        var across = Vector128.MaxNative(Vector128.Abs(Middles(x) - Vector128.Create(area.MidX)) - Vector128.Create((area.Width / 2) - radius), Vector128<float>.Zero);
        var inside = Vector128.Create(radius + 0.5f) - Vector128.Sqrt((across * across) + Vector128.Create(down * down));
        // Half a share becomes 127.5 and is rounded to 128. The limits come first because Round
        // takes no negative numbers.
        return Fade(pixels, Round(Vector128.MinNative(Vector128.MaxNative(inside, Vector128<float>.Zero), Vector128<float>.One) * 255).AsUInt32());
    }

    /// <summary>
    /// Lanes from count on stay zero, so they count as clear.
    /// </summary>
    private static Vector128<uint> ReadSome(uint* place, int count)
    {
        var some = Vector128<uint>.Zero;
        new ReadOnlySpan<uint>(place, count).CopyTo(new Span<uint>(&some, count));
        return some;
    }

    [MethodImpl(Inline)]
    private static bool AreSolid(Vector128<uint> pixels) => (pixels & Vector128.Create(0xFF000000)) == Vector128.Create(0xFF000000);

    /// <summary>
    /// Pixels are measured at their middles: x = 4 gives 4.5, 5.5, 6.5 and 7.5.
    /// </summary>
    [MethodImpl(Inline)]
    private static Vector128<float> Middles(int x) => Vector128<float>.Indices + Vector128.Create(x + 0.5f);

    /// <summary>
    /// The row is the same for all lanes, so its part of the transform is worked out once as a
    /// plain number.
    /// </summary>
    [MethodImpl(Inline)]
    private static (Vector128<float> X, Vector128<float> Y) Follow(in Matrix3x2 way, int x, int y) => (
        (Middles(x) * way.M11) + Vector128.Create(((y + 0.5f) * way.M21) + way.M31),
        (Middles(x) * way.M12) + Vector128.Create(((y + 0.5f) * way.M22) + way.M32));

    [MethodImpl(Inline)]
    private static Vector128<float> IsBetween(Vector128<float> values, float from, float to) =>
        Vector128.GreaterThanOrEqual(values, Vector128.Create(from)) & Vector128.LessThan(values, Vector128.Create(to));

    /// <summary>Beyond the edges of the grid its outermost pixels go on.</summary>
    [MethodImpl(Inline)]
    private static Vector128<uint> Sample(PixelGrid grid, Vector128<float> x, Vector128<float> y, int* scratch)
    {
        // Both are in 256ths of a pixel, so the shift by 8 leaves whole pixels. The stride counts
        // pixels, not bytes.
        var (column, row) = (ToFixedPoint(x, grid.Width), ToFixedPoint(y, grid.Height));
        (((row >> 8) * grid.Stride) + (column >> 8)).Store(scratch);
        var (upperLeft, upperRight) = ReadPairs(grid.First, scratch);
        var (lowerLeft, lowerRight) = ReadPairs(grid.First + grid.Stride, scratch);
        // Where all sixteen neighbours are clear, the blending could only give zero.
        if (AreClear(upperLeft | upperRight | lowerLeft | lowerRight))
        {
            return Vector128<uint>.Zero;
        }

        // Each row is blended across first, then the two results downwards.
        var (across, down) = (ToShare(column), ToShare(row));
        return Join(
            Lerp(Lerp(Even(upperLeft), Even(upperRight), across), Lerp(Even(lowerLeft), Even(lowerRight), across), down),
            Lerp(Lerp(Odd(upperLeft), Odd(upperRight), across), Lerp(Odd(lowerLeft), Odd(lowerRight), across), down));
    }

    /// <summary>Multiplies each pixel by a number from 0 to 255.</summary>
    [MethodImpl(Inline)]
    private static Vector128<uint> Fade(Vector128<uint> pixels, Vector128<uint> opacities)
    {
        var twice = (opacities | (opacities << 16)).AsInt16();
        return Join(Scale(Even(pixels), twice), Scale(Odd(pixels), twice));
    }

    /// <summary>
    /// Sums stop at 255, as 200 + 100 does; without that a byte would wrap round to a dark value.
    /// </summary>
    [MethodImpl(Inline)]
    private static Vector128<uint> Add(Vector128<uint> pixels, Vector128<uint> behind) => Vector128.AddSaturate(pixels.AsByte(), behind.AsByte()).AsUInt32();

    [MethodImpl(Inline)]
    private static Vector128<uint> MixOne(float[] rows, int at, Vector128<float> red, Vector128<float> green, Vector128<float> blue, Vector128<float> opacity)
    {
        var sum = (red * rows[at]) + (green * rows[at + 1]) + (blue * rows[at + 2]) + (opacity * rows[at + 4]);
        // No colour may exceed the opacity of its pixel, or later blending would come out too
        // bright.
        return Round(Vector128.MinNative(Vector128.MaxNative(sum, Vector128<float>.Zero), opacity)).AsUInt32();
    }

    [MethodImpl(Inline)]
    private static Vector128<float> Channel(Vector128<uint> pixels) => Vector128.ConvertToSingle(pixels.AsInt32() & Vector128.Create(0xFF));

    /// <summary>In 256ths of a pixel from the middle of the first, and always before the middle of the last: also where no whole number reaches.</summary>
    [MethodImpl(Inline)]
    private static Vector128<int> ToFixedPoint(Vector128<float> place, int size) =>
        Round(Vector128.MinNative(Vector128.MaxNative((place * 256) - Vector128.Create(128f), Vector128<float>.Zero), Vector128.Create(((size - 1) << 8) - 1f)));

    /// <summary>What lies between two pixels, in 32768ths, for both numbers of a set.</summary>
    [MethodImpl(Inline)]
    private static Vector128<short> ToShare(Vector128<int> place)
    {
        var fraction = place & Vector128.Create(0xFF);
        return ((fraction << 7) | (fraction << 23)).AsInt16();
    }

    /// <summary>
    /// Adds a half and cuts off the fraction, so 2.5 becomes 3. That rounds properly only from zero
    /// up, and callers limit their values first.
    /// </summary>
    [MethodImpl(Inline)]
    private static Vector128<int> Round(Vector128<float> positive) => Vector128.ConvertToInt32Native(positive + Vector128.Create(0.5f));

    /// <summary>Each pixel is read together with its right neighbour.</summary>
    [MethodImpl(Inline)]
    private static (Vector128<uint> Left, Vector128<uint> Right) ReadPairs(uint* first, int* at)
    {
        // One 64-bit read takes a pixel and its right neighbour, the left one in the lower half.
        var some = Vector128.Create(*(ulong*)(first + at[0]), *(ulong*)(first + at[1]));
        var others = Vector128.Create(*(ulong*)(first + at[2]), *(ulong*)(first + at[3]));
        // Both ways put elements 0 and 2 of each vector into the left result and 1 and 3 into the
        // right, in the order of the pixels.
        return Sse.IsSupported
            ? (Sse.Shuffle(some.AsSingle(), others.AsSingle(), 0b10_00_10_00).AsUInt32(), Sse.Shuffle(some.AsSingle(), others.AsSingle(), 0b11_01_11_01).AsUInt32())
            : (AdvSimd.Arm64.UnzipEven(some.AsUInt32(), others.AsUInt32()), AdvSimd.Arm64.UnzipOdd(some.AsUInt32(), others.AsUInt32()));
    }

    [MethodImpl(Inline)]
    private static Vector128<short> Even(Vector128<uint> pixels) => pixels.AsInt16() & Vector128.Create((short)0xFF);

    [MethodImpl(Inline)]
    private static Vector128<short> Odd(Vector128<uint> pixels) => pixels.AsInt16() >>> 8;

    /// <summary>
    /// Both sets must lie within 0 to 255, or one would run into the bytes of the other.
    /// </summary>
    [MethodImpl(Inline)]
    private static Vector128<uint> Join(Vector128<short> even, Vector128<short> odd) => (even | (odd << 8)).AsUInt32();

    /// <summary>
    /// Both instructions give the difference times the share, divided by 32768 and rounded: from
    /// 100 to 200 with a share of 16384 gives 150.
    /// </summary>
    [MethodImpl(Inline)]
    private static Vector128<short> Lerp(Vector128<short> from, Vector128<short> to, Vector128<short> share) =>
        from + (Ssse3.IsSupported ? Ssse3.MultiplyHighRoundScale(to - from, share) : AdvSimd.MultiplyRoundedDoublingSaturateHigh(to - from, share));

    /// <summary>The product, divided by 255 and rounded.</summary>
    [MethodImpl(Inline)]
    private static Vector128<short> Scale(Vector128<short> values, Vector128<short> factors)
    {
        // The largest product, 255 * 255 + 128 = 65153, fits 16 bits only without a sign, hence
        // the change of type.
        var product = (values * factors).AsUInt16() + Vector128.Create((ushort)128);
        // Both forms give the same number: multiplying by 257 and dropping 16 bits equals adding a
        // 256th and dropping 8. For 128 * 128 that is 64.
        return (Sse2.IsSupported ? Sse2.MultiplyHigh(product, Vector128.Create((ushort)257)) : (product + (product >> 8)) >> 8).AsInt16();
    }
}
