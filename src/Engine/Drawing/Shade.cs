namespace Kelvar.Engine;

/// <summary>What happens to the colours of a drawing on their way to the surface.</summary>
/// <param name="Tint">Multiplies them, and their opacity.</param>
/// <param name="Mix">For what a tint cannot do: rows of five for red, green and blue, which hold the share of each, nothing, and what is added.</param>
/// <param name="Adds">Whether they are added to what lies behind, like light.</param>
internal readonly record struct Shade(Color Tint, float[]? Mix = null, bool Adds = false)
{
    public static Shade Of(float opacity) => new(Color.White.WithAlpha(opacity));
}
