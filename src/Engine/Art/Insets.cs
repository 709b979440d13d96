using System.Globalization;

namespace Kelvar.Engine;

/// <summary>Four distances from the edges of a rectangle inward, in stage units.</summary>
public readonly record struct Insets(float Left, float Top, float Right, float Bottom) : IParsable<Insets>
{
    public bool IsZero => this == default;

    public Insets Scale(float factor) => new(Left * factor, Top * factor, Right * factor, Bottom * factor);

    public static Insets Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var insets) ? insets : throw new FormatException($"\"{text}\" is not one, two or four numbers.");

    /// <summary>Reads one number for all sides, two for the sides and the ends, or left, top, right and bottom.</summary>
    public static bool TryParse(string? text, IFormatProvider? provider, out Insets insets)
    {
        var parts = (text ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        var isRead = true;
        for (var i = 0; i < parts.Length; i++)
        {
            isRead &= float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]);
        }

        insets = numbers switch
        {
            [var all] => new Insets(all, all, all, all),
            [var sides, var ends] => new Insets(sides, ends, sides, ends),
            [var left, var top, var right, var bottom] => new Insets(left, top, right, bottom),
            _ => default,
        };
        return isRead && numbers.Length is 1 or 2 or 4;
    }
}
