/*
 * Turns drawing calls into stamps and lays them on the canvas's memory later, together. Begin
 * finds out whether that memory can be written directly; while Stamps holds, the drawing methods
 * queue stamps, and otherwise they hand the call to the base class. Start cuts a stamp by the
 * clips, and Add decides whether its pixels can be copied as they are or must be smoothed. Save
 * and Restore keep _confines in step with the canvas's own clips. Queued stamps reach the memory
 * only with Flush, which End and TakePicture call too.
 */
using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// Draws on a surface in memory by itself, several times as fast as the drawing library does there: what a frame is mostly made of
/// becomes a <see cref="Stamp"/>. The library still keeps places and clips, and draws what is rare, all on a graphics card, and all
/// on a processor without suitable vectors.
/// </summary>
internal sealed unsafe class SoftwarePainter : Painter
{
    /// <summary>A text whose size is changing is drawn from one of this many pictures for each doubling.</summary>
    private const float TextSizes = 3;

    /// <summary>
    /// The longer side, in pixels, that the picture of a text may have; a larger one is left to the
    /// library.
    /// </summary>
    private const int LargestText = 4096;

    private readonly StampQueue _queue = new();
    private readonly TextPictures _texts = new();
    private readonly SKPixmap _memory = new();
    private readonly Stack<Confines> _saved = new();
    private Confines _confines;
    private PixelGrid? _surface;
    /// <summary>
    /// Holds the background of a fade at the same coordinates as on the surface, so it is dropped
    /// with the surface it was sized for.
    /// </summary>
    private PixelGrid? _kept;
    private PixelGrid? _behindEdges;
    private bool _keepsEdges;
    private Stamp? _fade;

    /// <summary>
    /// A stamp knows one rectangle and one rounding, so clips that ask for more leave the drawing
    /// to the library.
    /// </summary>
    private bool Stamps => _surface is not null && !_confines.NeedsLibrary;

    internal override void Begin(SKCanvas canvas, SKSizeI size)
    {
        base.Begin(canvas, size);
        // Writing directly needs a surface without a graphics context, whose pixels can be reached
        // and have the four-byte format that PixelGrid counts in.
        if (!StampPress.IsSupported || canvas.Surface is not { Context: null } surface || !surface.PeekPixels(_memory) || _memory.ColorType != PixelGrid.Format)
        {
            _surface = null;
        }
        else if (_surface is null || (nint)_surface.First != _memory.GetPixels() || _surface.Bounds != _memory.Rect)
        {
            // The memory has moved or changed its size, so the grids cut to the old size go as
            // well. Otherwise all three are used again in the next frame.
            _surface = new PixelGrid(_memory);
            _kept = null;
            _behindEdges = null;
        }
    }

    internal override void End()
    {
        // Comes first, since waiting stamps still refer to pictures that _texts handed out.
        Flush();
        _texts.EndFrame();
    }

    /// <summary>
    /// Whatever reads or writes the memory without the queue has to come after this, or it misses
    /// the waiting stamps and they land on top of it.
    /// </summary>
    public override void Flush()
    {
        if (_surface is not null)
        {
            _queue.LayOn(_surface);
        }
    }

    internal override SKImage? TakePicture()
    {
        Flush();
        return _surface?.Copy() ?? base.TakePicture();
    }

    internal override void Save()
    {
        base.Save();
        // Pushes a copy, as Confines is a structure: later clips change only the current one.
        _saved.Push(_confines);
    }

    internal override void Restore()
    {
        base.Restore();
        _confines = _saved.Pop();
    }

    public override void Clip(SKPath shape)
    {
        base.Clip(shape);
        // A free shape can't be put into a stamp. The mark stays until Restore brings back an
        // earlier state.
        _confines.NeedsLibrary = true;
    }

