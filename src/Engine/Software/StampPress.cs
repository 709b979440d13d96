/*
 * Computes the pixels of a stamp for a range of rows and writes them to the surface. The public
 * Lay cuts the range to the stamp and picks the widest vectors available; a second one picks the
 * reader for the kind, and the innermost runs along the rows, where it reads, shades, rounds off
 * and puts down a vector at a time. Keep goes the other way and copies from the surface into the
 * stamp's source. Nothing is stored between calls, so several threads can work on separate rows,
 * as long as each row gets its stamps in order.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Lays stamps on the rows of a surface.</summary>
internal static unsafe class StampPress
{
    private const MethodImplOptions Inline = MethodImplOptions.AggressiveInlining;

    /// <summary>These loops are the whole cost of the very first frame too, so they don't wait to be found hot.</summary>
    private const MethodImplOptions Hot = MethodImplOptions.AggressiveOptimization;

    /// <summary>Whether the processor has vectors for it.</summary>
    public static bool IsSupported => EightPixels.IsSupported || FourPixels.IsSupported;

    /// <summary>Where the pixels of a row come from. Each kind is a structure, so that it gets a loop of its own without any call in it.</summary>
    private interface IReader<TPixels>
    {
        /// <param name="count">How many pixels the row still has.</param>
        static abstract TPixels Read(in Stamp stamp, int x, int y, int count, int* scratch);
    }

    /// <summary>Draws what the stamp has between two rows.</summary>
    [MethodImpl(Hot)]
    public static void Lay(in Stamp stamp, PixelGrid surface, int top, int bottom)
    {
        (top, bottom) = (Math.Max(top, stamp.Bounds.Top), Math.Min(bottom, stamp.Bounds.Bottom));
        if (stamp.Kind == StampKind.Keep)
        {
            Keep(stamp, surface, top, bottom);
        }
        else if (EightPixels.IsSupported)
        {
            Lay<EightPixels, Vector256<uint>>(stamp, surface, top, bottom);
        }
        else
        {
            // Relies on the caller having asked IsSupported, as nothing is left to fall back on.
            Lay<FourPixels, Vector128<uint>>(stamp, surface, top, bottom);
        }
    }

    /// <summary>
    /// Writes to the same rows and columns of the source that it reads from the surface, so the
    /// source must be at least as large as the bounds reach, and separate bands don't touch each
    /// other's rows.
    /// </summary>
    private static void Keep(in Stamp stamp, PixelGrid surface, int top, int bottom)
    {
        var (left, width) = (stamp.Bounds.Left, stamp.Bounds.Width);
        for (var y = top; y < bottom; y++)
        {
            new Span<uint>(surface.At(left, y), width).CopyTo(new Span<uint>(stamp.Source!.At(left, y), width));
        }
    }

    [MethodImpl(Hot)]
    private static void Lay<T, TPixels>(in Stamp stamp, PixelGrid surface, int top, int bottom) where T : struct, IPixels<TPixels> where TPixels : struct
    {
        // Decided once per call instead of for each pixel. Keep doesn't arrive here, as it has
        // been dealt with before.
        switch (stamp.Kind)
        {
            case StampKind.Plain:
                Lay<T, TPixels, PlainReader<T, TPixels>>(stamp, surface, top, bottom);
                break;
            case StampKind.Exact:
                Lay<T, TPixels, ExactReader<T, TPixels>>(stamp, surface, top, bottom);
                break;
            case StampKind.Smooth:
                Lay<T, TPixels, SmoothReader<T, TPixels>>(stamp, surface, top, bottom);
                break;
            case StampKind.Bent:
                Lay<T, TPixels, BentReader<T, TPixels>>(stamp, surface, top, bottom);
                break;
        }
    }

    [MethodImpl(Hot)]
    private static void Lay<T, TPixels, TReader>(in Stamp stamp, PixelGrid surface, int top, int bottom)
        where T : struct, IPixels<TPixels> where TPixels : struct where TReader : struct, IReader<TPixels>
    {
        // Reserved once, outside of the loops, because stack memory is only given back when the
        // method returns.
        var scratch = stackalloc int[T.Count];
        var (tint, mix, adds) = (Pack(stamp.Shade.Tint), stamp.Shade.Mix, stamp.Shade.Adds);
        // The bounds of a turned piece are the box around it, so each row has to find where the
        // piece begins and ends. An upright piece fills its bounds.
        var isTurned = stamp is { Kind: StampKind.Smooth, ToSource: not { M12: 0, M21: 0 } };
        for (var y = top; y < bottom; y++)
        {
            var (left, right) = isTurned ? FindSpan(stamp, y) : (stamp.Bounds.Left, stamp.Bounds.Right);
            // Positive only in rows that cross the corners: with an area from 0 to 100 and a
            // radius of 10, row 95 gives 45.5 - 40 = 5.5, and row 50 gives -39.5.
            var intoCorner = stamp.Rounding.Radius > 0 ? DepthInCorner(stamp.Rounding.Area, stamp.Rounding.Radius, y) : 0;
            var row = surface.At(0, y);
            // The last step may have fewer pixels than a vector: 13 pixels in steps of 8 leave a
            // count of 5, which keeps Put from writing past the right end.
            for (var x = left; x < right; x += T.Count)
            {
                var pixels = TReader.Read(stamp, x, y, right - x, scratch);
                // Clear pixels change nothing, whether laid over or added, so the rest of the work
                // is spared.
                if (T.AreClear(pixels))
                {
                    continue;
                }

                pixels = mix is null ? pixels : T.Mix(pixels, mix);
                // Opaque white would multiply by one.
                pixels = tint == uint.MaxValue ? pixels : T.Multiply(pixels, tint);
                pixels = intoCorner <= 0 ? pixels : T.FadeCorners(pixels, stamp.Rounding, x, intoCorner);
                T.Put(pixels, row + x, right - x, adds);
            }
        }
    }

    /// <summary>
    /// Multiplies the colours by the opacity, as the pixels themselves are stored: red at half
    /// opacity becomes 0x80800000.
    /// </summary>
    [MethodImpl(Inline)]
    private static uint Pack(Color tint) => (Byte(tint.A) << 24) | (Byte(tint.R * tint.A) << 16) | (Byte(tint.G * tint.A) << 8) | Byte(tint.B * tint.A);

    /// <summary>
    /// Rounds to the nearest step and limits what is out of range: 0.5 gives 128, and 1.2 gives
    /// 255.
    /// </summary>
    [MethodImpl(Inline)]
    private static uint Byte(float part) => (uint)Math.Clamp((int)((part * 255) + 0.5f), 0, 255);

    /// <summary>The pixels of a row whose middles lie in the piece.</summary>
    [MethodImpl(Hot)]
    private static (int Left, int Right) FindSpan(in Stamp stamp, int y)
    {
        // The middle of the row's pixel 0, seen in the source. Each pixel to the right adds M11
        // across and M12 down, so the piece's four sides become limits for the number of steps.
        var first = Vector2.Transform(new Vector2(0.5f, y + 0.5f), stamp.ToSource);
        var (left, right) = ((float)stamp.Bounds.Left, (float)stamp.Bounds.Right);
        Narrow(ref left, ref right, stamp.Piece.Left - first.X, stamp.Piece.Right - first.X, stamp.ToSource.M11);
        Narrow(ref left, ref right, stamp.Piece.Top - first.Y, stamp.Piece.Bottom - first.Y, stamp.ToSource.M12);
        // Rounding both up includes the left limit and excludes the right one: 2.3 to 5.6 gives
        // the pixels 3, 4 and 5.
        return left < right ? ((int)MathF.Ceiling(left), (int)MathF.Ceiling(right)) : (0, 0);
    }

    /// <summary>Leaves the numbers of steps that end between two limits.</summary>
    [MethodImpl(Inline)]
    private static void Narrow(ref float least, ref float most, float from, float to, float step)
    {
        // A negative step swaps the limits: from -6 to 4 with a step of -2 leaves -2 to 3. Without
        // a step the whole row lies at one place, which is either inside or leaves nothing.
        if (step != 0)
        {
            least = float.MaxNative(least, (step > 0 ? from : to) / step);
            most = float.MinNative(most, (step > 0 ? to : from) / step);
        }
        else if (from > 0 || to <= 0)
        {
            most = least;
        }
    }

    /// <summary>How far a row lies beyond the straight part of the sides.</summary>
    [MethodImpl(Inline)]
    private static float DepthInCorner(in SKRect area, float radius, int y) => MathF.Abs(y + 0.5f - area.MidY) - ((area.Height / 2) - radius);

    private readonly struct PlainReader<T, TPixels> : IReader<TPixels> where T : struct, IPixels<TPixels> where TPixels : struct
    {
        /// <summary>
        /// The tint alone then gives the colour.
        /// </summary>
        [MethodImpl(Inline)]
        public static TPixels Read(in Stamp stamp, int x, int y, int count, int* scratch) => T.White;
    }

    private readonly struct ExactReader<T, TPixels> : IReader<TPixels> where T : struct, IPixels<TPixels> where TPixels : struct
    {
        /// <summary>
        /// M31 and M32 hold whole numbers here, and the rest of the matrix is ignored. Nothing
        /// checks the place, so the stamp's bounds must keep it within the source.
        /// </summary>
        [MethodImpl(Inline)]
        public static TPixels Read(in Stamp stamp, int x, int y, int count, int* scratch) =>
            T.Read(stamp.Source!.At(x + float.ConvertToIntegerNative<int>(stamp.ToSource.M31), y + float.ConvertToIntegerNative<int>(stamp.ToSource.M32)), count);
    }

    private readonly struct SmoothReader<T, TPixels> : IReader<TPixels> where T : struct, IPixels<TPixels> where TPixels : struct
    {
        /// <summary>
        /// Fills a whole vector even at the end of a row; Put then leaves out the surplus.
        /// </summary>
        [MethodImpl(Inline)]
        public static TPixels Read(in Stamp stamp, int x, int y, int count, int* scratch) => T.Sample(stamp.Source!, stamp.ToSource, x, y, scratch);
    }

    private readonly struct BentReader<T, TPixels> : IReader<TPixels> where T : struct, IPixels<TPixels> where TPixels : struct
    {
        /// <summary>
        /// Takes the whole stamp, since the curl and the piece are needed besides the matrix.
        /// </summary>
        [MethodImpl(Inline)]
        public static TPixels Read(in Stamp stamp, int x, int y, int count, int* scratch) => T.SampleBent(stamp, x, y, scratch);
    }
}
