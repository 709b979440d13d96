namespace Kelvar.Engine;

/// <summary>Where the light that has no source takes its colour from.</summary>
public enum AmbientMode
{
    /// <summary>That of the sky, everywhere.</summary>
    Flat,

    /// <summary>From the sky's above over the equator's to the ground's below.</summary>
    Gradient,
}

/// <summary>The light of the whole stage, for scenes that want to follow it. Drawings bring their own light and don't change by it.</summary>
public sealed class AmbientLight
{
    public AmbientMode Mode { get; set; } = AmbientMode.Flat;

    public Color SkyColor { get; set; } = Color.White;

    public Color EquatorColor { get; set; } = Color.White;

    public Color GroundColor { get; set; } = Color.White;
}