    internal override void Clip(SKRect area, float radius)
    {
        base.Clip(area, radius);
        var matrix = Canvas.TotalMatrix;
        var pixels = matrix.MapRect(area);
        var isRound = radius > 0;
        // Corners count as round while their two radii differ by at most a pixel: with scales of 1
        // and 1.2, a radius of 4 passes (0.8) and one of 10 doesn't (2).
        var isOval = MathF.Abs(MathF.Abs(matrix.ScaleX) - MathF.Abs(matrix.ScaleY)) * radius > 1;
        // There is room for a single rounding, so a second rounded clip within the first needs the
        // library. Further straight ones only shrink the canvas's clip bounds, which Start reads.
        _confines.NeedsLibrary |= !IsUpright(matrix) || isOval || (isRound && _confines.Rounding.Radius > 0);
        if (isRound)
        {
            // At most half of the shorter side, so that the straight part of a side is never
            // negative: 30 on an area of 100 by 40 pixels becomes 20.
            _confines.Rounding = (pixels, MathF.Min(radius * MathF.Abs(matrix.ScaleX), MathF.Min(pixels.Width, pixels.Height) / 2));
        }
    }

    private protected override void BeginLayer(SKRect bounds, SKPaint paint)
    {
        base.BeginLayer(bounds, paint);
        // Stamps go straight to the surface's memory and would bypass the layer.
        _confines.NeedsLibrary = true;
    }

    /// <summary>Needs no layer: what lay there before is kept, and laid over the group in the end as far as that lets it through.</summary>
    internal override void BeginFade(SKRect bounds, float opacity)
    {
        if (!Stamps)
        {
            base.BeginFade(bounds, opacity);
            return;
        }

        // The group is drawn at full strength, and the old background then covers it with the
        // remaining share. At an opacity of 0.25 an opaque background returns with 0.75 and leaves
        // a quarter of the group.
        var keep = Start(StampKind.Keep, Canvas.TotalMatrix.MapRect(bounds), Shade.Of(1 - opacity));
        keep.Source = _kept ??= new PixelGrid(_surface!.Width, _surface.Height);
        _queue.Add(keep);
        // The same bounds and grid, now read instead of written. Start leaves ToSource at zero, so
        // each pixel returns to the place it came from.
        _fade = keep with { Kind = StampKind.Exact };
    }

    internal override void EndFade()
    {
        // A stamp is here only if BeginFade took the way without a layer, so both ends of a fade
        // go the same way.
        if (_fade is { } fade)
        {
            _queue.Add(fade);
            _fade = null;
        }
        else
        {
            base.EndFade();
        }
    }

    /// <summary>Needs no layer either.</summary>
    private protected override void BeginEdges(SKRect area, float top, float bottom)
    {
        // Remembered for EndEdges, which must follow the same way even if the clips or the matrix
        // are different by then.
        _keepsEdges = Stamps && IsUpright(Canvas.TotalMatrix);
        if (!_keepsEdges)
        {
            base.BeginEdges(area, top, bottom);
            return;
        }

        _behindEdges ??= new PixelGrid(_surface!.Width, _surface.Height);
        // Only the two strips that are to fade are kept. The opacity has no effect here, as
        // keeping copies the pixels unshaded.
        AddEdge(StampKind.Keep, area with { Bottom = area.Top + top }, 1);
        AddEdge(StampKind.Keep, area with { Top = area.Bottom - bottom }, 1);
    }

    private protected override void EndEdges(SKRect area, float top, float bottom)
    {
        if (!_keepsEdges)
        {
            base.EndEdges(area, top, bottom);
            return;
        }

        // Each step covers the content with what lay behind it: where EdgeOpacity gives 0.25, the
        // background returns with 0.75.
        for (var i = 0; i < EdgeSteps; i++)
        {
            AddEdge(StampKind.Exact, EdgeStep(area, top, i), 1 - EdgeOpacity(i));
            AddEdge(StampKind.Exact, EdgeStep(area, -bottom, i), 1 - EdgeOpacity(i));
        }
    }

    private void AddEdge(StampKind kind, SKRect area, float opacity) =>
        _queue.Add(Start(kind, Canvas.TotalMatrix.MapRect(area), Shade.Of(opacity)) with { Source = _behindEdges });

