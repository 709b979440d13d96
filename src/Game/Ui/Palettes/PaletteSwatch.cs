using Kelvar.Engine;

namespace Kelvar;

/// <summary>A named colour. The empty one, without a name, is fully transparent and stands for "not found".</summary>
public readonly record struct PaletteSwatch(string? Id, Color Color)
{
    public static implicit operator Color(PaletteSwatch swatch) => swatch.Color;
}
