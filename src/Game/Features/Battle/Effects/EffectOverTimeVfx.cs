using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What a dragon wears for as long as one of some effects is on it.</summary>
public sealed partial class EffectOverTimeVfx
{
    [Authored] public DragonBehaviourType[] Types { get; set; }
    [Authored] public AnimatedEffectView Vfx { get; set; }
    [Authored] public AnimatedEffectView? EndVfx { get; set; }
    [Authored] public bool AtHead { get; set; }

    /// <summary>It is too large to leave an enemy's face free. The portrait on a card has nothing behind it.</summary>
    [Authored] public bool IsBehindFigure { get; set; }

    /// <summary>A card has a sign of its own for it.</summary>
    [Authored] public bool IsForEnemies { get; set; }
}