    /// <summary>An edge between two pixels is a thin stamp of its own, as strong as it covers them.</summary>
    public override void Fill(SKRect area, Color color)
    {
        var matrix = Canvas.TotalMatrix;
        if (!Stamps || !IsUpright(matrix))
        {
            base.Fill(area, color);
            return;
        }

        var pixels = matrix.MapRect(Settled(area));
        // Cuts each direction into a partly covered pixel, whole pixels and another partly covered
        // one: 10.25 to 13.5 gives 10.25, 11, 13 and 13.5. An area within one pixel, such as 10.2
        // to 10.7, gives 10.2 and three times 10.7, so a single part has any width.
        Span<float> xs = [pixels.Left, MathF.Min(MathF.Ceiling(pixels.Left), pixels.Right), MathF.Floor(pixels.Right), pixels.Right];
        Span<float> ys = [pixels.Top, MathF.Min(MathF.Ceiling(pixels.Top), pixels.Bottom), MathF.Floor(pixels.Bottom), pixels.Bottom];
        (xs[2], ys[2]) = (MathF.Max(xs[1], xs[2]), MathF.Max(ys[1], ys[2]));
        for (var i = 0; i < 9; i++)
        {
            var part = new SKRect(xs[i % 3], ys[i / 3], xs[(i % 3) + 1], ys[(i / 3) + 1]);
            // Parts without width or height get zero and are left out. A corner that covers 0.75
            // by 0.5 of its pixel gets 0.375 of the colour.
            var opacity = MathF.Min(1, color.A * Opacity) * MathF.Min(1, part.Width) * MathF.Min(1, part.Height);
            if (opacity > 0)
            {
                // Widened to whole pixels, because Start would drop a thin part that doesn't reach
                // the middle of its pixel.
                _queue.Add(Start(StampKind.Plain, SKRectI.Ceiling(part, outwards: true), new Shade(color.WithAlpha(opacity))));
            }
        }
    }

    internal override void DrawScreen(SKImage picture, Color color)
    {
        // Such a picture hides all that was to lie beneath it.
        if (Stamps && color.A * Opacity >= 1 && _confines.Rounding.Radius == 0 && Canvas.DeviceClipBounds == _surface!.Bounds)
        {
            _queue.Clear();
        }

        base.DrawScreen(picture, color);
    }

    public override void DrawMany(SKImage image, SKRect[] pieces, SKRotationScaleMatrix[] places, SKColor[] colors, bool additive)
    {
        if (!Stamps)
        {
            base.DrawMany(image, pieces, places, colors, additive);
            return;
        }

        var (source, toSurface) = (PixelGrid.Of(image), ToMatrix(Canvas.TotalMatrix));
        for (var i = 0; i < pieces.Length; i++)
        {
            if (colors[i].Alpha > 0)
            {
                var (place, color) = (places[i], (SKColorF)colors[i]);
                // Moves the piece's corner to the origin first, as the place turns and scales
                // around it. Products of Matrix3x2 apply from left to right.
                var way = Matrix3x2.CreateTranslation(-pieces[i].Left, -pieces[i].Top) * new Matrix3x2(place.SCos, place.SSin, -place.SSin, place.SCos, place.TX, place.TY);
                Add(source, pieces[i], way * toSurface, new Shade(new Color(color.Red, color.Green, color.Blue, color.Alpha), Adds: additive));
            }
        }
    }

    protected override void DrawPiece(SKImage image, SKRect from, SKRect to, SKSamplingOptions sampling, SKPaint paint)
    {
        if (!Stamps)
        {
            base.DrawPiece(image, from, to, sampling, paint);
            return;
        }

        var (source, way) = (PixelGrid.Of(image), Stretch(from, to) * ToMatrix(Canvas.TotalMatrix));
        if (sampling.Mipmap != SKMipmapMode.None)
        {
            Reduce(ref source, ref from, ref way);
        }

        Add(source, from, way, Shade, snaps: sampling.Filter == SKFilterMode.Nearest);
    }

