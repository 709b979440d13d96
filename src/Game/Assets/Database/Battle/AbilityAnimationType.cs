namespace Kelvar;

/// <summary>How the effect of an ability gets to its targets.</summary>
public enum AbilityAnimationType
{
    TargetProjectile = 0,
    TargetInstantVfx = 1,
    BoardEffect = 2,
    RicochetProjectile = 3,
    RicochetBeam = 4,
    BarrageProjectile = 5,
}
