using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Where the pixels of a <see cref="Stamp"/> come from.</summary>
internal enum StampKind
{
    /// <summary>White everywhere, for the shade to colour.</summary>
    Plain,

    /// <summary>Pixel for pixel from the source.</summary>
    Exact,

    /// <summary>From between the source's pixels.</summary>
    Smooth,

    /// <summary>The same, curled on the way.</summary>
    Bent,

    /// <summary>The other way round: what has been drawn so far is kept in the source.</summary>
    Keep,
}

/// <summary>One piece of a frame, ready to be laid on any of its rows.</summary>
internal struct Stamp
{
    public StampKind Kind;

    /// <summary>The pixels of the surface that it may touch.</summary>
    public SKRectI Bounds;

    public PixelGrid? Source;

    /// <summary>The part of the source that is shown.</summary>
    public SKRect Piece;

    /// <summary>From the surface to the source.</summary>
    public Matrix3x2 ToSource;

    /// <summary>The curl that leads from there to the place in the source.</summary>
    public Bend Unbend;

    public Shade Shade;

    /// <summary>The rounded rectangle outside of which nothing is drawn; none where the radius is zero.</summary>
    public (SKRect Area, float Radius) Rounding;
}
