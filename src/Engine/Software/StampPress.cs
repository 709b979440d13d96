using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Lays stamps on the rows of a surface.</summary>
internal static unsafe class StampPress
{
    private const MethodImplOptions Inline = MethodImplOptions.AggressiveInlining;

    /// <summary>These loops are the whole cost of the very first frame too, so they don't wait to be found hot.</summary>
    private const MethodImplOptions Hot = MethodImplOptions.AggressiveOptimization;

    /// <summary>Where the pixels of a row come from. Each kind is a structure, so that it gets a loop of its own without any call in it.</summary>
    private interface IReader
    {
        /// <param name="wanted">All bits are set for the pixels that belong to the row.</param>
        static abstract Vector256<uint> Read(in Stamp stamp, int x, int y, Vector256<uint> wanted, int* scratch);
    }

    /// <summary>Draws what the stamp has between two rows.</summary>
    [MethodImpl(Hot)]
    public static void Lay(in Stamp stamp, PixelGrid surface, int top, int bottom)
    {
        (top, bottom) = (Math.Max(top, stamp.Bounds.Top), Math.Min(bottom, stamp.Bounds.Bottom));
        switch (stamp.Kind)
        {
            case StampKind.Plain:
                Lay<PlainReader>(stamp, surface, top, bottom);
                break;
            case StampKind.Exact:
                Lay<ExactReader>(stamp, surface, top, bottom);
                break;
            case StampKind.Smooth:
                Lay<SmoothReader>(stamp, surface, top, bottom);
                break;
            case StampKind.Bent:
                Lay<BentReader>(stamp, surface, top, bottom);
                break;
            default:
                Keep(stamp, surface, top, bottom);
                break;
        }
    }

    private static void Keep(in Stamp stamp, PixelGrid surface, int top, int bottom)
    {
        var (left, width) = (stamp.Bounds.Left, stamp.Bounds.Width);
        for (var y = top; y < bottom; y++)
        {
            new Span<uint>(surface.At(left, y), width).CopyTo(new Span<uint>(stamp.Source!.At(left, y), width));
        }
    }

    [MethodImpl(Hot)]
    private static void Lay<TReader>(in Stamp stamp, PixelGrid surface, int top, int bottom) where TReader : struct, IReader
    {
        var scratch = stackalloc int[EightPixels.Count];
        var (tint, mix, adds) = (Pack(stamp.Shade.Tint), stamp.Shade.Mix, stamp.Shade.Adds);
        var isTurned = stamp is { Kind: StampKind.Smooth, ToSource: not { M12: 0, M21: 0 } };
        for (var y = top; y < bottom; y++)
        {
            var (left, right) = isTurned ? FindSpan(stamp, y) : (stamp.Bounds.Left, stamp.Bounds.Right);
            var intoCorner = stamp.Rounding.Radius > 0 ? DepthInCorner(stamp.Rounding.Area, stamp.Rounding.Radius, y) : 0;
            var row = surface.At(0, y);
            for (var x = left; x < right; x += EightPixels.Count)
            {
                var wanted = Avx2.CompareGreaterThan(Vector256.Create(right - x), Vector256<int>.Indices).AsUInt32();
                var pixels = TReader.Read(stamp, x, y, wanted, scratch);
                if (EightPixels.AreClear(pixels))
                {
                    continue;
                }

                pixels = mix is null ? pixels : EightPixels.Mix(pixels, mix);
                pixels = tint == uint.MaxValue ? pixels : EightPixels.Multiply(pixels, Vector256.Create(tint));
                pixels = intoCorner <= 0 ? pixels : EightPixels.Fade(pixels, CoverOfCorners(stamp.Rounding.Area, stamp.Rounding.Radius, x, intoCorner));
                Put(pixels, row + x, wanted, isWhole: right - x >= EightPixels.Count, adds);
            }
        }
    }

    [MethodImpl(Inline)]
    private static void Put(Vector256<uint> pixels, uint* place, Vector256<uint> wanted, bool isWhole, bool adds)
    {
        if (adds || !EightPixels.AreSolid(pixels))
        {
            var behind = isWhole ? Vector256.Load(place) : Avx2.MaskLoad(place, wanted);
            pixels = adds ? EightPixels.Add(pixels, behind) : EightPixels.LayOver(pixels, behind);
        }

        if (isWhole)
        {
            pixels.Store(place);
        }
        else
        {
            Avx2.MaskStore(place, wanted, pixels);
        }
    }

