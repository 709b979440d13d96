using Kelvar.Core;

namespace Kelvar.Battle;

/// <summary>The layer of the battle screen on which everything flies.</summary>
public interface IProjectilesLayer
{
    IProjectileView? SpawnTileProjectile(TileProjectileData data);

    IManaTrail? CreateManaTrail(ManaTrailData data);

    /// <summary>Seconds from one hit of the dragon's ability to the next.</summary>
    float GetDelayBetweenSubAbilities(BattleDragonModel caster);
}

/// <summary>A projectile in the air.</summary>
public interface IProjectileView
{
    ProjectileEventBus EventBus { get; }
}

/// <summary>A trail that carries spirit from a tile to a dragon.</summary>
public interface IManaTrail
{
    BusEvent TrailHit { get; }
}

/// <summary>A layer on which nothing is seen.</summary>
public sealed class MockProjectileLayer : IProjectilesLayer
{
    public IProjectileView? SpawnTileProjectile(TileProjectileData data) => null;

    public IManaTrail? CreateManaTrail(ManaTrailData data) => null;

    public float GetDelayBetweenSubAbilities(BattleDragonModel caster) => 0.5f;
}
