/*
 * Holds a colour as four floats, which may leave the range of 0 to 1 in arithmetic and are
 * confined only when written as text. Parse rests on TryParse, and both accept what ToString
 * writes, rounded to 255ths.
 */
using System.Globalization;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A colour with its opacity, each part from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1) : IParsable<Color>
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>
    /// The share isn't clamped, so one outside 0 to 1 goes past the ends.
    /// </summary>
    public static Color Lerp(Color from, Color to, float share) => new(
        from.R + ((to.R - from.R) * share),
        from.G + ((to.G - from.G) * share),
        from.B + ((to.B - from.B) * share),
        from.A + ((to.A - from.A) * share));

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public SKColorF ToSkia() => new(R, G, B, A);

    /// <summary>Reads "#RRGGBB", "#RRGGBBAA", or the name of a colour of the content such as "Kit/Ink".</summary>
    public static Color Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var color) ? color : throw new FormatException($"\"{text}\" is no colour like #RRGGBB or #RRGGBBAA.");

    public static bool TryParse(string? text, IFormatProvider? provider, out Color color)
    {
        // Null, empty or malformed hex text leaves white here, along with the result false.
        color = White;
        if (text is { Length: > 0 } && text[0] != '#')
        {
            return NamedColors.TryFind(text, out color);
        }

        if (text is not ['#', .. { Length: 6 or 8 } digits]
            || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
        {
            return false;
        }

        // Six digits get full opacity in the lowest byte: #336699 becomes 0x336699FF, whose red is
        // 0x33 / 255 = 0.2.
        var rgba = digits.Length == 6 ? (value << 8) | 0xFF : value;
        color = new Color((rgba >> 24) / 255f, ((rgba >> 16) & 0xFF) / 255f, ((rgba >> 8) & 0xFF) / 255f, (rgba & 0xFF) / 255f);
        return true;
    }

    /// <summary>"#RRGGBBAA".</summary>
    public override string ToString() => $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}{Byte(A):X2}";

    /// <summary>
    /// Clamping first keeps each part to two digits: 1.5 gives FF, and 0.5 gives 127.5, rounded to
    /// 128, so 80.
    /// </summary>
    private static int Byte(float part) => (int)MathF.Round(Math.Clamp(part, 0, 1) * 255);
}
