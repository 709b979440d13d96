using Kelvar.Engine;

namespace Kelvar;

/// <summary>A bolt that jumps from one place to another.</summary>
public sealed partial class ColorMatchLightning : AnimatedEffectView
{
    [Authored] private Picture _glow;

    /// <summary>Strikes in a colour, in one of two shapes.</summary>
    public void PlayEffect(Color color)
    {
        _glow.Color = color;
        Transform.LocalScale = Transform.LocalScale with { X = Chance.Dice.Next(2) == 0 ? -1 : 1 };
    }
}
