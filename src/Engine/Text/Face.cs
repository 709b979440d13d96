using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Kelvar.Engine;

/// <summary>One font file, ready to shape text.</summary>
internal sealed class Face(SKTypeface typeface)
{
    private const int UnitSize = 256;

    private readonly SKShaper _shaper = new(typeface);
    private readonly SKFont _unit = Font(typeface, UnitSize);
    private readonly Dictionary<int, SKFont> _sizes = [];

    public bool Has(int codePoint) => _unit.ContainsGlyph(codePoint);

    /// <summary>The letters' glyphs with their places from left to right, for a size of one.</summary>
    public ShapedText Shape(string text)
    {
        using var letters = new HarfBuzzSharp.Buffer();
        letters.AddUtf16(text);
        letters.GuessSegmentProperties();
        var result = _shaper.Shape(letters, _unit);
        var glyphs = Array.ConvertAll(result.Codepoints, glyph => (ushort)glyph);
        var places = Array.ConvertAll(result.Points, point => new SKPoint(point.X / UnitSize, point.Y / UnitSize));
        return new ShapedText(this, glyphs, places, result.Clusters, result.Width / UnitSize, letters.Direction == Direction.RightToLeft);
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

    private static SKFont Font(SKTypeface typeface, float size) =>
        new(typeface, size) { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None };
}

/// <summary>A stretch of text in one face. Lengths are for a size of one.</summary>
internal sealed record ShapedText(Face Face, ushort[] Glyphs, SKPoint[] Places, uint[] Letters, float Width, bool RunsLeft);
