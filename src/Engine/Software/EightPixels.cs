/*
 * Blends, samples and recolours 32-bit pixels with AVX2, eight to a vector, with blue in the
 * lowest byte, then green, red and opacity. Colours are premultiplied, which means that they
 * already contain their opacity. Pixels come from Read, Sample or SampleBent, can pass through
 * Mix, Multiply and FadeCorners, and reach memory in Put. Nothing is kept between calls, and the
 * caller lends the scratch memory. FourPixels takes the same steps, so a change to the arithmetic
 * here concerns it too.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// The arithmetic of drawing, on eight pixels at once. To have room for products, their bytes are worked on as two sets of 16-bit numbers:
/// the even ones (blue, red) and the odd ones (green, opacity).
/// </summary>
internal readonly unsafe struct EightPixels : IPixels<Vector256<uint>>
{
    private const MethodImplOptions Inline = MethodImplOptions.AggressiveInlining;

    /// <summary>
    /// Has to be true before the drawing methods are used, since they run these instructions
    /// without asking again.
    /// </summary>
    public static bool IsSupported => Avx2.IsSupported;

    public static int Count => 8;

    public static Vector256<uint> White => Vector256<uint>.AllBitsSet;

    [MethodImpl(Inline)]
    public static bool AreClear(Vector256<uint> pixels) => Avx.TestZ(pixels, pixels);

    /// <summary>
    /// Where fewer than eight pixels are left, the masked load touches only the first count of them
    /// and sets the other lanes to zero.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector256<uint> Read(uint* place, int count) => count >= Count ? Vector256.Load(place) : Avx2.MaskLoad(place, FirstOf(count));

    [MethodImpl(Inline)]
    public static void Put(Vector256<uint> pixels, uint* place, int count, bool adds)
    {
        // Solid pixels hide what is behind them, which saves reading it.
        if (adds || !AreSolid(pixels))
        {
            var behind = Read(place, count);
            // The inverted top byte is 255 minus the opacity: at opacity 192, 63/255 of what is
            // behind shows through.
            pixels = adds ? Add(pixels, behind) : Add(pixels, Fade(behind, ~pixels >> 24));
        }

        if (count >= Count)
        {
            pixels.Store(place);
        }
        else
        {
            Avx2.MaskStore(place, FirstOf(count), pixels);
        }
    }

    /// <summary>
    /// Finds where the middle of each target pixel falls in the grid and blends the four pixels
    /// around it. The scratch needs room for eight ints.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector256<uint> Sample(PixelGrid grid, in Matrix3x2 way, int x, int y, int* scratch)
    {
        var (u, v) = Follow(way, x, y);
        return Sample(grid, u, v, scratch);
    }

    /// <summary>A curl keeps every distance from its root, so turning each point back finds where it came from.</summary>
    [MethodImpl(Inline)]
    public static Vector256<uint> SampleBent(in Stamp stamp, int x, int y, int* scratch)
    {
        // The turn grows with the square of the distance from the root: with 20 degrees at a reach
        // of 100, a point 50 away turns by 5.
        ref readonly var bend = ref stamp.Unbend;
        var (u, v) = Follow(stamp.ToSource, x, y);
        var (rootU, rootV) = (Vector256.Create(bend.Root.X), Vector256.Create(bend.Root.Y));
        (u, v) = (u - rootU, v - rootV);

        // The angles are small enough for the first terms of the series.
        var angle = ((u * u) + (v * v)) * (float.DegreesToRadians(bend.Degrees) / (bend.Reach * bend.Reach));
        var square = angle * angle;
        var sine = angle - (angle * square * (1 / 6f));
        var cosine = Vector256<float>.One - (square * 0.5f) + (square * square * (1 / 24f));
        (u, v) = (rootU + (u * cosine) - (v * sine), rootV + (u * sine) + (v * cosine));

        // Sampling alone would go on past the piece, into its neighbours or the repeated edge of
        // the grid. Left and top still belong to the piece, right and bottom do not.
        var inside = (IsBetween(u, stamp.Piece.Left, stamp.Piece.Right) & IsBetween(v, stamp.Piece.Top, stamp.Piece.Bottom)).AsUInt32();
        return AreClear(inside) ? inside : inside & Sample(stamp.Source!, u, v, scratch);
    }

    /// <summary>
    /// Takes five numbers each for red, green and blue, so at least fifteen. Opacity stays as it
    /// is.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector256<uint> Mix(Vector256<uint> pixels, float[] rows)
    {
        var (red, green, blue, opacity) = (Channel(pixels >> 16), Channel(pixels >> 8), Channel(pixels), Channel(pixels >> 24));
        return (pixels & Vector256.Create(0xFF000000))
            | (MixOne(rows, 0, red, green, blue, opacity) << 16)
            | (MixOne(rows, 5, red, green, blue, opacity) << 8)
            | MixOne(rows, 10, red, green, blue, opacity);
    }

    /// <summary>
    /// Opacity is scaled like the other bytes, so the colour has to be premultiplied too.
    /// </summary>
    [MethodImpl(Inline)]
    public static Vector256<uint> Multiply(Vector256<uint> pixels, uint colour)
    {
        var factors = Vector256.Create(colour);
        return Join(Scale(Even(pixels), Even(factors)), Scale(Odd(pixels), Odd(factors)));
    }

    [MethodImpl(Inline)]
    public static Vector256<uint> FadeCorners(Vector256<uint> pixels, in (SKRect Area, float Radius) rounding, int x, float down)
    {
        var (area, radius) = rounding;
        // Sideways distance beyond the centres of the corner circles, zero between them. With a
        // width of 100 and a radius of 10 it starts 40 from the middle.
        var across = Avx.Max(Vector256.Abs(Middles(x) - Vector256.Create(area.MidX)) - Vector256.Create((area.Width / 2) - radius), Vector256<float>.Zero);
        // Falls from one to zero across the pixel that the arc runs through: at radius 10, a
        // distance of 9.5 gives 1, 10 gives 0.5 and 10.5 gives 0.
        var inside = Vector256.Create(radius + 0.5f) - Avx.Sqrt((across * across) + Vector256.Create(down * down));
        return Fade(pixels, Avx.ConvertToVector256Int32(Avx.Min(Avx.Max(inside, Vector256<float>.Zero), Vector256<float>.One) * 255).AsUInt32());
    }

    /// <summary>
    /// A count of 3 sets all bits in lanes 0, 1 and 2 and none in the others.
    /// </summary>
    [MethodImpl(Inline)]
    private static Vector256<uint> FirstOf(int count) => Avx2.CompareGreaterThan(Vector256.Create(count), Vector256<int>.Indices).AsUInt32();

    /// <summary>
    /// True when no bit of the mask is missing, so when all eight opacities are 255.
    /// </summary>
    [MethodImpl(Inline)]
    private static bool AreSolid(Vector256<uint> pixels) => Avx.TestC(pixels, Vector256.Create(0xFF000000));

    [MethodImpl(Inline)]
    private static Vector256<float> Middles(int x) => Vector256<float>.Indices + Vector256.Create(x + 0.5f);

    [MethodImpl(Inline)]
    private static (Vector256<float> X, Vector256<float> Y) Follow(in Matrix3x2 way, int x, int y) => (
        (Middles(x) * way.M11) + Vector256.Create(((y + 0.5f) * way.M21) + way.M31),
        (Middles(x) * way.M12) + Vector256.Create(((y + 0.5f) * way.M22) + way.M32));

    [MethodImpl(Inline)]
    private static Vector256<float> IsBetween(Vector256<float> values, float from, float to) =>
        Vector256.GreaterThanOrEqual(values, Vector256.Create(from)) & Vector256.LessThan(values, Vector256.Create(to));

    /// <summary>Beyond the edges of the grid its outermost pixels go on.</summary>
    [MethodImpl(Inline)]
    private static Vector256<uint> Sample(PixelGrid grid, Vector256<float> x, Vector256<float> y, int* scratch)
    {
        // The upper bits choose a pixel, the low eight the share of the next: place 2.75 becomes
        // 576, which is pixel 2 and 64/256. The upper limit keeps the right and lower neighbours
        // within a grid of at least two by two pixels.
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

    /// <summary>Multiplies each pixel by a number from 0 to 255.</summary>
    [MethodImpl(Inline)]
    private static Vector256<uint> Fade(Vector256<uint> pixels, Vector256<uint> opacities)
    {
        // One number goes into both halves of its lane, to serve both members of a set. It must
        // not exceed 255.
        var twice = (opacities | (opacities << 16)).AsInt16();
        return Join(Scale(Even(pixels), twice), Scale(Odd(pixels), twice));
    }

    [MethodImpl(Inline)]
    private static Vector256<uint> Add(Vector256<uint> pixels, Vector256<uint> behind) => Avx2.AddSaturate(pixels.AsByte(), behind.AsByte()).AsUInt32();

    [MethodImpl(Inline)]
    private static Vector256<uint> MixOne(float[] rows, int at, Vector256<float> red, Vector256<float> green, Vector256<float> blue, Vector256<float> opacity)
    {
        // The fifth number is a constant, premultiplied here: 0.5 adds 64 at opacity 128. The
        // fourth is not read.
        var sum = (red * rows[at]) + (green * rows[at + 1]) + (blue * rows[at + 2]) + (opacity * rows[at + 4]);
        // The limit keeps the colour premultiplied and within its byte, so the shifts in Mix
        // cannot spill into a neighbour.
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
        // A fraction of 64 becomes 8192, a quarter of 32768. The largest, 255, becomes 32640 and
        // still fits a signed 16-bit number.
        var fraction = place & Vector256.Create(0xFF);
        return ((fraction << 7) | (fraction << 23)).AsInt16();
    }

    /// <summary>Each pixel is read together with its right neighbour. The processor's own gathering is slower than that on most makes.</summary>
    [MethodImpl(Inline)]
    private static (Vector256<uint> Left, Vector256<uint> Right) ReadPairs(uint* first, int* at)
    {
        // The shuffles below work within each 128-bit half, so pairs 0, 1, 4 and 5 must go here
        // and the rest into the other vector for the pixels to come out in order.
        var some = Vector256.Create(ReadPairs(first + at[0], first + at[1]), ReadPairs(first + at[4], first + at[5]));
        var others = Vector256.Create(ReadPairs(first + at[2], first + at[3]), ReadPairs(first + at[6], first + at[7]));
        return (Avx.Shuffle(some, others, 0b10_00_10_00).AsUInt32(), Avx.Shuffle(some, others, 0b11_01_11_01).AsUInt32());
    }

    [MethodImpl(Inline)]
    private static Vector128<float> ReadPairs(uint* one, uint* other) => Sse2.LoadHigh(Sse2.LoadScalarVector128((double*)one), (double*)other).AsSingle();

    [MethodImpl(Inline)]
    private static Vector256<short> Even(Vector256<uint> pixels) => pixels.AsInt16() & Vector256.Create((short)0xFF);

    /// <summary>
    /// The unsigned shift fills up with zeros; a signed one would make bytes from 128 on negative.
    /// </summary>
    [MethodImpl(Inline)]
    private static Vector256<short> Odd(Vector256<uint> pixels) => pixels.AsInt16() >>> 8;

    [MethodImpl(Inline)]
    private static Vector256<uint> Join(Vector256<short> even, Vector256<short> odd) => (even | (odd << 8)).AsUInt32();

    /// <summary>
    /// From 100 to 60 with a share of 8192 gives 100 - 10 = 90.
    /// </summary>
    [MethodImpl(Inline)]
    private static Vector256<short> Lerp(Vector256<short> from, Vector256<short> to, Vector256<short> share) => from + Avx2.MultiplyHighRoundScale(to - from, share);

    /// <summary>The product, divided by 255 and rounded.</summary>
    [MethodImpl(Inline)]
    private static Vector256<short> Scale(Vector256<short> values, Vector256<short> factors) =>
        Avx2.MultiplyHigh(((values * factors) + Vector256.Create((short)128)).AsUInt16(), Vector256.Create((ushort)257)).AsInt16();
}
