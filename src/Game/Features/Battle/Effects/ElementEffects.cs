using Kelvar.Engine;

namespace Kelvar;

/// <summary>Everything in a battle that has one look for each colour.</summary>
public sealed partial class ElementEffects : Component
{
    /// <summary>Lies over the landscape during an ability: light needs a dark ground.</summary>
    [Authored] public Color Veil { get; set; }
    [Authored] public Color Light { get; set; }

    [Authored] public ProjectileView TileProjectile { get; set; }
    [Authored] public AnimatedEffectView Shockwave { get; set; }
    [Authored] public AnimatedEffectView TileImpact { get; set; }
    [Authored] public ManaTrail Trail { get; set; }

    /// <summary>What a dragon of the colour throws.</summary>
    [Authored] public ProjectileView Shot { get; set; }
    [Authored] public CastBandView CastBand { get; set; }

    [Authored] public AnimatedEffectView Line { get; set; }
    [Authored] public AnimatedEffectView LineArm { get; set; }
    [Authored] public AnimatedEffectView Bomb { get; set; }
    [Authored] public AnimatedEffectView BombArm { get; set; }
    [Authored] public AnimatedEffectView ColorMatch { get; set; }
    [Authored] public AnimatedEffectView ColorMatchHit { get; set; }

    [Authored] public Sprite Card { get; set; }
    [Authored] public Sprite ReadyCard { get; set; }
    [Authored] public Sprite CardFront { get; set; }
    [Authored] public Sprite StunStep { get; set; }
}
