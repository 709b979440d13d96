using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>The arithmetic of drawing on several pixels at once, as many as a vector of the processor holds.</summary>
/// <typeparam name="TPixels">The vector.</typeparam>
internal unsafe interface IPixels<TPixels> where TPixels : struct
{
    static abstract int Count { get; }

    static abstract TPixels White { get; }

    static abstract bool AreClear(TPixels pixels);

    /// <param name="count">How many of them are wanted; there may be more.</param>
    static abstract TPixels Read(uint* place, int count);

    /// <summary>Lays the pixels over what is there, or adds them to it.</summary>
    static abstract void Put(TPixels pixels, uint* place, int count, bool adds);

    /// <summary>Reads between the pixels of a grid, along the way that leads there from a place of the surface.</summary>
    /// <param name="scratch">Room for a number for each pixel.</param>
    static abstract TPixels Sample(PixelGrid grid, in Matrix3x2 way, int x, int y, int* scratch);

    /// <summary>The same for a source that is curled. What lies outside of its piece is clear.</summary>
    static abstract TPixels SampleBent(in Stamp stamp, int x, int y, int* scratch);

    /// <summary>Applies the rows of <see cref="Shade.Mix"/>.</summary>
    static abstract TPixels Mix(TPixels pixels, float[] rows);

    /// <summary>Multiplies each byte by that of a colour, of which 255 stands for one.</summary>
    static abstract TPixels Multiply(TPixels pixels, uint colour);

    /// <summary>Leaves of the pixels what lies inside of a rounded rectangle.</summary>
    /// <param name="down">How far their row lies beyond the straight part of its sides.</param>
    static abstract TPixels FadeCorners(TPixels pixels, in (SKRect Area, float Radius) rounding, int x, float down);
}
