using Kelvar.Engine;

namespace Kelvar;

/// <summary>The colour of a bar up to a share of its maximum.</summary>
public sealed partial class ColorSwap
{
    [Authored]
    public float MaxValue { get; set; } = 1;

    [Authored]
    public Color Color { get; set; } = Color.White;

    public static void Sort(List<ColorSwap> bands) => bands.Sort(static (a, b) => a.MaxValue.CompareTo(b.MaxValue));

    /// <summary>Gives the fill the colour of the first band that reaches the value; beyond the last one it stays.</summary>
    public static void Apply(List<ColorSwap> bands, float normalizedValue, Graphic? fill)
    {
        if (bands.Find(band => band.MaxValue >= normalizedValue) is { } band)
        {
            fill?.Color = band.Color;
        }
    }
}
