namespace Kelvar;

/// <summary>Where the effect of an ability begins or ends.</summary>
public enum AbilityAnimationLocation
{
    None = 0,
    Caster = 1,
    Target = 2,
    AllySide = 3,
    EnemySide = 4,
}
