using Kelvar.Core;

namespace Kelvar.Battle;

/// <summary>What is heard of one flight of a projectile.</summary>
public sealed class ProjectileEventBus : EventBus
{
    public readonly BusEvent ProjectileHit = new();

    /// <summary>Its animation is over.</summary>
    public readonly BusEvent ProjectilePooled = new();

    /// <summary>It is so far on its way that the next one of a barrage may follow.</summary>
    public readonly BusEvent NextBarrageProjectileReady = new();
}