    private protected override void DrawBent(Texture texture, SKRect area, Bend bend, SKPaint paint)
    {
        if (!Stamps)
        {
            base.DrawBent(texture, area, bend, paint);
            return;
        }

        var (source, piece, toSurface) = (PixelGrid.Of(texture.Page.Image), texture.Pixels, ToMatrix(Canvas.TotalMatrix));
        var way = Stretch(piece, area) * toSurface;
        // Has to come before the curl is converted below, since it changes the piece whose pixels
        // the curl is measured in.
        Reduce(ref source, ref piece, ref way);
        // The curl may lead out of the area, so the bounds are those of the curled shape.
        var stamp = Start(StampKind.Bent, Canvas.TotalMatrix.MapRect(bend.BoundsOf(area)), Shade);
        if (Matrix3x2.Invert(way, out stamp.ToSource))
        {
            (stamp.Source, stamp.Piece) = (source, piece);
            // Undoes the curl in pixels of the source: the root moves there, the reach grows with
            // the scale (doubled for a piece of 100 pixels on an area of 50), and the angle is
            // reversed.
            stamp.Unbend = new Bend(Vector2.Transform(bend.Root, Stretch(area, piece)), bend.Reach * piece.Width / area.Width, -bend.Degrees);
            _queue.Add(stamp);
        }
    }

    /// <summary>A text that keeps its size has a picture of just that size, which lies on whole pixels.</summary>
    private protected override void DrawText(TextLayout text, float x, float y, Color color, float opacity)
    {
        var matrix = Canvas.TotalMatrix;
        var isExact = KeepsSize && IsUpright(matrix) && matrix.ScaleX > 0 && MathF.Abs(matrix.ScaleX - matrix.ScaleY) < 0.001f;
        // Rounds up to the next third of a doubling, so the picture is shrunk rather than
        // enlarged: 1.1 pixels per unit use the picture for about 1.26. The exact scale is rounded
        // so that tiny differences share a picture.
        var scale = isExact ? MathF.Round(matrix.ScaleX, 3) : MathF.Pow(2, MathF.Ceiling(MathF.Log2(PixelsPerUnit) * TextSizes) / TextSizes);
        if (!Stamps || MathF.Max(text.Size.X, text.Size.Y) * scale > LargestText)
        {
            base.DrawText(text, x, y, color, opacity);
        }
        else if (scale > 0)
        {
            var (pixels, place) = _texts.Get(text, color, scale);
            // An exact picture already has its final size and only moves to the mapped baseline.
            // Another is first scaled back to units and then takes the whole matrix.
            var way = Matrix3x2.CreateTranslation(place.Left, place.Top) * (isExact
                ? Matrix3x2.CreateTranslation(matrix.MapPoint(x, y + text.Baseline))
                : Matrix3x2.CreateScale(1 / scale) * Matrix3x2.CreateTranslation(x, y + text.Baseline) * ToMatrix(matrix));
            Add(pixels, pixels.Bounds, way, Shade.Of(opacity), snaps: isExact);
        }
    }

    /// <summary>
    /// Mirroring and unequal scales pass, but a quarter turn doesn't, as it lives in the skews.
    /// </summary>
    private static bool IsUpright(in SKMatrix matrix) => matrix is { SkewX: 0, SkewY: 0 };

    /// <summary>
    /// Matrix3x2 multiplies points as rows, so the skews change places. Perspective is not carried
    /// over.
    /// </summary>
    private static Matrix3x2 ToMatrix(in SKMatrix m) => new(m.ScaleX, m.SkewY, m.SkewX, m.ScaleY, m.TransX, m.TransY);

    /// <summary>
    /// Maps corner to corner: 10 to 30 onto 100 to 140 gives a scale of 2 and a shift of 80. The
    /// first rectangle must not be empty.
    /// </summary>
    private static Matrix3x2 Stretch(SKRect from, SKRect to)
    {
        var (x, y) = (to.Width / from.Width, to.Height / from.Height);
        return new Matrix3x2(x, 0, 0, y, to.Left - (from.Left * x), to.Top - (from.Top * y));
    }

