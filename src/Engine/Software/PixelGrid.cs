using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Pixels in memory: blue, green, red and opacity, the colours already multiplied by the opacity.</summary>
internal sealed unsafe class PixelGrid
{
    public const SKColorType Format = SKColorType.Bgra8888;

    private static readonly ConditionalWeakTable<SKImage, PixelGrid> OfImages = [];

    /// <summary>Only keeps the memory alive.</summary>
    private readonly uint[]? _own;

    /// <summary>A clear grid. Smoothing reads two rows and two columns at once, so it has at least that many.</summary>
    public PixelGrid(int width, int height)
    {
        (Width, Height) = (Math.Max(2, width), Math.Max(2, height));
        Stride = Width;
        _own = GC.AllocateArray<uint>(Width * Height, pinned: true);
        First = (uint*)Marshal.UnsafeAddrOfPinnedArrayElement(_own, 0);
    }

    /// <summary>A view of pixels that belong to someone else.</summary>
    public PixelGrid(SKPixmap pixels)
    {
        Width = pixels.Width;
        Height = pixels.Height;
        Stride = pixels.RowBytes / sizeof(uint);
        First = (uint*)pixels.GetPixels();
    }

    public uint* First { get; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>Pixels from one row to the next.</summary>
    public int Stride { get; }

    public SKRectI Bounds => SKRectI.Create(Width, Height);

    /// <summary>The same picture half as wide and high.</summary>
    public PixelGrid Half => field ??= Halve();

    private SKImageInfo Info => new(Width, Height, Format, SKAlphaType.Premul);

    /// <summary>Valid as long as the image is. One in another format is converted, once.</summary>
    public static PixelGrid Of(SKImage image) => OfImages.GetValue(image, static image =>
    {
        using var pixels = image.PeekPixels();
        if (pixels is { ColorType: Format, AlphaType: SKAlphaType.Premul, Width: > 1, Height: > 1 })
        {
            return new PixelGrid(pixels);
        }

        var copy = new PixelGrid(image.Width, image.Height);
        using var surface = copy.OpenSurface();
        surface.Canvas.DrawImage(image, copy.Bounds, SKSamplingOptions.Default);
        return copy;
    });

    public uint* At(int x, int y) => First + ((long)y * Stride) + x;

    /// <summary>For the drawing library to draw on.</summary>
    public SKSurface OpenSurface() => SKSurface.Create(Info, (nint)First, Stride * sizeof(uint));

    public SKImage Copy() => SKImage.FromPixelCopy(Info, (nint)First, Stride * sizeof(uint));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private PixelGrid Halve()
    {
        const uint everyOther = 0x00FF00FF, rounding = 0x00020002;
        var half = new PixelGrid((Width + 1) / 2, (Height + 1) / 2);
        for (var y = 0; y < half.Height; y++)
        {
            var upper = At(0, Math.Min(2 * y, Height - 1));
            var lower = At(0, Math.Min((2 * y) + 1, Height - 1));
            for (var x = 0; x < half.Width; x++)
            {
                var (left, right) = (Math.Min(2 * x, Width - 1), Math.Min((2 * x) + 1, Width - 1));
                var (a, b, c, d) = (upper[left], upper[right], lower[left], lower[right]);
                var even = (a & everyOther) + (b & everyOther) + (c & everyOther) + (d & everyOther) + rounding;
                var odd = ((a >> 8) & everyOther) + ((b >> 8) & everyOther) + ((c >> 8) & everyOther) + ((d >> 8) & everyOther) + rounding;
                *half.At(x, y) = ((even >> 2) & everyOther) | ((odd << 6) & ~everyOther);
            }
        }

        return half;
    }
}
