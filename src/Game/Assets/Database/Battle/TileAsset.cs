using Kelvar.Engine;

namespace Kelvar;

/// <summary>The look of one kind of tile in one colour.</summary>
public sealed partial class TileAsset : Component
{
    [Authored]
    public Sprite Sprite { get; set; }

    /// <summary>Its shape in white, for the flash of a match.</summary>
    [Authored]
    public Sprite WhiteGlow { get; set; }

    /// <summary>The light around it.</summary>
    [Authored]
    public Sprite ColoredGlow { get; set; }

    [Authored]
    public Color GlowColor { get; set; } = Color.White;
}