    /// <summary>Goes over to smaller copies of the source until none of its pixels would be skipped.</summary>
    private static void Reduce(ref PixelGrid source, ref SKRect piece, ref Matrix3x2 way)
    {
        // The determinant is the area a source pixel gets on the surface. At half size it is 0.25,
        // and smoothing over two by two pixels still meets them all. A scale of 0.3 gives 0.09, so
        // one halving brings it to 0.6 and 0.36.
        while (MathF.Abs(way.GetDeterminant()) < 0.24f && source is { Width: > 4, Height: > 4 })
        {
            source = source.Half;
            piece = new SKRect(piece.Left / 2, piece.Top / 2, piece.Right / 2, piece.Bottom / 2);
            way = Matrix3x2.CreateScale(2) * way;
        }
    }

    /// <param name="way">From the source to the surface.</param>
    /// <param name="snaps">Whether a piece that keeps its size may move to the nearest whole pixels.</param>
    private void Add(PixelGrid source, SKRect piece, Matrix3x2 way, Shade shade, bool snaps = false)
    {
        const float slight = 0.02f;
        var stamp = Start(StampKind.Smooth, new SKMatrix(way.M11, way.M21, way.M31, way.M12, way.M22, way.M32, 0, 0, 1).MapRect(piece), shade);
        if (!Matrix3x2.Invert(way, out stamp.ToSource))
        {
            return;
        }

        (stamp.Source, stamp.Piece) = (source, piece);
        var corner = new Vector2(piece.Left, piece.Top);
        // Leads from the surface to the source: a corner at 8 that lands on 20.01 gives -12.01,
        // which is near enough to -12 to copy pixels directly.
        var shift = corner - Vector2.Transform(corner, way);
        var whole = Vector2.Round(shift);
        // Measures the error over the whole piece, not per pixel: a scale of 1.0001 is off by 0.01
        // after 100 pixels and still passes.
        var keepsSize = way is { M12: 0, M21: 0 } && MathF.Abs(way.M11 - 1) * piece.Width < slight && MathF.Abs(way.M22 - 1) * piece.Height < slight;
        if (keepsSize && (snaps || Vector2.Distance(shift, whole) < slight))
        {
            (stamp.Kind, stamp.ToSource) = (StampKind.Exact, Matrix3x2.CreateTranslation(whole));
            // Exact stamps read the source without checking its limits, so the bounds must not
            // lead outside of it. If nothing is left, the queue drops the stamp.
            stamp.Bounds.Intersect(SKRectI.Create(-(int)whole.X, -(int)whole.Y, source.Width, source.Height));
        }

        _queue.Add(stamp);
    }

    /// <summary>A stamp for the pixels whose middles lie in an area of the surface, as far as the clips leave them.</summary>
    private Stamp Start(StampKind kind, SKRect area, Shade shade)
    {
        var clip = Canvas.DeviceClipBounds;
        // A pixel belongs to the area that holds its middle: an edge at 2.4 becomes 2 and one at
        // 2.6 becomes 3. Areas that share an edge thus neither overlap nor leave a gap.
        static int Edge(float place, int least, int most) => Math.Clamp((int)MathF.Floor(place + 0.5f), least, most);
        var bounds = new SKRectI(
            Edge(area.Left, clip.Left, clip.Right), Edge(area.Top, clip.Top, clip.Bottom),
            Edge(area.Right, clip.Left, clip.Right), Edge(area.Bottom, clip.Top, clip.Bottom));
        return new Stamp { Kind = kind, Bounds = bounds, Shade = shade, Rounding = _confines.Rounding };
    }

    /// <summary>What the clips ask for beyond a rectangle.</summary>
    private record struct Confines((SKRect Area, float Radius) Rounding, bool NeedsLibrary);
}