    [MethodImpl(Inline)]
    private static uint Pack(Color tint) => (Byte(tint.A) << 24) | (Byte(tint.R * tint.A) << 16) | (Byte(tint.G * tint.A) << 8) | Byte(tint.B * tint.A);

    [MethodImpl(Inline)]
    private static uint Byte(float part) => (uint)Math.Clamp((int)((part * 255) + 0.5f), 0, 255);

    /// <summary>The pixels of a row whose middles lie in the piece.</summary>
    [MethodImpl(Hot)]
    private static (int Left, int Right) FindSpan(in Stamp stamp, int y)
    {
        var first = Vector2.Transform(new Vector2(0.5f, y + 0.5f), stamp.ToSource);
        var (left, right) = ((float)stamp.Bounds.Left, (float)stamp.Bounds.Right);
        Narrow(ref left, ref right, stamp.Piece.Left - first.X, stamp.Piece.Right - first.X, stamp.ToSource.M11);
        Narrow(ref left, ref right, stamp.Piece.Top - first.Y, stamp.Piece.Bottom - first.Y, stamp.ToSource.M12);
        return left < right ? ((int)MathF.Ceiling(left), (int)MathF.Ceiling(right)) : (0, 0);
    }

    /// <summary>Leaves the numbers of steps that end between two limits.</summary>
    [MethodImpl(Inline)]
    private static void Narrow(ref float least, ref float most, float from, float to, float step)
    {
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

    [MethodImpl(Inline)]
    private static Vector256<uint> CoverOfCorners(in SKRect area, float radius, int x, float down)
    {
        var across = Avx.Max(Vector256.Abs(Middles(x) - Vector256.Create(area.MidX)) - Vector256.Create((area.Width / 2) - radius), Vector256<float>.Zero);
        var inside = Vector256.Create(radius + 0.5f) - Avx.Sqrt((across * across) + Vector256.Create(down * down));
        return Avx.ConvertToVector256Int32(Avx.Min(Avx.Max(inside, Vector256<float>.Zero), Vector256<float>.One) * 255).AsUInt32();
    }

    [MethodImpl(Inline)]
    private static Vector256<float> Middles(int x) => Vector256<float>.Indices + Vector256.Create(x + 0.5f);

    [MethodImpl(Inline)]
    private static (Vector256<float> X, Vector256<float> Y) Follow(in Matrix3x2 way, int x, int y) => (
        (Middles(x) * way.M11) + Vector256.Create(((y + 0.5f) * way.M21) + way.M31),
        (Middles(x) * way.M12) + Vector256.Create(((y + 0.5f) * way.M22) + way.M32));

    private readonly struct PlainReader : IReader
    {
        [MethodImpl(Inline)]
        public static Vector256<uint> Read(in Stamp stamp, int x, int y, Vector256<uint> wanted, int* scratch) => Vector256<uint>.AllBitsSet;
    }

    private readonly struct ExactReader : IReader
    {
        [MethodImpl(Inline)]
        public static Vector256<uint> Read(in Stamp stamp, int x, int y, Vector256<uint> wanted, int* scratch) =>
            Avx2.MaskLoad(stamp.Source!.At(x + float.ConvertToIntegerNative<int>(stamp.ToSource.M31), y + float.ConvertToIntegerNative<int>(stamp.ToSource.M32)), wanted);
    }

    private readonly struct SmoothReader : IReader
    {
        [MethodImpl(Inline)]
        public static Vector256<uint> Read(in Stamp stamp, int x, int y, Vector256<uint> wanted, int* scratch)
        {
            var (u, v) = Follow(stamp.ToSource, x, y);
            return EightPixels.Sample(stamp.Source!, u, v, scratch);
        }
    }

    /// <summary>A curl keeps every distance from its root, so turning each point back finds where it came from.</summary>
    private readonly struct BentReader : IReader
    {
        [MethodImpl(Inline)]
        public static Vector256<uint> Read(in Stamp stamp, int x, int y, Vector256<uint> wanted, int* scratch)
        {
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

            var inside = (IsBetween(u, stamp.Piece.Left, stamp.Piece.Right) & IsBetween(v, stamp.Piece.Top, stamp.Piece.Bottom)).AsUInt32();
            return EightPixels.AreClear(inside) ? inside : inside & EightPixels.Sample(stamp.Source!, u, v, scratch);
        }

        [MethodImpl(Inline)]
        private static Vector256<float> IsBetween(Vector256<float> values, float from, float to) =>
            Vector256.GreaterThanOrEqual(values, Vector256.Create(from)) & Vector256.LessThan(values, Vector256.Create(to));
    }
}
