using System.Numerics;

namespace Kelvar;

/// <summary>One flight of a projectile.</summary>
public sealed record ProjectileInstantiationParameters(ProjectileView ProjectileTemplate, Vector3 StartPos, Vector3 EndPos)
{
    public float Scale { get; init; } = 1;

    public Action<ProjectileView>? OnProjectileHit { get; init; }

    /// <summary>Called when it is so far on its way that the next one may follow.</summary>
    public Action? OnNextBarrageProjectileReady { get; init; }
}
