using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Kelvar.Engine;

/// <summary>One font file, ready to shape text.</summary>
/// <param name="gapBelowDot">How far above its stem the dot of an "i" stands, as a share of the letters' size; 0 leaves it where the file has it.</param>
/// <param name="wordSpace">Width of a space, as a share of the letters' size; 0 leaves the file's own.</param>
internal sealed class Face(SKTypeface typeface, float gapBelowDot = 0, float wordSpace = 0)
{
    private const int UnitSize = 256;

    private readonly SKShaper _shaper = new(typeface);
    private readonly SKFont _unit = Font(typeface, UnitSize);
    private readonly Dictionary<int, SKFont> _sizes = [];
    private (ushort Whole, ushort Stem, ushort Dot, SKPoint Way)? _parts;

    public bool Has(int codePoint) => _unit.ContainsGlyph(codePoint);

    /// <summary>The letters' glyphs with their places from left to right, for a size of one. Spaces come by themselves, never with a word.</summary>
    public ShapedText Shape(string text)
    {
        using var letters = new HarfBuzzSharp.Buffer();
        letters.AddUtf16(text);
        letters.GuessSegmentProperties();
        var result = _shaper.Shape(letters, _unit);
        var glyphs = Array.ConvertAll(result.Codepoints, glyph => (ushort)glyph);
        var unit = wordSpace > 0 && text[0] == ' ' ? result.Width / (wordSpace * text.Length) : UnitSize;
        var places = Array.ConvertAll(result.Points, point => new SKPoint(point.X / unit, point.Y / unit));
        return new ShapedText(this, glyphs, places, result.Clusters, result.Width / unit, letters.Direction == Direction.RightToLeft);
    }

    /// <summary>Adds a glyph to those that are drawn together. An "i" may consist of two.</summary>
    public void Write(ushort glyph, SKPoint place, float size, List<ushort> glyphs, List<SKPoint> places)
    {
        if (gapBelowDot > 0 && (_parts ??= Part()) is var (whole, stem, dot, way) && glyph == whole)
        {
            glyphs.AddRange([stem, dot]);
            places.AddRange([place, new SKPoint(place.X + (way.X * size), place.Y + (way.Y * size))]);
            return;
        }

        glyphs.Add(glyph);
        places.Add(place);
    }

    public SKFont At(float size)
    {
        var key = (int)MathF.Round(size * 16);
        if (!_sizes.TryGetValue(key, out var font))
        {
            _sizes[key] = font = Font(typeface, size);
        }

        return font;
    }

    /// <summary>The "i" without its dot, and a full stop above it.</summary>
    private (ushort Whole, ushort Stem, ushort Dot, SKPoint Way) Part()
    {
        var (stem, dot) = (_unit.GetGlyph('ı'), _unit.GetGlyph('.'));
        _unit.GetGlyphWidths([stem, dot], out var bounds);
        return (_unit.GetGlyph('i'), stem, dot, new SKPoint((bounds[0].MidX - bounds[1].MidX) / UnitSize, ((bounds[0].Top - bounds[1].Bottom) / UnitSize) - gapBelowDot));
    }

    private static SKFont Font(SKTypeface typeface, float size) =>
        new(typeface, size) { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None };
}

/// <summary>A stretch of text in one face. Lengths are for a size of one.</summary>
internal sealed record ShapedText(Face Face, ushort[] Glyphs, SKPoint[] Places, uint[] Letters, float Width, bool RunsLeft);
